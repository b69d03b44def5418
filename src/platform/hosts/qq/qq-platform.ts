/*
 * Describes QQ to the game: its identity, share settings, privacy texts and rewards. The reward
 * checks read the player's record, and the matching actions open reward windows. Much of the
 * messaging behaviour comes from `MessengerPlatform`, which gets the host and the share names
 * through the fields below.
 */
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { i18nManager } from '../../../core/i18n-manager';
import { TickManager } from '../../../core/tick-manager';
import { PlayerManager } from '../../../player/player-manager';
import { pbMsg } from '../../../protocol/messages';
import { rewardWindowsForHost } from '../../host-rewards';
import type { PrivacyConfig } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { ServerConfigManager } from '../../server-config-manager';
import { MessengerPlatform } from '../mini-game/messenger-platform';
import { qq } from './host';
import { createQQMiniGameInfo } from './sdk-info';

/**
 * Reads the record anew at each call, so a check sees a reward as soon as it has been noted there.
 */
const player = () => PlayerManager.instance.userData.playerData;

export class QQPlatform extends MessengerPlatform {
  /**
   * Unlike in the agents, the global is looked up when the platform is created, so it must exist
   * by then.
   */
  protected readonly host = qq();
  protected readonly shareMenus = ['qq', 'qzone', 'wechatFriends', 'wechatMoment'];
  protected override readonly shareEvent = 'qq_share';
  protected override readonly shareAppMessages = ['qq_share_game'];
  protected override readonly inviteMessages = ['qq_share_invite'];

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.QQ;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_QQ_MINI;
  }
  sdkInfo(): SDKInfo {
    return createQQMiniGameInfo();
  }

  override enablePrivacy(): boolean {
    // Follows the server's setting, which is read at each call and not kept.
    return ServerConfigManager.isInReview;
  }
  override enableMainPrivacy(): boolean {
    return true;
  }
  override customPrivacyConfig(): PrivacyConfig {
    // The shared settings come first, so that the title and file names below replace theirs.
    return {
      ...(super.customPrivacyConfig() as PrivacyConfig),
      privacyTitle: i18nManager.getLabel('terms_policy_of', [
        import.meta.env?.BUILD_SDK_COMPANY_SHORT ?? '',
      ]),
      privacyFileName: 'qq_privacy_policy',
      agreementFileName: 'qq_user_agreement',
    };
  }
  override enableReview(): boolean {
    return true;
  }

  // ---- four rewards, each offered until the record says that the player has had it ----

  override checkCanAddShortcut(): boolean {
    return !player().addToDesk;
  }
  override checkCanGetShortcutReward(): boolean {
    return true;
  }
  override enableAddSigns(): boolean {
    return !player().addToSigns;
  }
  override otherEnableSubscribe(): boolean {
    return !player().addToSubscribtion;
  }
  override enableDailyShare(): boolean {
    // This offer comes back: a share noted yesterday no longer counts today. The other three
    // checks use plain flags, which stay set until the record changes.
    return !TickManager.isTimeToday(player().dailyShareTime);
  }

  /**
   * This and the next three methods only open the window for their reward. None of them calls the
   * host or changes the record here.
   */
  override addDesktop(): void {
    rewardWindowsForHost.showCollectionReward();
  }
  override addToSigns(): void {
    rewardWindowsForHost.showSignsReward();
  }
  override addToSubscribtion(): void {
    rewardWindowsForHost.showSubscribeReward();
  }
  override dailyShare(): void {
    rewardWindowsForHost.showShareReward();
  }
}

export { QQPlatform as Adapter };
