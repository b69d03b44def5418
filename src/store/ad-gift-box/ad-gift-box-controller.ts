import { GiftBoxsModel, PayTagModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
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
import { drawRewardIds } from './draw-boxes';

const HOUR = 3600;
const STARTED_KEY = 'ad_gift_online_time';
const ENTRANCE_KEY = 'is_run_online_showed_button';

/** A few times a day six closed boxes are on offer for a while, and a video opens each. */
@registered('AdGiftBoxController')
export class AdGiftBoxController extends BaseController {
  private wasButtonShown = false;

  static get instance(): AdGiftBoxController {
    return Entry.require(AdGiftBoxController);
  }

  get boxes(): readonly pbMsg.AdGiftBoxData[] {
    return offer().boxs;
  }

  /** The rows of the whole offer: those still hidden, then those found. */
  get randomRewards(): string[] {
    const found = this.boxes.map(({ id }) => id).filter(Boolean);
    return [...new Set([...offer().randomRewards, ...found])];
  }

  /** Seconds left, below 0 when it is over. */
  get interval(): number {
    const { endShowTime } = offer();
    return endShowTime > 0 ? endShowTime - TickManager.timestamp : HOUR;
  }

  get isRunning(): boolean {
    return offer().endShowTime >= TickManager.timestamp && this.boxes.length > 0;
  }

  /** A box is left, and so is a video for it. */
  get hasBoxToOpen(): boolean {
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.AdGiftBox);
    return this.isRunning && hasVideo && this.boxes.some(({ state }) => !state);
  }

  /** Hidden once all boxes are open. */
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

  /** Plays a video, and returns what the box then gave. A video that outlasts the offer counts. */
  async openBox(index: number): Promise<pbMsg.RewardItem | undefined> {
    const isClosed = () => this.boxes[index]?.state === false;
    if (!this.isRunning || !isClosed()) return undefined;
    const reveal = () => this.reveal(index);
    return earnByVideo(RewardAdSpot.AdGiftBox, reveal, { isOfUse: isClosed });
  }

  /** A new day brings new draws. */
  refreshCount(): void {
    offer().refresCount = 0;
  }

  /** Draws an offer when one is due, and tells when the entrance comes or goes. */
  refresh(): void {
    const { tag } = this;
    if (tag && (this.isNewOfferDue(tag) || this.hasRemovedReward())) this.startOffer(tag);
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

  private get tag(): pbMsg.PayTag | undefined {
    const payType = GameAdManager.instance.getPayType();
    return PayTagModel.modelsArray.find(({ userType }) => userType === payType);
  }

  private isNewOfferDue(tag: pbMsg.PayTag): boolean {
    const { refreshTime, endShowTime, refresCount } = offer();
    const now = TickManager.timestamp;
    const hasRested = now > endShowTime && now - refreshTime >= tag.refreshTime * HOUR;
    return isLevelReached() && hasRested && refresCount < tag.limitCount;
  }

  /** The tables have changed since the draw. */
  private hasRemovedReward(): boolean {
    return this.isRunning && this.randomRewards.some((id) => !GiftBoxsModel.getModelById(id));
  }

  private startOffer(tag: pbMsg.PayTag): void {
    const record = offer();
    record.refreshTime = TickManager.timestamp;
    record.endShowTime = record.refreshTime + tag.runTime;
    record.refresCount++;
    record.randomRewards = drawRewardIds(PlayerManager.instance.userData.level);
    record.boxs = record.randomRewards.map(() =>
      pbMsg.AdGiftBoxData.create({ id: '', state: false }),
    );
    PlayerPrefs.setBool(ENTRANCE_KEY, false);
    PlayerManager.sync();
  }

  /** Every hidden reward is as likely as any other, whichever box is chosen. */
  private reveal(index: number): pbMsg.RewardItem | undefined {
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

/** Those who pay see the entrance only when the sitting or the offer is some minutes old. */
function isPayerWaitOver(): boolean {
  const since = Math.min(PlayerPrefs.getInt(STARTED_KEY, 0), offer().refreshTime);
  return TickManager.timestamp - since >= tunables.adGiftBoxPayerWait;
}
