import { PASS_LEVEL_PRICE } from '../../../content/tables/tunables';
import { ActivityManager } from '../../activities/activity-manager';
import { tables } from '../../config/config-model';
import { HotsellModel } from '../../config/models';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { Logger } from '../../core/logger';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerPorts, type ReportValue } from '../../player/ports';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import type { ShownChange } from '../../ui/status/status-bar-view-controller';
import {
  createTicket,
  type Offer,
  PassReward,
  reportedOfferNumber,
  type Track,
  TrackName,
  trackFields,
  tracksOf,
} from './pass-define';
import { type LevelRow, PassLevels } from './pass-levels';
import {
  type Cell,
  CellState,
  cellsInState,
  isUnlocked,
  type PassPoints,
  type ReachedState,
  rewardsOf,
  runIdOf,
  stateOf,
  totalPointsOf,
} from './pass-record';
import {
  type PassName,
  type PassSettings,
  passSettings,
  payIdOf,
  sellsOnlyNextLevel,
} from './pass-settings';
import { type PassRun, passes, passHooks } from './ports';

/** The player's progress from the current level to the next one. */
export interface LevelProgress {
  /** The share of the points for the next level that the player already has, from 0 to 1. */
  readonly progress: number;
  /** The next level; at the end of a pass without endless levels, the current one. */
  readonly level: number;
  readonly currentExp: number;
  readonly needExp: number;
}

/** A change of a pass's points, with what the animation of flying points needs. */
export type PassGain = Partial<ShownChange> & { readonly passCardId: string };

/** Sent after the player has bought a level with diamonds, or a track with money. */
export const DiamondUnlockEvent = 'D_UNLOCK_EVENT';

/**
 * If a pass's record has at least this many points, it is probably damaged, and the player can't
 * buy levels.
 */
const MAX_POINTS = 100_000_000;
/** Prefixes of preference keys; the run's id follows. */
const FIRST_OPEN_KEY = 'passCard_';
const NEW_LEVEL_KEY = 'passLevel_';

/**
 * The rules of one pass. Each change is made completely by one method of this class; windows only
 * show its result.
 */
export class PassCard {
  readonly settings: PassSettings;
  readonly levels: PassLevels;
  /** The record of a run in which the player hasn't done anything yet. It isn't saved. */
  private unsavedRecord: pbMsg.PassCardData | null = null;

  constructor(readonly name: PassName) {
    this.settings = passSettings[name];
    const rows = tables.get(this.settings.table)?.modelsArray ?? [];
    this.levels = new PassLevels(rows as readonly object[] as readonly LevelRow[]);
  }

  // ---- the run ----

  /** The current run; null if no feature has switched the pass on. */
  get activity(): PassRun | null {
    const rules = passes[this.name];
    if (!rules) return null;
    if (rules.run) return rules.run();
    return ActivityManager.instance.getActivityByType(this.settings.activityType);
  }

  get isOpenCanPlay(): boolean {
    return this.activity?.isOpenCanPlay() ?? false;
  }

  get levelOK(): boolean {
    return passes[this.name]?.levelOK?.() ?? ActivityManager.instance.checkLevelIsOk();
  }

  /** Whether this player can earn points now. */
  get isOpenToPlayer(): boolean {
    return this.isOpenCanPlay && this.levelOK && SDKManager.Pay.hasPay;
  }

  /**
   * The record of the run that is online, or null if no run is online. If nothing has been saved
   * for the run yet, this is a new record that isn't saved either.
   */
  get passCardData(): pbMsg.PassCardData | null {
    const run = this.activity;
    if (!run?.isOnline()) return null;
    const runId = String(run.id);
    const saved = this.recordOf(runId);
    if (saved) return saved;
    if (this.unsavedRecord?.activityId !== runId) this.unsavedRecord = this.createRecord(runId);
    return this.unsavedRecord;
  }

  /** The id of the run that is online, or an empty string. */
  get runId(): string {
    const record = this.passCardData;
    return record ? runIdOf(record) : '';
  }

  /**
   * Adds the current run's record to the saved ones. Every change does this first, but merely
   * reading a pass doesn't, so an unused pass isn't saved.
   */
  ensureRunRecord(): void {
    const record = this.passCardData;
    if (!record || record !== this.unsavedRecord) return;
    passRecords().push(record);
    this.unsavedRecord = null;
  }

  recordOf(runId: string): pbMsg.PassCardData | undefined {
    return passRecords().find((record) => runIdOf(record) === runId);
  }

