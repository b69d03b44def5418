import { GiftBoxsModel, PayTagModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
import type { SecondsLeft } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { random, registered } from '../../engine';
import { RewardAdSpot, UserPayType } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideo } from '../../platform/ads/watch-video';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { pickRewardIds } from './draw-boxes';

const HOUR = 3600;
const STARTED_KEY = 'ad_gift_online_time';
const ENTRANCE_KEY = 'is_run_online_showed_button';

/**
 * Offers six closed gift boxes for a limited time, a few times a day. The player opens each of them
 * by watching a video.
 */
@registered('AdGiftBoxController')
export class AdGiftBoxController extends BaseController {
  private wasButtonShown = false;

  static get instance(): AdGiftBoxController {
    return Entry.require(AdGiftBoxController);
  }

  get boxes(): readonly pbMsg.AdGiftBoxData[] {
    return offer().boxs;
  }

  /**
   * Table row ids of all rewards in this offer: first the ones still hidden, then the ones already
   * found.
   */
  get randomRewards(): string[] {
    const found = this.boxes.map(({ id }) => id).filter(Boolean);
    return [...new Set([...offer().randomRewards, ...found])];
  }

  /**
   * Seconds until the offer ends; below 0 after its end. If the player has never had an offer, this
   * is an hour.
   */
  get interval(): SecondsLeft {
    const { endShowTime } = offer();
    return endShowTime > 0 ? endShowTime - TickManager.timestamp : HOUR;
  }

  get isRunning(): boolean {
    return offer().endShowTime >= TickManager.timestamp && this.boxes.length > 0;
  }

  /** Whether a box is still closed and a video is available to open it. */
  get hasBoxToOpen(): boolean {
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.AdGiftBox);
    return this.isRunning && hasVideo && this.boxes.some(({ state }) => !state);
  }

  /** Whether the entrance button is shown. It disappears when all boxes are open. */
  buttonCanShow(): boolean {
    return (
      this.hasBoxToOpen &&
      isLevelReached() &&
      (!isPayingUser() || PlayerPrefs.getBool(ENTRANCE_KEY, false))
    );
  }

  getRewardByModelId(id: string): pbMsg.RewardItem | undefined {
    const row = GiftBoxsModel.getModelById(id);
    return row && rewardsOfProps(row.chestItem)[0];
  }

  /**
   * Plays a video, then grants and returns a reward. A video that ends after the offer still
   * counts.
   */
  async openBoxByVideo(index: number): Promise<pbMsg.RewardItem | undefined> {
    const isClosed = () => this.boxes[index]?.state === false;
    if (!this.isRunning || !isClosed()) return undefined;
    const reveal = () => this.openBoxAndGrantReward(index);
    return earnByVideo(RewardAdSpot.AdGiftBox, reveal, { isStillUseful: isClosed });
  }

  /** Resets the number of offers that the player has had today. Called when a new day begins. */
  refreshCount(): void {
    offer().refresCount = 0;
  }

  /**
   * Starts a new offer if one is due, and sends an event when the entrance button appears or
   * disappears.
   */
  refresh(): void {
    const tag = this.playerPayTag;
    if (tag && (this.isNewOfferDue(tag) || this.hasRewardMissingInTable())) this.startNewOffer(tag);
    if (this.isRunning && !this.wasButtonShown && isPayerWaitOver())
      PlayerPrefs.setBool(ENTRANCE_KEY, true);
    if (this.wasButtonShown === this.buttonCanShow()) return;
    this.wasButtonShown = !this.wasButtonShown;
    EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
  }

  protected override onGameStart(): void {
    PlayerPrefs.setInt(STARTED_KEY, TickManager.timestamp);
    this.refresh();
    this.scope.add(playerHooks.secondPassed, () => this.refresh());
  }

  private get playerPayTag(): pbMsg.PayTag | undefined {
    const payType = GameAdManager.instance.getPayType();
    return PayTagModel.modelsArray.find(({ userType }) => userType === payType);
  }

  private isNewOfferDue(tag: pbMsg.PayTag): boolean {
    const { refreshTime, endShowTime, refresCount } = offer();
    const now = TickManager.timestamp;
    const hasRested = now > endShowTime && now - refreshTime >= tag.refreshTime * HOUR;
    return isLevelReached() && hasRested && refresCount < tag.limitCount;
  }

  /**
   * Whether the tables have changed since the offer began, and one of its rewards no longer exists.
   */
  private hasRewardMissingInTable(): boolean {
    return this.isRunning && this.randomRewards.some((id) => !GiftBoxsModel.getModelById(id));
  }

  private startNewOffer(tag: pbMsg.PayTag): void {
    const record = offer();
    record.refreshTime = TickManager.timestamp;
    record.endShowTime = record.refreshTime + tag.runTime;
    record.refresCount++;
    record.randomRewards = pickRewardIds(PlayerManager.instance.userData.level);
    record.boxs = record.randomRewards.map(() =>
      pbMsg.AdGiftBoxData.create({ id: '', state: false }),
    );
    PlayerPrefs.setBool(ENTRANCE_KEY, false);
    PlayerManager.sync();
  }

  /**
   * Opens a box and grants a random one of the hidden rewards. All are equally likely, whichever
   * box the player chose.
   */
  private openBoxAndGrantReward(index: number): pbMsg.RewardItem | undefined {
    const { randomRewards: hidden, boxs } = offer();
    const [id = ''] = hidden.splice(Math.floor(random.next() * hidden.length), 1);
    const reward = this.getRewardByModelId(id);
    boxs[index] = pbMsg.AdGiftBoxData.create({ id, state: true });
    FunctionsUtils.takeAndSyncPbRewards(reward && [reward], GetType.AdGiftBox);
    return reward;
  }
}

const offer = () => PlayerManager.instance.userData.adGiftBoxData;
const isLevelReached = (): boolean =>
  PlayerManager.instance.userData.level >= tunables.adGiftBoxLevel;
const isPayingUser = (): boolean => GameAdManager.instance.getPayType() === UserPayType.PayUser;

/**
 * Whether a paying player may see the entrance button: some minutes after the game started, or
 * after the offer began.
 */
function isPayerWaitOver(): boolean {
  const since = Math.min(PlayerPrefs.getInt(STARTED_KEY, 0), offer().refreshTime);
  return TickManager.timestamp - since >= tunables.adGiftBoxPayerWait;
}
