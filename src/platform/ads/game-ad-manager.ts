import { PayTagModel } from '../../config/models';
import { countAsPlay } from '../../core/acts';
import { BaseManager } from '../../core/base-manager';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { OnGameStartManager } from '../../player/on-game-start-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';
import { AnalyticsSDKManager } from '../analytics/analytics-sdk-manager';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { RewardAdSpot, UserPayType } from './ad-define';
import { AdSDKManager } from './ad-sdk-manager';
import { skipAdCard } from './ports';

const NEVER_PAID = '1290001';
const RECHARGE_KEY = 'userRechargeAmount';

/** Enforces the daily limits of videos, which depend on what the player has paid. */
@registered('GameAdManager')
export class GameAdManager extends BaseManager {
  /**
   * Id of the player's row in the table of pay tags. It arrives with the login's reply, and stays
   * the same until the game ends.
   */
  static userPayTag = NEVER_PAID;
  /** All that the player has ever paid, in yuan. */
  static userRechargeAmount = 0;

  /** Whether a video is under way, from the tap on its button to its reward. */
  isWatching = false;

  static get instance(): GameAdManager {
    return Entry.require(GameAdManager);
  }

  /**
   * Sets how much the player has ever paid, and saves it on the device. If the server and the
   * device know different amounts, the larger one counts.
   */
  static setUserRechargeAmount(serverTotalInFen: number): void {
    const yuan = Math.max(serverTotalInFen / 100, PlayerPrefs.getInt(RECHARGE_KEY, 0));
    GameAdManager.userRechargeAmount = yuan;
    PlayerPrefs.setInt(RECHARGE_KEY, Math.floor(yuan));
  }

  static forgetPaymentHistory(): void {
    GameAdManager.userPayTag = NEVER_PAID;
    GameAdManager.userRechargeAmount = 0;
  }

  /** The player's row in the table of pay tags. It contains the daily limits of videos. */
  get payModel(): pbMsg.PayTag | undefined {
    return PayTagModel.getModelById(GameAdManager.userPayTag) ?? PayTagModel.getModelByIndex(0);
  }

  getPayType(): UserPayType {
    const tag = GameAdManager.userPayTag || NEVER_PAID;
    return PayTagModel.getModelById(tag)?.userType ?? UserPayType.NONE;
  }

  /** Whether this build has videos at all. */
  getHasVideoAd(): boolean {
    return AdSDKManager.instance.agents.length > 0;
  }

  /**
   * Number of videos per day at each spot, beginning with the first spot. 0 means that there is no
   * limit.
   */
  private get dailyLimitsBySpot(): number[] {
    const { adLimitTimes = '' } = this.payModel ?? {};
    return adLimitTimes.split('_').map((limit) => Number.parseInt(limit, 10) || 0);
  }

  /** Number of videos per day at all spots that have a limit. */
  get totalDailyLimit(): number {
    return this.dailyLimitsBySpot.reduce((sum, limit) => sum + limit, 0);
  }

  /** Returns how many videos are left today at a spot. Infinity means that there is no limit. */
  getVideosLeft(spot: RewardAdSpot): number {
    const limit = this.dailyLimitsBySpot[spot - 1] || Infinity;
    return limit - PlayerManager.instance.userData.adData.getAdNumBySpot(spot);
  }

  /**
   * Whether today's limit allows another video at a spot. This doesn't check whether an ad network
   * has a video to show.
   */
  getHasVideoByAdSpot(spot: RewardAdSpot): boolean {
    return this.getVideosLeft(spot) > 0;
  }

  /**
   * Plays a video, or skips it if the player has a skip-ad card, and then grants the reward.
   * Features call `earnByVideoOrCoupon` instead.
   */
  async showRewardAd(
    spot: RewardAdSpot,
    grant: () => void,
    isStillUseful: () => boolean,
  ): Promise<boolean> {
    if (!this.getHasVideoByAdSpot(spot)) return refuseWithTip('ad_loading_01');
    if (!(await skipAdCard.offer())) return false;
    // The player may have just bought a skip-ad card, which becomes valid only when its order is
    // finished.
    await PaySDKManager.instance.showWaitingUntilOrdersFinish();
    const isSkipped = skipAdCard.isValid();
    const pay = (): boolean => {
      if (!isStillUseful()) return refuseWithTip('ad_needless');
      // The video is counted before the reward is granted, so that everything that the reward
      // redraws shows the videos that are left.
      this.countAndSaveVideo(spot, isSkipped);
      grant();
      return true;
    };
    const payLate = (): void => {
      if (pay()) tip('ad_late');
    };
    const end = isSkipped ? 'watched' : await AdSDKManager.instance.showRewardAd(spot, payLate);
    if (end !== 'watched') return refuseWithTip(end === 'failed' ? 'UI_GGfail' : 'ad_closed');
    return pay();
  }

  private countAndSaveVideo(spot: RewardAdSpot, isSkipped: boolean): void {
    // Begins the new day if midnight has passed during the video, so that the video counts for the
    // right day.
    Entry.getManager(OnGameStartManager)?.loginTimeCount();
    const { adData, resData } = PlayerManager.instance.userData;
    countAsPlay();
    adData.addAdNumBySpot(spot);
    if (isSkipped) {
      // Only videos at this spot count, because the number limits how often a skip-ad card can
      // exchange the rose order for another one.
      if (spot === RewardAdSpot.RosePassTaskRefresh) resData.dailyTaskMaxAdSkipNumber++;
      AnalyticsSDKManager.instance
        .trackEvent('ad_end_skip')
        .parameter('ad_name', RewardAdSpot[spot])
        .parameter('view_complete', true)
        .flush();
    }
    EventManager.dispatch(EventName.AD_STATUS_CHANGE, adData.getVideoSurplus());
    PlayerManager.sync();
  }
}

/** Shows a tip, and returns false. `textKey` belongs to the language table. */
export function refuseWithTip(textKey: string): false {
  tip(textKey);
  return false;
}