  /**
   * Deletes the record of a run whose id will be used again. The next run then starts without
   * points and bought tracks, and counts as not seen yet.
   */
  deleteRunRecord(runId: string): void {
    const records = passRecords();
    const index = records.findIndex((record) => runIdOf(record) === runId);
    if (index >= 0) records.splice(index, 1);
    PlayerPrefs.setBool(FIRST_OPEN_KEY + runId, true);
    this.saveAndRefreshDot();
  }

  /** Marks the current run as played. Only runs that were played are paid out at their end. */
  participate(): void {
    const record = this.passCardData;
    if (!record || record.participate) return;
    record.participate = true;
    this.saveAndRefreshDot();
  }

  // ---- points and levels ----

  get level(): number {
    return this.passCardData?.levels ?? 1;
  }

  /**
   * Points that the player has earned in play, without the points of bought levels. Rankings
   * compare this number.
   */
  get passCardValue(): PassPoints {
    return this.passCardData?.exp ?? 0;
  }

  get passCardDisplayData(): LevelProgress {
    const { levels, level, passCardData: record } = this;
    if (!levels.tableOrEndlessRowAt(level))
      return { progress: 1, level, currentExp: 0, needExp: 0 };
    const needExp = levels.totalPointsToReach(level + 1) - levels.totalPointsToReach(level);
    const currentExp = Math.max(
      (record ? totalPointsOf(record) : 0) - levels.totalPointsToReach(level),
      0,
    );
    return { progress: Math.min(currentExp / needExp, 1), level: level + 1, currentExp, needExp };
  }

  /**
   * Adds points and returns whether they brought a new level. Does nothing while the pass isn't
   * open for play.
   */
  addExpAndUplevel(points: number, shown: Partial<ShownChange> = {}): boolean {
    const record = this.passCardData;
    if (!record || !this.isOpenCanPlay || !(points > 0)) return false;
    record.exp += points;
    const hasRisen = this.passCardUpLevel();
    if (hasRisen) PlayerPrefs.setInt(NEW_LEVEL_KEY + runIdOf(record), record.levels);
    this.participate();
    this.saveAndRefreshDot();
    EventManager.dispatch(EventName.ADD_PASS_EXP);
    const gain = { addValue: points, ...shown, passCardId: runIdOf(record) };
    EventManager.dispatch(EventName.UP_PASSCARD_RES, gain);
    return hasRisen;
  }

  /**
   * Raises the record to the level that its points reach, and marks its run as not paid out.
   * Returns whether the level rose.
   */
  passCardUpLevel(record = this.passCardData): boolean {
    if (!record) return false;
    // A run that seemed over can reopen, for example when the server changes its times. Rewards
    // that the player reaches after that must also be paid out at the end of the run.
    record.isSettled = false;
    const former = record.levels;
    record.levels = this.levels.levelFor(totalPointsOf(record), former);
    return record.levels > former;
  }

  /**
   * Whether diamonds can buy this level now, together with all levels before it. For a pass that
   * sells only the next level, the table is ignored: that of an older server may offer more levels.
   */
  isLevelForSale(level: number): boolean {
    if (level <= this.level) return false;
    if (level === this.level + 1) return true;
    const row = this.levels.tableOrEndlessRowAt(level - 1);
    return !sellsOnlyNextLevel(this.name) && (row?.unlockDiamond ?? 0) > 0;
  }

  /** Returns the price in diamonds of all levels from the current one up to `level`. */
  priceToReachLevel(level: number): number {
    return PASS_LEVEL_PRICE * (level - this.level);
  }

  /**
   * Buys all levels up to `level` with diamonds. The points already earned towards the next level
   * are kept. "short" means too few diamonds, and "reached" that the player already has the level.
   */
  buyLevelsUpTo(level: number): 'bought' | 'reached' | 'short' | 'invalid' {
    const record = this.passCardData;
    if (!record || record.exp >= MAX_POINTS) return 'invalid';
    if (level <= record.levels) return 'reached';
    if (!this.isLevelForSale(level)) return 'invalid';
    const gap =
      this.levels.totalPointsToReach(level) - this.levels.totalPointsToReach(record.levels);
    if (!Number.isFinite(gap) || gap <= 0) return 'invalid';
    const price = this.priceToReachLevel(level);
    if (!payOrExplain(ResourceType.Diamond, price, UseType.UnlockPassCasrd)) return 'short';

    record.buyScore += gap;
    this.passCardUpLevel();
    this.saveAndRefreshDot();
    this.trackPbEvent(TrackName.BpBtnInadvance, { bp_level: record.levels - 1 });
    EventManager.dispatch(DiamondUnlockEvent, this.name);
    const gain = { isNotShowAnimation: true, passCardId: runIdOf(record) };
    EventManager.dispatch(EventName.UP_PASSCARD_RES, gain);
    return 'bought';
  }

