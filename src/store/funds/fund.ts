import { HotsellModel } from '../../config/models';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { canBeginPurchase, purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { expNeededAt } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { type GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, type RedDotType, type Waiting } from '../../ui/red-dot-manager';
import { reportBuyTap } from '../gift-packs/pack-rules';

export interface Milestone {
  readonly id: string;
  readonly level: number;
  /** A row of the props table. */
  readonly gift: string;
  /** It stands out in the list. */
  readonly isGreat: boolean;
}

/** Bought once, and pays at each of a list of levels. The first milestone comes with the order. */
export abstract class Fund {
  /** Its row of the hot-sale table. */
  abstract readonly productId: string;
  /** The text key of its name. */
  abstract readonly name: string;
  abstract readonly redDot: RedDotType;
  abstract readonly event: typeof EventName.UP_GROWTH_FUND | typeof EventName.UP_LIFELONG_FUND;
  protected abstract readonly source: GetType;

  abstract get milestones(): readonly Milestone[];
  protected abstract get record(): pbMsg.GrowthFund;
  /** The player has yet to look at the offer. */
  protected abstract get isNew(): boolean;
  protected abstract isOffered(): boolean;
  protected abstract saveOpened(): void;

  get isPaid(): boolean {
    return this.record.isPaied;
  }

  /** In yuan; undefined when it is not for sale. */
  get price(): number | undefined {
    return HotsellModel.getModelById(this.productId)?.price;
  }

  /** What was paid for stays within reach, also where payment has been switched off since. */
  isCanShow(): boolean {
    if (this.isPaid) return !this.isAllClaimed();
    return SDKManager.Pay.hasPay && this.price !== undefined && this.isOffered();
  }

  get showRedDot(): Waiting {
    if (this.isPaid) return this.getMinUnGetIndex() >= 0;
    return this.isNew && this.isCanShow() && 'news';
  }

  isClaimed(id: string): boolean {
    return this.record.gainRewards.includes(id);
  }

  /** Milestones that are reached and not claimed, whether the fund is paid or not. */
  get unclaimedMilestones(): Milestone[] {
    const { level } = PlayerManager.instance.userData;
    return this.milestones.filter((one) => one.level <= level && !this.isClaimed(one.id));
  }

  getMinUnGetIndex(): number {
    const [first] = this.unclaimedMilestones;
    return this.milestones.findIndex(({ id }) => id === first?.id);
  }

  isAllClaimed(): boolean {
    return this.isPaid && this.milestones.every(({ id }) => this.isClaimed(id));
  }

  /** 0 to 1: the experience gained on the way from the milestone before to this one. */
  progressToMilestone(index: number): number {
    const { level, resData } = PlayerManager.instance.userData;
    const { [index - 1]: from, [index]: to } = this.milestones;
    if (!to) return 0;
    if (!from || level >= to.level) return 1;
    if (level < from.level) return 0;
    const gained =
      expBetweenLevels(from.level, level) + resData.getResourceByType(ResourceType.Exp);
    return Math.min(gained / expBetweenLevels(from.level, to.level), 1);
  }

  markOpened(): void {
    this.saveOpened();
    PlayerManager.sync();
    RedDotManager.sendRedDotRefresh([this.redDot]);
  }

  /** Takes every milestone that is reached, and returns the rewards. */
  claimAll(): pbMsg.RewardItem[] {
    const due = this.isPaid ? this.unclaimedMilestones : [];
    if (due.length === 0) return [];
    const rewards = rewardsOf(due);
    this.record.gainRewards.push(...due.map(({ id }) => id));
    FunctionsUtils.takeAndSyncPbRewards(rewards, this.source);
    EventManager.dispatch(this.event);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
    return rewards;
  }

  /** Returns whether it was paid. */
  async pay(): Promise<boolean> {
    const { productId: id, price } = this;
    if (this.isPaid || price === undefined || !canBeginPurchase()) return false;
    reportBuyTap(id);
    const details = i18nManager.getLabel(`${this.name}_order`);
    return purchase(pbMsg.EnPayPointType.POINT_HOT_SELL, { id, price }, { details });
  }
}

export const rewardsOf = (milestones: readonly Milestone[]): pbMsg.RewardItem[] =>
  milestones.flatMap(({ gift }) => rewardsOfProps(gift));

function expBetweenLevels(from: number, to: number): number {
  let sum = 0;
  for (let level = from; level < to; level++) sum += expNeededAt(level);
  return sum;
}
