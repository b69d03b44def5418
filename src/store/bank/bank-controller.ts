import { BANK_LEVEL } from '../../../content/tables/tunables';
import { BankModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { type Point, registered } from '../../engine';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import type { ResourceOptions } from '../../player/resource-change';
import { GetType } from '../../player/resource-type';
import { deleteUnknownFields, pbMsg } from '../../protocol/messages';
import { TaskEvent, TaskRewardType } from '../../tasks/task-interface';
import type { Delivery } from '../../tasks/task-manager';
import { bankIdOf, nextOrTopTier, type Tier } from './bank-tier';

const { REWARD_TYPE_DIAMOND, REWARD_TYPE_POWER } = pbMsg.EnRewardType;

/**
 * Free gifts on the way to a full bank. For each, the first number is the share of the maximum
 * savings at which the player gets it, and the second one its energy in the first tier.
 */
const giftShares = [
  [0.4, 10],
  [0.8, 15],
  [1, 25],
] as const;

/**
 * The piggy bank collects diamonds when the player earns stars with orders, and sells the collected
 * diamonds to the player. Each purchase leads to the next tier. The bank has no time limit, so the
 * diamonds are never lost.
 */
@registered('BankController')
export class BankController extends BaseController {
  static get instance(): BankController {
    return Entry.require(BankController);
  }

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.UP_LEVEL, this.startFirstBankIfDue, this);
    EventManager.instance.addListener(TaskEvent.Delivered, this.fillBankForOrder, this);
    this.startFirstBankIfDue();
  }

  get userBankData(): pbMsg.BankData {
    return PlayerManager.instance.userData.activityData.bankData;
  }

  /**
   * The current tier. It comes from the table and not from the record, because the server charges
   * the table's price.
   */
  get tier(): Tier | undefined {
    return nextOrTopTier(BankModel.modelsArray, this.userBankData.lastPayLevel);
  }

  get bankValue(): number {
    return Math.min(this.userBankData.value, this.limitScore);
  }

  get limitScore(): number {
    return this.tier?.limitScore ?? 0;
  }

  canShow(): boolean {
    return this.userBankData.joinTime > 0 && SDKManager.Pay.hasPay && this.tier !== undefined;
  }

  canBuy(): boolean {
    return this.canShow() && this.bankValue >= (this.tier?.buyScore ?? Infinity);
  }

  isFull(): boolean {
    return this.bankValue >= this.limitScore;
  }

  getProgress(): number {
    return this.isFull() ? 1 : this.bankValue / this.limitScore;
  }

  /** Stage of the pig's picture: 0 to 3 while the bank fills up, 4 when it is full. */
  getProgressIdx(progress = this.getProgress()): number {
    return Math.floor(progress * 4);
  }

  /**
   * The gifts of the current tier, whether claimed or not, and the savings (`mark`) at which each
   * is reached. Higher tiers give more, because they take longer to fill.
   */
  get giftsOfTier(): { mark: number; amount: number }[] {
    const { tier } = this;
    if (!tier) return [];
    return giftShares.map(([share, energy]) => ({
      mark: Math.round(share * tier.limitScore),
      amount: energy * tier.level,
    }));
  }

  /** Gifts that the player has reached but not claimed yet. */
  get claimableGifts(): pbMsg.RewardItem[] {
    const { rewards, rewardValues, value } = this.userBankData;
    return rewards.filter((_, index) => (rewardValues[index] ?? 0) <= value);
  }

  /** Whether the player can claim one of the gifts. The saved diamonds have to be bought. */
  canTakeReward(): boolean {
    return this.canShow() && this.claimableGifts.length > 0;
  }

  /** Grants a gift. Returns false if the player can't claim it now. */
  takeBankReward(giftToClaim: pbMsg.RewardItem): boolean {
    if (!this.claimableGifts.includes(giftToClaim)) return false;
    const { rewards, rewardValues } = this.userBankData;
    const index = rewards.indexOf(giftToClaim);
    rewards.splice(index, 1);
    rewardValues.splice(index, 1);
    FunctionsUtils.takeAndSyncPbRewards([giftToClaim], GetType.Bank);
    EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE);
    return true;
  }

  /**
   * Adds diamonds to the piggy bank for the stars that an order has paid. The diamonds fly from
   * `startPosition`, in world coordinates.
   */
  tryAddScore(stars: number, startPosition: Point): void {
    this.startFirstBankIfDue();
    const { tier, userBankData: data } = this;
    if (!tier || !this.canShow() || stars <= 0) return;
    const before = data.value;
    const gain = Math.max(1, Math.round((stars * tier.rate) / 100));
    data.value = Math.min(before + gain, tier.limitScore);
    PlayerManager.sync();

    const hasPassed = (mark: number): boolean => before < mark && mark <= data.value;
    const showBankView = hasPassed(tier.buyScore) || data.rewardValues.some(hasPassed);
    EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE, {
      showWindow: showBankView || this.isFull(),
      showBankView,
      isFirstLimit: hasPassed(tier.limitScore),
      savingValue: before,
      startPosition,
    });
  }

  /** Starts the purchase of the diamonds saved so far. Returns whether the player paid. */
  async pay(): Promise<boolean> {
    const { tier, bankValue: amount } = this;
    if (!tier || !this.canBuy()) return false;
    return purchase(pbMsg.EnPayPointType.PIGGY_BANK, tier, {
      details: i18nManager.getLabel('bank_order', [tier.price]),
      propCount: amount,
      rewards: [pbMsg.RewardItem.create({ type: REWARD_TYPE_DIAMOND, amount })],
    });
  }

  /**
   * Grants the diamonds of a paid order. Diamonds that were saved since the order was placed move
   * to the next bank. The caller saves the record.
   */
  onBankBuy({ pid, rewards }: pbMsg.PayOrder, options: ResourceOptions): void {
    for (const reward of rewards) FunctionsUtils.takePbReward(reward, options);
    const data = this.userBankData;
    // If the order is for an earlier bank, the player has paid for that one twice. This second
    // payment leaves the current savings as they are.
    if (rewards[0]?.itemId !== bankIdOf(data)) return;
    const bought = rewards.reduce((sum, { amount }) => sum + amount, 0);
    data.lastPayLevel = Math.max(data.lastPayLevel, BankModel.getModelById(pid)?.level ?? 0);
    this.startBank(Math.max(data.value - bought, 0));
  }

  private fillBankForOrder({ task, from }: Delivery): void {
    const stars = task.rewardItems.filter(({ type }) => type === TaskRewardType.RewardStar);
    this.tryAddScore(
      stars.reduce((sum, { count }) => sum + count, 0),
      from,
    );
  }

  private startFirstBankIfDue(): void {
    if (this.userBankData.joinTime > 0 || !SDKManager.Pay.hasPay || !this.tier) return;
    if (PlayerManager.instance.userData.level < BANK_LEVEL) return;
    this.startBank(0);
    PlayerManager.sync();
    EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE);
  }

  /**
   * Starts a bank of the current tier with `carriedDiamonds` from the previous one. Unclaimed gifts
   * become a single gift that can be claimed at once, so frequent buyers needn't claim them one by
   * one.
   */
  private startBank(carriedDiamonds: number): void {
    const { tier, userBankData: data, claimableGifts, giftsOfTier } = this;
    if (!tier) return;
    const kept = claimableGifts.reduce((sum, { amount }) => sum + amount, 0);
    const next = kept > 0 ? [{ mark: 0, amount: kept }, ...giftsOfTier] : giftsOfTier;
    deleteUnknownFields(data);
    data.joinTime = TickManager.timestamp;
    data.configData = pbMsg.Bank.create({ ...tier });
    data.value = Math.min(tier.defaultScore + carriedDiamonds, tier.limitScore);
    data.rewardValues = next.map(({ mark }) => mark);
    data.rewards = next.map(({ amount }) =>
      pbMsg.RewardItem.create({ type: REWARD_TYPE_POWER, amount }),
    );
  }
}
