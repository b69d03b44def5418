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

/** Card that a player shares with other people through the host. */
export interface ShareMessage {
  readonly title: string;
  readonly imageUrl: string;
  /** Launch query of the game when somebody opens it through this card. */
  readonly query: string;
}

/** What the customer service learns when the player opens a conversation with it. */
export interface ServiceCard {
  readonly sessionFrom?: string;
  readonly sendMessageTitle?: string;
  readonly sendMessagePath?: string;
  readonly sendMessageImg?: string;
}

/**
 * Selects one of the numbers that the host counts for a player in its game club, such as the number
 * of posts.
 */
export interface ClubDataType {
  readonly type: number;
  readonly subKey?: string;
}

/** Data of the host about a player, encrypted so that only the server can read it. */
export interface SealedData {
  readonly signature: string;
  readonly encryptedData: string;
  readonly iv: string;
}

/**
 * Titles and texts of the terms that a build for a host shows to the player. The fields `…FileName`
 * are keys of the language table.
 */
export interface PrivacyConfig {
  /** Paragraph of the privacy dialog that asks the player to read and accept the terms. */
  readonly title: string;
  readonly privacyTitle: string;
  readonly privacyFileName: string;
  readonly agreementTitle: string;
  readonly agreementFileName: string;
}

/** Values by the id of the notice template to which they belong. */
export type ByTemplate<T> = ReadonlyMap<string, T>;

/**
 * What the game needs from the platform that it runs on. Features that only some platforms have are
 * switched off by default. Each platform overrides the methods that work differently there.
 */
export abstract class PlatformBase {
  abstract platformType(): PLATFORM_TYPE;
  abstract pbPlatformType(): pbMsg.EnPlatform;
  /** The outside services that this build uses, such as logins and payment. */
  abstract sdkInfo(): SDKInfo;

  /** The build's version name: numbers with dots, such as "2.1.7". */
  version(): string {
    return platformVersions[this.platformType()];
  }

  os(): string {
    return host().device.system;
  }

  /** Called one time, before any other method. */
  init(): void {}

  /**
   * Whether players get a newer version from the host's store, and not just by loading the game
   * again.
   */
  isUpdatedByStore(): boolean {
    return true;
  }

  // ---- login; `login/ways-in.ts` decides which ways a player has ----

  /** Whether the loading screen has a checkbox for the privacy terms. */
  enablePrivacy(): boolean {
    return false;
  }
  /** Has the same effect as `enablePrivacy`. Some platforms override only one of the two. */
  enableMainPrivacy(): boolean {
    return false;
  }
  /**
   * Whether the game must ask the player to agree to the terms. False if the host already asks
   * before it starts a game.
   */
  mustAskForConsent(): boolean {
    return true;
  }
  /**
   * Terms for builds that use a host's accounts, ads and store. Null for other builds. Those show
   * the game's own terms, which promise more.
   */
  customPrivacyConfig(): PrivacyConfig | null {
    return {
      title: i18nManager.getLabel('privacy_consent', [companyName()]),
      privacyTitle: i18nManager.getLabel('terms_both'),
      privacyFileName: 'huawei_privacy_policy',
      agreementTitle: i18nManager.getLabel('terms_agreement'),
      agreementFileName: 'terms_agreement_text',
    };
  }
  /** Whether this build may open the publisher's web pages with the terms. */
  usePemlorPrivacy(): boolean {
    return false;
  }
  pemlorPrivacyURL(): string {
    return import.meta.env?.BUILD_SDK_PRIVACY_URL ?? '';
  }
  /** Address of the page with the user agreement. Empty if the build has none. */
  pemlorUserURL(): string {
    return import.meta.env?.BUILD_SDK_AGREEMENT_URL ?? '';
  }
  /**
   * Opens the publisher's web page with the terms. Returns false if there is none, so that the game
   * shows its own.
   */
  tryOpenPrivacyPage(): boolean {
    const url = this.usePemlorPrivacy() ? this.pemlorPrivacyURL() : '';
    if (url) host().device.openUrl(url);
    return url !== '';
  }
  /**
   * Whether an app store reviews each version first. The server then says when a review is under
   * way.
   */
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

  /**
   * Whether payments are only simulated on this build. Such a build also can't get data about its
   * players from a host.
   */
  isTestPay(): boolean {
    return false;
  }

  // ---- features of the screens; `enable…` and `check…` say whether the platform has them ----

