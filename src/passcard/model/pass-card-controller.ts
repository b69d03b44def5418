import { ActivityManager } from '../../activities/activity-manager';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { compensationDiamonds, toFen } from '../../platform/pay/price';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts, reportLostReward } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { PassCard, passRecords } from './pass-card';
import { MAIN_LINE_PREFIX, type Offer, offerNameKeys, parseTicket, tracksOf } from './pass-define';
import { isUnlocked } from './pass-record';
import { offerOfPayId, type PassName, passNames, passSettings } from './pass-settings';
import { passes, passHooks } from './ports';

const { REWARD_TYPE_DIAMOND } = pbMsg.EnRewardType;

export const passOf = (name: PassName): PassCard => Entry.require(PassCardController).get(name);

/**
 * Holds all passes, unlocks the tracks that players have bought, and pays out runs that are over.
 */
@registered('PassCardController')
export class PassCardController extends BaseController {
  private readonly cards = new Map<PassName, PassCard>();

  get(name: PassName): PassCard {
    const card = this.cards.get(name) ?? new PassCard(name);
    this.cards.set(name, card);
    return card;
  }

  getPassByActivityType(type: pbMsg.EnActivityType): PassCard | undefined {
    const name = passNames.find((one) => passSettings[one].activityType === type);
    return name && this.get(name);
  }

  /**
   * Unlocks the track that was bought, in the run for which it was bought. The player gets diamonds
   * instead if the run's record is gone or already has the track.
   */
  takePassCard({ itemId }: pbMsg.RewardItem): void {
    const { payId, runId } = parseTicket(itemId);
    const sold = offerOfPayId(payId);
    if (!sold) {
      reportLostReward(`pass ${itemId}`);
      return;
    }
    const { name, offer } = sold;
    const pass = this.get(name);
    pass.ensureRunRecord();
    const record = runId ? pass.recordOf(runId) : pass.passCardData;
    if (!record || tracksOf(offer).every((track) => isUnlocked(record, track))) {
      this.refundDiamonds(diamondValueOf(pass, offer));
    } else if (this.isRunOver(record)) {
      this.payOutOrRefundTracks(pass, offer, record);
    } else {
      this.unlockOrRefundTracks(pass, offer, record);
    }
  }

  /**
   * Deletes the records of runs that are over. Their rewards must have been paid out before. Two
   * kinds of record are kept: the latest record of each pass, because a track that was bought at
   * the last moment may be delivered much later, and the record of a run that the server has
   * reopened.
   */
  deleteObsoleteData(): void {
    const records = passRecords();
    const over = this.findPastRunsExceptCups();
    for (const record of over) {
      const { activityId, activityType, levels } = record;
      const isLatest = record === over.findLast((one) => one.activityType === activityType);
      if (isLatest || this.getPassByActivityType(activityType)?.runId === activityId) continue;
      records.splice(records.indexOf(record), 1);
      playerPorts.report('clear_pass_data', {
        activity_id: activityId,
        activity_type: activityType,
        bp_level: levels,
      });
      PlayerManager.sync();
    }
  }

  protected override onGameStart(): void {
    const update = () => {
      this.payOutPastRuns();
      this.deleteObsoleteData();
      // Raises the level if the points now reach a higher one, because the level table may have
      // changed since the last save. Also marks the run as not paid out, because the server may
      // have reopened it.
      for (const name of passNames) this.get(name).passCardUpLevel();
    };
    EventManager.instance.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, update, this);
    for (const name of passNames) if (passes[name]) this.get(name).ensureRunRecord();
    update();
  }

  private payOutPastRuns(): void {
    for (const record of this.findPastRunsExceptCups()) {
      const pass = this.getPassByActivityType(record.activityType);
      if (pass && record.participate && !record.isSettled) this.payOutRun(pass, record);
    }
  }

  /** Unlocks the offer's tracks, and refunds the price of tracks that the run already has. */
  private unlockOrRefundTracks(pass: PassCard, offer: Offer, record: pbMsg.PassCardData): void {
    const surplus = diamondValueOfOwned(pass, offer, record);
    const isSeen = record === pass.passCardData && passHooks.isWatched.some(pass.name);
    pass.buySuccess(offer, record);
    this.refundDiamonds(surplus);
    if (isSeen) return;
    // The purchase may be from an earlier session, or the pass window may have been closed since,
    // so a message says what has arrived.
    const names = [`pass_title_${pass.name}`, offerNameKeys[offer]];
    const labels = names.map((name) => i18nManager.getLabel(name));
    tip('pass_arrived', labels);
  }

  /**
   * Delivers a purchase that arrives after the run of its pass has ended. The player can't reach
   * further levels any more. So if the bought rewards hold fewer diamonds than the price is worth,
   * the difference is refunded.
   */
  private payOutOrRefundTracks(pass: PassCard, offer: Offer, record: pbMsg.PassCardData): void {
    const surplus = diamondValueOfOwned(pass, offer, record);
    // Pay out the other tracks first. Otherwise their diamonds would count towards the value of
    // this track.
    this.payOutRun(pass, record);
    const brought = diamondsIn(pass.rewardsUnlockedBy(offer, record));
    // `brought` must be calculated before this call, because the window of a cup's pass may still
    // be open, and claims the rewards as soon as `buySuccess` reports the purchase.
    pass.buySuccess(offer, record);
    this.payOutRun(pass, record);
    this.refundDiamonds(Math.max(surplus, diamondValueOf(pass, offer) - brought));
  }

  private findPastRunsExceptCups(): pbMsg.PassCardData[] {
    return passRecords().filter((one) => !one.cupId && this.isRunOver(one));
  }

  private isRunOver({ activityId, activityType, cupId, isSettled }: pbMsg.PassCardData): boolean {
    if (isSettled) return true;
    if (cupId) return passes.cup?.isOver?.(cupId) ?? false;
    if (activityId.startsWith(MAIN_LINE_PREFIX)) {
      const run = this.get('mainLine').activity;
      return !!passes.mainLine && !(run?.id === activityId && run.isOnline());
    }
    return ActivityManager.instance.isOver(activityType, activityId, true);
  }

  private payOutRun(pass: PassCard, record: pbMsg.PassCardData): void {
    const rewards = pass.payOutRun(record);
    if (rewards.length > 0) passHooks.settled.emit(pass.name, rewards);
  }

  private refundDiamonds(amount: number): void {
    if (amount <= 0) return;
    const diamonds = pbMsg.RewardItem.create({ type: REWARD_TYPE_DIAMOND, amount });
    FunctionsUtils.takePbRewards([diamonds], GetType.MoneyBuy);
    passHooks.refunded.emit([diamonds]);
  }
}

const diamondValueOf = (pass: PassCard, offer: Offer): number =>
  compensationDiamonds(toFen(pass.priceOf(offer) ?? 0));

/** Returns the diamonds to refund for tracks of the offer that the run already has. */
const diamondValueOfOwned = (pass: PassCard, offer: Offer, record: pbMsg.PassCardData): number =>
  tracksOf(offer)
    .filter((track) => isUnlocked(record, track))
    .reduce((sum, track) => sum + diamondValueOf(pass, track), 0);

const diamondsIn = (rewards: readonly pbMsg.RewardItem[]): number =>
  rewards.reduce((sum, { type, amount }) => sum + (type === REWARD_TYPE_DIAMOND ? amount : 0), 0);
