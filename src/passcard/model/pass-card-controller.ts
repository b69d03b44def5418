import { ActivityManager } from '../../activities/activity-manager';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts, reportLostReward } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { PassCard, passRecords } from './pass-card';
import { MAIN_LINE_PREFIX, type Offer, readTicket, tracksOf } from './pass-define';
import { isUnlocked } from './pass-record';
import { offerOfPayId, type PassName, passNames, passSettings } from './pass-settings';
import { passes, passHooks } from './ports';

/** What the store gives for a yuan. */
const DIAMONDS_PER_YUAN = 10;

export const passOf = (name: PassName): PassCard => Entry.require(PassCardController).get(name);

/** Holds the passes, delivers bought tracks, and closes the runs that are over. */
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
   * An order belongs to the run for which it was placed. Whatever of it can't be had any more, because
   * that run is gone or has the track already, comes back as diamonds.
   */
  takePassCard({ itemId }: pbMsg.RewardItem): void {
    const { payId, runId } = readTicket(itemId);
    const sold = offerOfPayId(payId);
    if (!sold) {
      reportLostReward(`pass ${itemId}`);
      return;
    }
    const pass = this.get(sold.name);
    pass.beginRun();
    const current = pass.passCardData;
    const record = runId ? pass.recordOf(runId) : current;
    const owned = tracksOf(sold.offer).filter((track) => !record || isUnlocked(record, track));
    const [surplus] = owned;
    if (!record || owned.length === tracksOf(sold.offer).length) this.refund(pass, sold.offer);
    else {
      pass.buySuccess(sold.offer, record);
      if (surplus) this.refund(pass, surplus);
      if (record !== current) this.payOut(pass, record);
    }
  }

  /** What a run that is over still holds is paid out before its record goes. */
  deleteObsoleteData(): void {
    const records = passRecords();
    for (const record of records.filter((one) => this.isOver(one))) {
      const pass = this.getPassByActivityType(record.activityType);
      if (pass && record.participate) this.payOut(pass, record);
      records.splice(records.indexOf(record), 1);
      playerPorts.report('clear_pass_data', {
        activity_id: record.activityId,
        activity_type: record.activityType,
        bp_level: record.levels,
      });
      PlayerManager.sync();
    }
  }

  protected override onGameStart(): void {
    const events = EventManager.instance;
    const event = EventName.ACTIVITY_ONLINE_STATUS_CHANGE;
    const handle = events.addListener(event, this.deleteObsoleteData, this);
    this.scope.defer(() => events.removeListener(event, handle));
    this.deleteObsoleteData();
    for (const name of passNames) {
      if (!passes[name]) continue;
      this.get(name).beginRun();
      // The table may have changed since the last save.
      this.get(name).passCardUpLevel();
    }
  }

  private isOver({ activityId, activityType, cupId }: pbMsg.PassCardData): boolean {
    if (cupId) return false;
    if (activityId.startsWith(MAIN_LINE_PREFIX)) {
      const run = this.get('mainLine').activity;
      return !!passes.mainLine && !(run?.id === activityId && run.isOnline());
    }
    return ActivityManager.instance.isOver(activityType, activityId, true);
  }

  private payOut(pass: PassCard, record: pbMsg.PassCardData): void {
    pass.passCardUpLevel(record);
    const rewards = pass.getAllRewards(record);
    if (rewards.length > 0) passHooks.settled.emit(pass.name, rewards);
  }

  private refund(pass: PassCard, offer: Offer): void {
    const diamonds = pbMsg.RewardItem.create({
      type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND,
      amount: (pass.priceOf(offer) ?? 0) * DIAMONDS_PER_YUAN,
    });
    FunctionsUtils.takePbRewards([diamonds], GetType.MoneyBuy);
    passHooks.settled.emit(pass.name, [diamonds]);
  }
}