  /**
   * Whether players can subscribe to notices that the host delivers. The game offers them in the
   * drawer, and at moments when a notice would help.
   */
  enableSubscribe(): boolean {
    return false;
  }
  enableJigsawExchange(): boolean {
    return false;
  }
  enableShare(): boolean {
    return false;
  }
  /** Whether the player gets energy for sharing a finished room. */
  enablePassRoomShareReward(): boolean {
    return true;
  }
  /**
   * Whether the icons of all entrance buttons hop in turn. Otherwise only those with
   * `needBreathAnim` hop.
   */
  enableBtnSpine(): boolean {
    return true;
  }
  hasGameClubTask(): boolean {
    return false;
  }
  checkCustomerServiceEnable(): boolean {
    return false;
  }
  /**
   * Whether players contact the customer service by `emailAdress`, because the host has no
   * conversation for it.
   */
  showEmail(): boolean {
    return !this.checkCustomerServiceEnable();
  }
  emailAdress(): string {
    return import.meta.env?.BUILD_SDK_CONTACT ?? '';
  }
  checkCanAddShortcut(): boolean {
    return false;
  }
  /** Whether this host has a reward for a desktop shortcut. It may already have been paid out. */
  checkCanGetShortcutReward(): boolean {
    return false;
  }
  /** Whether players can add the game to their signs, which are links in the host's chats. */
  enableAddSigns(): boolean {
    return false;
  }
  enableDailyShare(): boolean {
    return false;
  }
  /** Whether the main screen has an entrance button for subscribing to notices. */
  otherEnableSubscribe(): boolean {
    return false;
  }
  /** Whether the player can still get the reward for using the host's sidebar. */
  enableSidebar(): boolean {
    return false;
  }
  /** Scale of the game's status bar. Below 1 if the host's buttons need room beside the bar. */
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

  /** Returns whether the text can now be pasted. */
  copyToClipboard(text: string): Promise<boolean> {
    return host().device.copyText(text);
  }

  exitGame(): void {
    host().device.exit();
  }

  restartGame(): void {
    host().device.restart();
  }

  /**
   * Restarts the game when the player returns to it. For hosts that may only put a closed game into
   * the background, from where it would return unchanged.
   */
  protected restartOnReturn(): void {
    host()
      .events.off('show', null, this)
      .once('show', () => this.restartGame(), this);
  }

  getLaunchQuery(): LaunchQuery {
    return this.getLaunchOptions().query;
  }

  /**
   * Removes a gift from the address that started the game, so that a reload doesn't open it again.
   */
  removeGiftFromLink(_recordId: string): void {}

  /**
   * Returns why the game was started. An override must pass all data from outside through
   * `sanitizeQuery`.
   */
  getLaunchOptions(): LaunchOptions {
    return { query: {} };
  }

  /**
   * Calls the listener when the running game returns to the foreground. Only hosts on which a link
   * can bring the game back need this. Returns a function that removes the listener.
   */
  onShow(_listener: (options: LaunchOptions) => void): () => void {
    return () => {};
  }

  /** Returns whether the conversation has opened. */
  async openCustomerServiceConversation(
    _showsCard: boolean,
    _card?: ServiceCard,
  ): Promise<boolean> {
    return false;
  }

  // ---- sharing ----

  /** Keys of the texts for shared cards. Each share picks one at random. */
  protected readonly shareAppMessages: readonly string[] = ['share_game'];
  protected readonly inviteMessages: readonly string[] = ['share_invite'];

  /** Shares a card through the host. The override must add the player's own id to the query. */
  share(_message: ShareMessage, _type: ShareType): void {}

  shareAppMessage(query = ''): void {
    this.share(this.createShareMessage(this.shareAppMessages, query), ShareType.NONE);
  }

  invite(query: string, type: ShareType): void {
    this.share(this.createShareMessage(this.inviteMessages, query), type);
  }

  protected createShareMessage(titles: readonly string[], query: string): ShareMessage {
    const title = i18nManager.getLabel(titles[Math.floor(random.next() * titles.length)] ?? '');
    return { title, imageUrl: sharePictureUrl('fenxiang1.jpg'), query };
  }

  // ---- features of some hosts: each method is called only if the check for it returns true ----

  addDesktop(): void {}
  addToSigns(): void {}
  addToSubscribtion(): void {}
  dailyShare(): void {}

  /**
   * Asks the player to accept notices that come through the host. `_onResult` gets the player's
   * answer for each notice, and `_onFailure` gets the host's error codes.
   */
  requestSubscribe(
    _templateIds: readonly string[],
    _onResult: (accepted: ByTemplate<boolean>) => void,
    _onFailure?: (codes: ByTemplate<number>) => void,
  ): void {}

  getGameClubData(_types: readonly ClubDataType[]): Promise<SealedData> {
    return Promise.reject(new PromiseError('This platform has no game club.'));
  }

  /** Calls `_onAnswer` with whether the host has a sidebar. */
  checkScene(_onAnswer: (isExist: boolean) => void): void {}
  navigateToScene(_scene: string): void {}

  /**
   * Whether players have a name and a picture on this platform. If so, `login` can request them.
   */
  hasProfiles(): boolean {
    return false;
  }

  /** Requests the player's name and picture from the host when the player taps the node. */
  login(_tapArea: Node): Promise<PlatformLogin> {
    return Promise.reject(new PromiseError('This platform has no profiles.'));
  }
  /** Cancels a `login` that is still waiting for the tap. */
  cleanLogin(): void {}

  /**
   * Lays the platform's own button for the game club over the node. Returns false if there is no
   * such button.
   */
  createGameClubBtn(_node: Node): boolean {
    return false;
  }
  /**
   * Shows the button for the game club again, over this node or, if omitted, over the previous one.
   */
  enableGameClubBtn(_node?: Node): void {}
  disableGameClubBtn(): void {}
}
