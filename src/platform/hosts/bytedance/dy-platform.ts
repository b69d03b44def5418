import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { GameUtils } from '../../../core/game-utils';
import { Logger } from '../../../core/logger';
import { tip } from '../../../core/tips-manager';
import type { Node } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { kvsdk } from '../../channel/kvsdk';
import { rewardWindowsForHost } from '../../host-rewards';
import { LOGIN_TIMEOUT, type PlatformLogin } from '../../login/login-agent';
import type { ByTemplate, ServiceCard } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import {
  ANSWER_TIMEOUT,
  callHost,
  HostError,
  hasHostWindowOpened,
  hostCallSucceeds,
  tryOrNull,
  withHostTimeout,
} from '../host-call';
import { MiniGamePlatform, readAcceptedTemplates } from '../mini-game/mini-game-platform';
import { tt } from './host';
import { createByteDanceInfo } from './sdk-info';

/** The host's code for a customer service that answers in a chat inside the host's own app. */
const IN_APP_SERVICE = 2;

/** Platform adapter for ByteDance's apps, where the game uses the SDK of its publishing channel. */
export class DYPlatform extends MiniGamePlatform {
  protected readonly host = tt();
  protected override readonly albumScope = 'scope.album';
  /** Stops `login` from waiting any longer for a tap on the login button. */
  private cancelLogin = (): void => {};

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.BYTEDANCE;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_TT_MINI;
  }
  sdkInfo(): SDKInfo {
    return createByteDanceInfo();
  }

  override init(): void {
    kvsdk.init({
      gameId: import.meta.env?.BUILD_SDK_CHANNEL_GAME_ID,
      gameVersion: this.version(),
      logLevel: GameUtils.isTest() ? 'debug' : 'info',
      orderWatchPaid: false,
      serviceUrl: import.meta.env?.BUILD_SDK_CHANNEL_URL,
      archiveKey: import.meta.env?.BUILD_SDK_CHANNEL_ARCHIVE_KEY,
    });
  }

  override mustAskForConsent(): boolean {
    return false;
  }
  override enablePassRoomShareReward(): boolean {
    return false;
  }
  override checkCustomerServiceEnable(): boolean {
    return true;
  }
  override checkCanAddShortcut(): boolean {
    return true;
  }
  override enableSidebar(): boolean {
    return rewardWindowsForHost.hasSidebarReward();
  }
  override otherEnableSubscribe(): boolean {
    return (
      rewardWindowsForHost.hasUnacceptedNotices() && this.getSystemInfoSync()?.appName === 'Douyin'
    );
  }
  /** Leaves room at the right end of the status bar for the host's own buttons. */
  override statusBarScale(): number {
    return 0.8;
  }

  /**
   * Waits for a tap on `place`. Then the host asks in its own dialog whether the game may see the
   * player's profile. A player who refuses is logged in all the same.
   */
  override async login(place: Node): Promise<PlatformLogin> {
    this.cleanLogin();
    await new Promise((resolve, reject) => {
      place.once('clicked', resolve, this);
      this.cancelLogin = () => {
        place.offOwner(this);
        reject(new HostError('The login button was removed before the player tapped it.'));
      };
    });
    const login = kvsdk.login({ autoRefreshUserInfo: false });
    const user = await withHostTimeout(LOGIN_TIMEOUT, login).catch((error: unknown) => {
      tip('profile_failed');
      throw error;
    });
    if (user.nickName) return user;
    const profile = (await this.getSettingByKey('scope.userInfo'))
      ? await withHostTimeout(ANSWER_TIMEOUT, kvsdk.getUserInfo({ silenced: false })).catch(
          () => null,
        )
      : null;
    // The host never asks again after a refusal. Without this tip, the player would only see the
    // button disappear.
    if (!profile) tip('profile_failed');
    return { ...user, ...profile };
  }

  override cleanLogin(): void {
    this.cancelLogin();
  }

  protected override onVibrate(): void {
    void hostCallSucceeds(this.host.vibrateShort, {});
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    const isCopied = await super.copyToClipboard(text);
    if (isCopied) tip('host_copied');
    return isCopied;
  }

  protected async tryRestart(): Promise<boolean> {
    const { restartMiniProgramSync: restart } = this.host;
    const restarting = tryOrNull(() => {
      restart?.();
      return restart !== undefined;
    });
    return restarting ?? false;
  }

  override openCustomerServiceConversation(
    _showsCard: boolean,
    card: ServiceCard = {},
  ): Promise<boolean> {
    const options = { type: IN_APP_SERVICE, sessionFrom: card.sessionFrom ?? '' };
    return hasHostWindowOpened(
      hostCallSucceeds(this.host.openCustomerServiceConversation, options),
    );
  }

  override async addDesktop(): Promise<void> {
    tip((await hostCallSucceeds(this.host.addShortcut, {})) ? 'shortcut_added' : 'shortcut_failed');
  }

  override addToSubscribtion(): void {
    rewardWindowsForHost.showSubscribeReward();
  }

  override requestSubscribe(
    tmplIds: readonly string[],
    onResult: (accepted: ByTemplate<boolean>) => void,
    onFailure?: (codes: ByTemplate<number>) => void,
  ): void {
    callHost(this.host.requestSubscribeMessage, { tmplIds }).then(
      (answers) => onResult(readAcceptedTemplates(tmplIds, answers)),
      ({ errCode }: HostError) => {
        if (errCode !== 0) onFailure?.(new Map(tmplIds.map((id) => [id, errCode])));
      },
    );
  }

  override checkScene(onAnswer: (isExist: boolean) => void): void {
    callHost(this.host.checkScene, { scene: 'sidebar' }).then(
      ({ isExist }) => onAnswer(isExist),
      (error) => Logger.info(`The host did not say whether it has a sidebar: ${error}`),
    );
  }

  override async navigateToScene(scene: string): Promise<void> {
    const hasOpened = await hasHostWindowOpened(
      hostCallSucceeds(this.host.navigateToScene, { scene }),
    );
    if (!hasOpened) tip('perk_not_done');
  }
}

export { DYPlatform as Adapter };