  // ---- rewards ----

  stateOf(cell: Cell): CellState {
    const record = this.passCardData;
    return record ? stateOf(this.levels, record, cell) : CellState.Ahead;
  }

  rewardsOf(cell: Cell): pbMsg.RewardItem[] {
    return rewardsOf(this.levels, cell);
  }

  cellsInState(state: ReachedState, record = this.passCardData): Cell[] {
    return record ? cellsInState(this.levels, record, state) : [];
  }

  /** Whether a reward can be claimed now. */
  isHasUnGeted(): boolean {
    return this.cellsInState(CellState.Claimable).length > 0;
  }

  /**
   * Grants the rewards among `cells` that can be claimed now, and returns them. The caller shows
   * them to the player.
   */
  grantClaimable(cells: readonly Cell[], record = this.passCardData): pbMsg.RewardItem[] {
    if (!record) return [];
    const rewards = cells.flatMap((cell) => this.markClaimed(record, cell));
    if (rewards.length === 0) return rewards;
    FunctionsUtils.takePbRewards(rewards, GetType.PassCard);
    this.saveAndRefreshDot();
    passHooks.granted.emit(this.name, rewards);
    EventManager.dispatch(EventName.GET_SINGLE_REWARD_PASS);
    return rewards;
  }

  /** Claims all rewards that can be claimed now, and returns them. */
  getAllRewards(record = this.passCardData): pbMsg.RewardItem[] {
    return this.grantClaimable(this.cellsInState(CellState.Claimable, record), record);
  }

  /** Grants and returns all unclaimed rewards of a run that is over. */
  payOutRun(record: pbMsg.PassCardData): pbMsg.RewardItem[] {
    this.passCardUpLevel(record);
    record.isSettled = true;
    return this.getAllRewards(record);
  }

  // ---- paid tracks ----

  /** Whether the player has this track. The free track counts as bought. */
  getPaied(track: Track): boolean {
    const record = this.passCardData;
    return record ? isUnlocked(record, track) : track === PassReward.Normal;
  }

  /** Returns the price in yuan, or undefined if the offer isn't for sale. */
  priceOf(offer: Offer): number | undefined {
    return HotsellModel.getModelById(payIdOf(this.name, offer))?.price;
  }

  /**
   * Returns the rewards that buying the offer would unlock at once, for the levels reached so far.
   */
  rewardsUnlockedBy(offer: Offer, record = this.passCardData): pbMsg.RewardItem[] {
    const tracks: readonly Track[] = tracksOf(offer);
    const cells = this.cellsInState(CellState.Unpaid, record).filter(({ track }) =>
      tracks.includes(track),
    );
    return cells.flatMap((cell) => this.rewardsOf(cell));
  }

  /** After the end of play, an offer can only unlock rewards of levels already reached. */
  canStillBringRewards(offer: Offer): boolean {
    return this.isOpenCanPlay || this.rewardsUnlockedBy(offer).length > 0;
  }

  /**
   * Starts the purchase and returns whether the player paid. The track opens later, when the
   * purchase is delivered.
   */
  async buyPassCard(offer: Offer): Promise<boolean> {
    if (!this.canStillBringRewards(offer)) return false;
    this.ensureRunRecord();
    const record = this.passCardData;
    const good = HotsellModel.getModelById(payIdOf(this.name, offer));
    if (!record || !good || tracksOf(offer).some((track) => isUnlocked(record, track)))
      return false;
    const bp_type = offer === PassReward.Middle ? 1 : 2;
    this.trackPbEvent(TrackName.BpBuy, { bp_type, current_item_num: record.exp });
    const ticket = pbMsg.RewardItem.create({
      type: pbMsg.EnRewardType.REWARD_TYPE_NATIONAL_PASS,
      itemId: createTicket(good.id, runIdOf(record)),
      amount: 1,
    });
    return purchase(pbMsg.EnPayPointType.POINT_HOT_SELL, good, {
      details: '活动通行证',
      iOSProductId: good.appstoreid,
      rewards: [ticket],
    });
  }

  /**
   * Opens the bought tracks. This method doesn't save, because the caller saves the tracks together
   * with the purchase's id.
   */
  buySuccess(offer: Offer, record: pbMsg.PassCardData): void {
    for (const track of tracksOf(offer)) record[trackFields[track].paid] = true;
    record.participate = true;
    this.trackPbEvent(TrackName.BpEffect, {
      bp_type: reportedOfferNumber(offer),
      current_item_num: record.exp,
    });
    RedDotManager.sendRedDotRefresh([this.redDotType]);
    // The purchase may be for an earlier run, but windows show the current one.
    if (record !== this.passCardData) return;
    EventManager.dispatch(EventName.PASSCAED_BUY_SUCCESS, offer, this.name);
    EventManager.dispatch(DiamondUnlockEvent, this.name);
  }

