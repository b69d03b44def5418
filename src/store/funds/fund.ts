import { HotsellModel } from '../../config/models';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { purchase, warnIfStillBuying } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { expNeededAt } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { type GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, type RedDotState, type RedDotType } from '../../ui/red-dot-manager';
import { reportBuyTap } from '../gift-packs/pack-rules';

export interface Milestone {
  readonly id: string;
  readonly level: number;
  /** The id of a row in the props table, which contains the rewards. */
  readonly gift: string;
  /** Whether the milestone stands out in the list. */
  readonly isGreat: boolean;
  /** What the rewards are worth in yuan. Only the lifelong fund shows this. */
  readonly rebateAmount?: number;
}

/**
 * A fund that the player buys once, and that gives a reward at each level of a list (its
 * milestones). The reward of the first milestone comes with the order.
 */
export abstract class Fund {
  /** The id of the fund's row in the hot-sale table. */
  abstract readonly productId: string;
  /** The text key of the fund's name. */
  abstract readonly name: string;
  abstract readonly redDotType: RedDotType;
  abstract readonly event: typeof EventName.UP_GROWTH_FUND | typeof EventName.UP_LIFELONG_FUND;
  protected abstract readonly source: GetType;

  abstract get milestones(): readonly Milestone[];
  protected abstract get record(): pbMsg.GrowthFund;
  /** Whether the player has yet to look at the offer. */
  protected abstract get needsReminder(): boolean;
  protected abstract isOffered(): boolean;
  protected abstract markOfferSeen(): void;

  get isPaid(): boolean {
    return this.record.isPaied;
  }

  /** Price in yuan; undefined if the fund isn't for sale. */
  get price(): number | undefined {
    return HotsellModel.getModelById(this.productId)?.price;
  }

  /**
   * Whether the fund's entrance is shown. Players who have bought the fund see it until everything
   * is claimed, even if payment has been switched off since.
   */
  isCanShow(): boolean {
    if (this.isPaid) return !this.isAllClaimed();
    return SDKManager.Pay.hasPay && this.price !== undefined && this.isOffered();
  }

  get showRedDot(): RedDotState {
    if (this.isPaid) return this.getMinUnGetIndex() >= 0;
    return this.needsReminder && this.isCanShow() && 'news';
  }

  isClaimed(id: string): boolean {
    return this.record.gainRewards.includes(id);
  }

  /**
   * Milestones that the player has reached but not claimed, even if the fund hasn't been bought.
   */
  get unclaimedMilestones(): Milestone[] {
    const { level } = PlayerManager.instance.userData;
    return this.milestones.filter((one) => one.level <= level && !this.isClaimed(one.id));
  }

  /**
   * Returns the index of the first milestone that is reached but not claimed; −1 if there is none.
   */
  getMinUnGetIndex(): number {
    const [first] = this.unclaimedMilestones;
    return this.milestones.findIndex(({ id }) => id === first?.id);
  }

  isAllClaimed(): boolean {
    return this.isPaid && this.milestones.every(({ id }) => this.isClaimed(id));
  }

  /** Returns what the claimed rewards are worth in yuan; 0 if this fund doesn't show it. */
  getRebatAmount(): number {
    return this.milestones
      .filter(({ id }) => this.isClaimed(id))
      .reduce((sum, { rebateAmount = 0 }) => sum + rebateAmount, 0);
  }

  /**
   * Returns how far the player has come from the previous milestone to this one, measured in
   * experience: from 0 to 1.
   */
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
    this.markOfferSeen();
    PlayerManager.sync();
    RedDotManager.sendRedDotRefresh([this.redDotType]);
  }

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

  /** Starts the purchase. Returns whether the player paid. */
  async pay(): Promise<boolean> {
    const { productId: id, price } = this;
    if (this.isPaid || price === undefined || warnIfStillBuying()) return false;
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
