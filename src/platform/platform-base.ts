import type { PLATFORM_TYPE } from '../core/framework-enum';
import { ShareType } from '../core/game-enum';
import { i18nManager } from '../core/i18n-manager';
import { PromiseError } from '../core/promise-error';
import { host, type Node, random } from '../engine';
import type { pbMsg } from '../protocol/messages';
import { vibration } from '../ui/settings/vibration';
import { companyName, sharePictureUrl } from './build-settings';
import type { LaunchOptions, LaunchQuery } from './launch-options';
import type { PlatformLogin } from './login/login-agent';
import { platformVersions } from './platform-versions';
import type { SDKInfo } from './sdk-info';

export enum VibrateType {
  Light = 0,
  Medium = 1,
}

/** A card that one player sends to another. */
export interface ShareMessage {
  readonly title: string;
  readonly imageUrl: string;
  /** Reaches the other player's game as its launch query. */
  readonly query: string;
}

/** What the player brings along into a conversation with the customer service. */
export interface ServiceCard {
  readonly sessionFrom?: string;
  readonly sendMessageTitle?: string;
  readonly sendMessagePath?: string;
  readonly sendMessageImg?: string;
}

/** Which figure of the game club is asked for. */
export interface ClubDataType {
  readonly type: number;
  readonly subKey?: string;
}

/** What a host says about a player in a form that only the server can read. */
export interface SealedData {
  readonly signature: string;
  readonly encryptedData: string;
  readonly iv: string;
}

/** The terms of a build that is published on a host. The two names are keys of the texts. */
export interface PrivacyConfig {
  /** The paragraph that the player agrees to. */
  readonly title: string;
  readonly privacyTitle: string;
  readonly privacyFileName: string;
  readonly agreementTitle: string;
  readonly agreementFileName: string;
}

/** By the ids of the notices' templates. */
export type ByTemplate<T> = ReadonlyMap<string, T>;

/**
 * What the game asks of the platform that it runs on. A platform overrides what is different on it;
 * a feature that only some have is off here.
 */
export abstract class PlatformBase {
  abstract platformType(): PLATFORM_TYPE;
  abstract pbPlatformType(): pbMsg.EnPlatform;
  /** The services that this build talks to. */
  abstract sdkInfo(): SDKInfo;

  /** The build's version name: numbers with dots. */
  version(): string {
    return platformVersions[this.platformType()];
  }

  os(): string {
    return host().device.system;
  }

  /** Once, before anything else is asked. */
  init(): void {}

  /** A newer version comes from the host's store, and not as soon as the game is loaded anew. */
  isUpdatedByStore(): boolean {
    return true;
  }

  // ---- logging in; who gets in how stands in `login/ways-in.ts` ----

  /** The loading screen has a box to tick for the privacy terms. */
  enablePrivacy(): boolean {
    return false;
  }
  enableMainPrivacy(): boolean {
    return false;
  }
  /** False where the host has asked for the player's consent before it starts a game. */
  asksForConsent(): boolean {
    return true;
  }
  /** Null for a build without a host's account, ads and store: the game's own terms promise more. */
  customPrivacyConfig(): PrivacyConfig | null {
    return {
      title: i18nManager.getLabel('privacy_consent', [companyName()]),
      privacyTitle: i18nManager.getLabel('terms_both'),
      privacyFileName: 'huawei_privacy_policy',
      agreementTitle: i18nManager.getLabel('terms_agreement'),
      agreementFileName: 'terms_agreement_text',
    };
  }
  /** The publisher has pages of the terms that this build may open. */
  usePemlorPrivacy(): boolean {
    return false;
  }
  pemlorPrivacyURL(): string {
    return import.meta.env?.BUILD_SDK_PRIVACY_URL ?? '';
  }
  pemlorUserURL(): string {
    return import.meta.env?.BUILD_SDK_AGREEMENT_URL ?? '';
  }
  /** Opens the publisher's page of the terms. False without one: the game then shows its own. */
  showPrivacy(): boolean {
    const url = this.usePemlorPrivacy() ? this.pemlorPrivacyURL() : '';
    if (url) host().device.openUrl(url);
    return url !== '';
  }
  /** An app store looks at each version first, and the server says when. */
  enableReview(): boolean {
    return false;
  }
  get hasLogout(): boolean {
    return false;
  }
  shouldDeleteAccountWhenLogout(): boolean {
    return false;
  }

  // ---- paying ----

  isPayEnabled(): boolean {
    return true;
  }

  /** No money moves on this build, and no host has data about its players. */
  isTestPay(): boolean {
    return false;
  }

  // ---- features of the screens ----