  // ---- what the player has seen ----

  /**
   * Whether the player is at level 1 and hasn't opened the pass window yet since this live event
   * began.
   */
  get firstOpen(): boolean {
    return this.level <= 1 && PlayerPrefs.getBool(FIRST_OPEN_KEY + this.activity?.id, true);
  }
  set firstOpen(value: boolean) {
    PlayerPrefs.setBool(FIRST_OPEN_KEY + this.activity?.id, value);
  }

  /**
   * Whether the player has reached a new level through points, hasn't seen it in the window yet,
   * and can still claim its rewards. The new level is saved in the preferences, because the app may
   * be closed before the level is celebrated.
   */
  get hasNewLevel(): boolean {
    const { level, runId } = this;
    if (PlayerPrefs.getInt(NEW_LEVEL_KEY + runId, 0) !== level) return false;
    return this.cellsInState(CellState.Claimable).some(({ index }) => index === level - 1);
  }

  markLevelSeen(): void {
    PlayerPrefs.clearData(NEW_LEVEL_KEY + this.runId);
  }

  /** Whether the player has reached the top level and hasn't been congratulated yet. */
  get unLockMaxLevel(): boolean {
    return this.getFinishAll() && !this.passCardData?.isTopSeen;
  }

  markTopLevelCelebrated(): void {
    if (this.passCardData) this.passCardData.isTopSeen = true;
    PlayerManager.sync();
  }

  /** Whether the player has reached the top level, after which only endless levels follow. */
  getFinishAll(): boolean {
    return this.level >= this.levels.lastFixedLevel;
  }

  get redDotType(): RedDotType {
    return RedDotType[this.settings.redDot];
  }

  /**
   * The state of the pass's red dot: true if a reward can be claimed, "news" if there is only
   * something new to see.
   */
  get redDotState(): boolean | 'news' {
    if (!this.passCardData) return false;
    const hasNews = passes[this.name]?.hasNews?.() ?? this.firstOpen;
    return this.isHasUnGeted() || (hasNews && this.isOpenCanPlay && 'news');
  }

  /**
   * Reports a reward that the player claimed alone, or that a figure collected while climbing to a
   * new level. "Claim all" reports nothing.
   */
  trackGetReward({ index, track }: Cell): void {
    this.trackPbEvent(TrackName.BpPointFinish, {
      bp_level: index,
      current_item_num: this.passCardValue,
      bonus_type: track,
    });
  }

  trackPbEvent(event: string, parameters: Readonly<Record<string, ReportValue>>): void {
    const cup_id = this.passCardData?.cupId ?? '';
    playerPorts.report(event, { activity_name: this.settings.trackName, cup_id, ...parameters });
  }

  private createRecord(runId: string): pbMsg.PassCardData {
    return pbMsg.PassCardData.create({
      activityId: runId,
      activityType: this.settings.activityType,
      cupId: this.name === 'cup' ? runId : '',
      levels: 1,
    });
  }

  private markClaimed(record: pbMsg.PassCardData, cell: Cell): pbMsg.RewardItem[] {
    const row = this.levels.tableOrEndlessRowAt(cell.index);
    if (!row || stateOf(this.levels, record, cell) !== CellState.Claimable) return [];
    const rewards = this.rewardsOf(cell);
    if (rewards.length === 0) {
      Logger.error(
        `Row ${row.id} of the ${this.name} pass has no reward, so players can't claim it. Add a reward to the pass table.`,
      );
      return [];
    }
    record[trackFields[cell.track].claimed].push(row.id);
    return rewards;
  }

  private saveAndRefreshDot(): void {
    this.ensureRunRecord();
    PlayerManager.sync();
    RedDotManager.sendRedDotRefresh([this.redDotType]);
  }
}

export const passRecords = (): pbMsg.PassCardData[] =>
  PlayerManager.instance.userData.passCardData.passCardDatas;

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.UP_PASSCARD_RES]: [gain: PassGain];
    [EventName.ADD_PASS_EXP]: [];
    [EventName.GET_SINGLE_REWARD_PASS]: [];
    [EventName.PASSCAED_BUY_SUCCESS]: [offer: Offer, pass: PassName];
    [DiamondUnlockEvent]: [pass: PassName];
  }
}