  enableSubscribe(): boolean {
    return false;
  }
  enableJigsawExchange(): boolean {
    return false;
  }
  enableShare(): boolean {
    return false;
  }
  enablePassRoomShareReward(): boolean {
    return true;
  }
  /** Entrance buttons move; otherwise they are still pictures. */
  enableBtnSpine(): boolean {
    return true;
  }
  hasGameClubTask(): boolean {
    return false;
  }
  checkCustomerServiceEnable(): boolean {
    return false;
  }
  /** Players reach the customer service by `emailAdress`, where the host has no conversation for that. */
  showEmail(): boolean {
    return !this.checkCustomerServiceEnable();
  }
  emailAdress(): string {
    return import.meta.env?.BUILD_SDK_CONTACT ?? '';
  }
  checkCanAddShortcut(): boolean {
    return false;
  }
  checkCanGetShortcutReward(): boolean {
    return false;
  }
  enableAddSigns(): boolean {
    return false;
  }
  enableDailyShare(): boolean {
    return false;
  }
  otherEnableSubscribe(): boolean {
    return false;
  }
  enableSidebar(): boolean {
    return false;
  }
  statusBarScale(): number {
    return 1;
  }

  // ---- actions ----

  canVibrate(): boolean {
    return true;
  }
  vibrate(type: VibrateType): void {
    if (vibration.isOn) this.onVibrate(type);
  }
  protected onVibrate(type: VibrateType): void {
    host().device.vibrate(type === VibrateType.Light ? 'light' : 'medium');
  }

  /** Returns whether it is there to be pasted. */
  copyToClipboard(text: string): Promise<boolean> {
    return host().device.copyText(text);
  }

  exitGame(): void {
    host().device.exit();
  }

  restartGame(): void {
    host().device.restart();
  }

  /** For hosts that may only put away a game that was left: it would come back as it was. */
  protected restartWhenShown(): void {
    host()
      .events.off('show', null, this)
      .once('show', () => this.restartGame(), this);
  }

  /** What the link or card that started the game says. */
  getLaunchQuery(): LaunchQuery {
    return this.getLaunchOptions().query;
  }

  /** Nothing more comes of this gift, should the game start by its link again. */
  removeGiftFromLink(_recordId: string): void {}

  /** An adapter passes all that comes from outside through `sanitizeQuery`. */
  getLaunchOptions(): LaunchOptions {
    return { query: {} };
  }

  /** For hosts where a link can bring the running game to the foreground. Returns what ends it. */
  onShow(_listener: (options: LaunchOptions) => void): () => void {
    return () => {};
  }

  /** Returns whether it has opened. */
  async openCustomerServiceConversation(
    _showsCard: boolean,
    _card?: ServiceCard,
  ): Promise<boolean> {
    return false;
  }

  // ---- sharing ----

  /** Keys of the texts on the cards; one is drawn for each share. */
  protected readonly shareAppMessages: readonly string[] = ['share_game'];
  protected readonly inviteMessages: readonly string[] = ['share_invite'];

  /** The adapter adds who shares to the query. */
  share(_message: ShareMessage, _type: ShareType): void {}

  shareAppMessage(query = ''): void {
    this.share(this.pickMessage(this.shareAppMessages, query), ShareType.NONE);
  }

  invite(query: string, type: ShareType): void {
    this.share(this.pickMessage(this.inviteMessages, query), type);
  }

  protected pickMessage(titles: readonly string[], query: string): ShareMessage {
    const title = i18nManager.getLabel(titles[Math.floor(random.next() * titles.length)] ?? '');
    return { title, imageUrl: sharePictureUrl('fenxiang1.jpg'), query };
  }

  // ---- what only some hosts have: each is called where its flag allows it ----

  addDesktop(): void {}
  addToSigns(): void {}
  addToSubscribtion(): void {}
  dailyShare(): void {}

  /** `onResult` learns which the player has accepted, `onFailure` the host's error code. */
  requestSubscribe(
    _templateIds: readonly string[],
    _onResult: (accepted: ByTemplate<boolean>) => void,
    _onFailure?: (codes: ByTemplate<number>) => void,
  ): void {}

  getGameClubData(_types: readonly ClubDataType[]): Promise<SealedData> {
    return Promise.reject(new PromiseError('This platform has no game club.'));
  }

  /** Tells whether the host has a sidebar. */
  checkScene(_onAnswer: (isExist: boolean) => void): void {}
  navigateToScene(_scene: string): void {}

  /** Players have a name and a picture on it, which `login` asks them to show. */
  hasProfiles(): boolean {
    return false;
  }

  /** Lets the player show name and picture by a tap on the node. */
  login(_node: Node): Promise<PlatformLogin> {
    return Promise.reject(new PromiseError('This platform has no profiles.'));
  }
  cleanLogin(): void {}

  /** Returns whether the platform's club button lies over the node. */
  createGameClubBtn(_node: Node): boolean {
    return false;
  }
  enableGameClubBtn(_node?: Node): void {}
  disableGameClubBtn(): void {}
}
