import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { RunFlag } from '../../activities/run-flag';
import { ItemHelper } from '../../board/model/item-helper';
import type { MergeResult } from '../../board/model/merge-items';
import { boardHooks, cellPositions } from '../../board/model/ports';
import { ActivityRankRewardModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { countAsPlay, withoutCountingAsPlay } from '../../core/acts';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { type Point, random, registered, timers } from '../../engine';
import { prizePropsIdFor } from '../../passcard/rank/prizes';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { EventController } from '../common/event-controller';
import { awaitStandings } from '../common/match/await-standings';
import { Match } from '../common/match/match';
import { isOwnPlayer } from '../common/match/own-racer';
import { pollMatch, slowPolls } from '../common/match/polling';
import { HalloweenData } from './halloween-data';
import { HalloweenStatus, pinataRewardListId, pinataSkins } from './halloween-define';
import { halloweenHooks } from './ports';

const { FIGHTING, MATCHING, WAIT_FOR_MATCHING } = HalloweenStatus;
const { CODE_ACTIVITY_NOT_JOIN } = pbMsg.EnCode;

/** Hammers that players get at the start of their very first run. */
const WELCOME_HAMMERS = 6;
/** The next hammer may need up to this many merges more or fewer than usual. */
const MERGE_SPREAD = 4;
/** Seconds for which hits are gathered into one upload. */
const HIT_BATCH = 1;

/** How a contest ended for the player. */
export interface Outcome {
  readonly rank: number;
  readonly hitCount: number;
  readonly isBreaker: boolean;
  /** The player's prizes, as ids of rows in the props table. */
  readonly prizes: readonly string[];
}

/**
 * The rules of the Halloween event: merges earn hammers, and five players hit one pinata with them
 * until it breaks.
 */
@registered('HalloweenController')
export class HalloweenController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN;
  protected override readonly sounds = ['remote/-audio/halloween'];
  readonly halloweenData = new HalloweenData();
  protected override readonly outlastsPlay = true;
  protected override readonly packType = ActivityType.Halloween;
  protected override readonly theme = {
    themeId: '1560016',
    preference: 'halloween_theme_changed',
    isStrict: true,
  };
  private readonly contest = new Match<pbMsg.NsReceiveHalloweenReward>(
    () => this.contestKey,
    GetType.HalloweenReward,
  );
  /** Whether the player has been shown the group of players in this contest. */
  private readonly groupSeen = new RunFlag('matching_success', () => ({
    activity: { id: this.contestKey },
  }));
  private hitTimer: ReturnType<typeof timers.delay> | null = null;
  private unsentHits = 0;
  /** Whether the server replied to the last upload of hits. */
  private isServerReachable = true;

  static get instance(): HalloweenController {
    return Entry.require(HalloweenController);
  }

  get activityId(): SavedRunId {
    return this.halloweenData.record.activityId;
  }
  get halloweenStatus(): HalloweenStatus {
    return this.halloweenData.status;
  }
  /** Whether the player has joined a contest. Its group may still have to be found. */
  get isInContest(): boolean {
    return this.halloweenStatus === MATCHING || this.halloweenStatus === FIGHTING;
  }
  get isFirstContest(): boolean {
    return this.halloweenData.joinCnt === 0;
  }
  /** Identifies the player's contest among all contests of all runs of the event. */
  get contestKey(): string {
    return `${this.activityId}/${this.halloweenData.joinCnt}`;
  }
  get leftTime(): number {
    return this.activity?.intervalToClose() ?? 0;
  }

  // ---- who may play ----

  override get playLevel(): number {
    return tunables.miniEventLevel;
  }
  /**
   * Whether the player's level is high enough to see the event's button. Playing needs `playLevel`.
   */
  get levelCanShow(): boolean {
    return PlayerManager.instance.userData.level >= tunables.miniEventShowLevel;
  }
  get showActivity(): boolean {
    if (!SDKManager.Pay.hasPay || !this.activity?.isOnline()) return false;
    return this.activityIsOnlineButClose()
      ? this.halloweenData.record.startViewOpen
      : this.levelCanShow;
  }

  activityIsOnlineButClose(): boolean {
    return this.activity?.isOnlineButClose() ?? false;
  }

  markShown(window: 'startViewOpen' | 'endViewOpen'): void {
    this.halloweenData.record[window] = true;
    PlayerManager.sync();
  }

  // ---- hammers ----

  get hammerMaxNum(): number {
    return tunables.maxHammers;
  }

  getResourceCount(): number {
    return PlayerManager.instance.userResData.getResourceByType(ResourceType.Hammer);
  }

  addResourceCount(hammers: number): void {
    PlayerManager.instance.userResData.addResource(ResourceType.Hammer, hammers, {
      getType: GetType.HalloweenReward,
      price: 0,
      isNotShowAnimation: true,
    });
  }

  /** Counts a merge, and returns whether it has earned a hammer. */
  createActivityItem({ newItem: { itemId, itemConfig } }: MergeResult): boolean {
    const isOfBoard = ItemHelper.isMainBoardItem(itemId) || ItemHelper.isCupBoardItem(itemId);
    if (!this.isActivityOpen || !isOfBoard || !(itemConfig.butterflynum > 0)) return false;
    const { record } = this.halloweenData;
    if (--record.nextMergeCount > 0) return false;
    const extra = Math.floor(random.next() * (2 * MERGE_SPREAD + 1));
    record.nextMergeCount = tunables.hammerMerges - MERGE_SPREAD + extra;
    if (this.getResourceCount() >= this.hammerMaxNum) {
      tip('sticks_full_tips');
      return false;
    }
    this.addResourceCount(1);
    playerPorts.report('mainboard_item_receive', { merge_times: record.nextMergeCount });
    return true;
  }

  /** Lets hammers that the player has just got fly to the event's card. */
  dispatchPassCard(gainedHammers: number, animationPoint?: Point, itemId?: string): void {
    EventManager.dispatch(EventName.HALLOWEEN_RES_CHANGE, {
      resourceType: ResourceType.Hammer,
      addValue: gainedHammers,
      isNotShowAnimation: false,
      isRealNumber: true,
      animationPoint,
      itemId,
      passCardId: this.activityId,
    });
    PlayerManager.sync();
  }

  private subResourceCount(count: number): void {
    PlayerManager.instance.userResData.minusResource(ResourceType.Hammer, count);
    EventManager.dispatch(EventName.HALLOWEEN_RES_CHANGE, { isNotShowAnimation: true });
  }

  // ---- the group ----

  /** Joins a contest, and returns whether that worked. The group is found later. */
  async requestJoinMatching(reportedOpenType = 0): Promise<boolean> {
    countAsPlay();
    const request = pbMsg.NcJoinHalloween.create({
      ...this.requestBase,
      isGuide: this.isFirstContest,
    });
    const { isSuccess } = await this.contest.ask(request);
    if (!isSuccess) return false;
    // A player who has joined no longer needs the invitation, but must see the window at the
    // event's end. `startViewOpen` decides about both windows.
    this.markShown('startViewOpen');
    if (this.isInContest) return true;
    this.setAndSaveStatus(MATCHING);
    playerPorts.report('match_start', {
      open_type: reportedOpenType,
      match_round: this.halloweenData.joinCnt,
      stick_num: this.getResourceCount(),
    });
    return true;
  }

  /** Asks the server whether it has found a group. If so, begins the contest and returns true. */
  async requestSearchMatching(): Promise<boolean> {
    const request = pbMsg.NcSearchHalloween.create(this.requestBase);
    const isSearching = () => this.halloweenStatus === MATCHING;
    const { reply } = await this.contest.ask(request, pbMsg.NsSearchHalloween, isSearching);
    if (reply?.state !== 1) return false;
    this.setAndSaveStatus(FIGHTING);
    await this.pollOnce();
    return true;
  }

  /**
   * Updates the pinata with the server's data, and returns whether that worked. If the server
   * doesn't answer, nothing changes. If the server doesn't know that the player has joined, the
   * player joins again, unless `rejoins` is false.
   */
  async requestHalloweenData(rejoins = true): Promise<boolean> {
    const request = pbMsg.NcHalloweenSearchPinata.create(this.requestBase);
    const isFighting = () => this.halloweenStatus === FIGHTING;
    const answer = await this.contest.ask(request, pbMsg.NsHalloweenSearchPinata, isFighting);
    const { reply, code } = answer;
    if (reply) this.halloweenData.setActivityData(reply);
    else if (code === CODE_ACTIVITY_NOT_JOIN) {
      this.halloweenData.leaveContest();
      if (rejoins) await withoutCountingAsPlay(() => this.requestJoinMatching());
    }
    PlayerManager.sync();
    return reply !== null;
  }

  /**
   * Whether the player has a new group that they haven't seen yet. The group of the first contest
   * doesn't count.
   */
  checkMatchSuccess(): boolean {
    const { joinCnt, hitCount, status } = this.halloweenData;
    return status === FIGHTING && joinCnt > 0 && hitCount === 0 && !this.groupSeen.isSet;
  }

  markGroupSeen(): void {
    this.groupSeen.isSet = true;
  }

  private async pollOnce(): Promise<void> {
    await this.requestHalloweenData(false);
    halloweenHooks.polled.emit();
  }

  // ---- the pinata ----

  /** The figure of this contest's pinata, which isn't always a pumpkin. */
  getPumpkinSkin(): string {
    const contest = Math.max(this.halloweenData.joinCnt - 1, 0);
    return pinataSkins[contest % pinataSkins.length] ?? pinataSkins[0];
  }

  /**
   * Whether the player can hit the pinata now. The player can also hit while earlier hits are being
   * uploaded: the new ones are sent with the next upload.
   */
  canHitPumpkins(): boolean {
    return this.isActivityOpen && this.halloweenData.remainCount > 0 && this.getResourceCount() > 0;
  }

  /** Hits the pinata with one hammer. Returns false if the player can't hit. */
  hitPumpkins(): boolean {
    if (!this.canHitPumpkins()) return false;
    this.subResourceCount(1);
    this.halloweenData.hitPumpkins();
    this.unsentHits++;
    PlayerManager.synchronizeUserData();
    this.hitTimer ??= timers.delay(HIT_BATCH, () => void this.requestHitPinata());
    return true;
  }

  /**
   * Uploads the player's hits. They are part of the record, so hits of a failed upload arrive with
   * any later one.
   */
  async requestHitPinata(): Promise<boolean> {
    const { unsentHits } = this;
    const isSameContest = this.contest.createSameMatchCheck();
    this.resetHitBatch();
    const body = pbMsg.NcHalloweenHitPinata.create({ ...this.requestBase, isRankInfo: true });
    const response = await PlayerManager.request({
      id: pbMsg.EnMid.MID_NC_HALLOWEEN_HIT_PINATA,
      body,
      attach: (saveData) => Object.assign(body, { saveData }),
    });
    // The tip appears only once, not after each hit without a network.
    if (!response && this.isServerReachable) tip('UI_internet_check');
    this.isServerReachable = response !== null;
    const part = response?.takeResponsePart(pbMsg.NsHalloweenHitPinata);
    if (!part?.isSuccess || !part.content || !isSameContest()) return false;
    if (this.halloweenStatus !== FIGHTING) return false;
    this.halloweenData.setHitData(part.content);
    if (unsentHits > 0 && random.next() >= 0.9) {
      playerPorts.report('pinata_strike', { times_per_second: unsentHits });
    }
    return true;
  }

  private resetHitBatch(): void {
    if (this.hitTimer) timers.cancel(this.hitTimer);
    this.hitTimer = null;
    this.unsentHits = 0;
  }

  // ---- prizes ----

  hasReward(): boolean {
    return this.halloweenData.maxCount > 0 && this.halloweenData.remainCount === 0;
  }

  getRankRewardId(rank: number): string {
    const rankType = pinataRewardListId(this.halloweenData.joinCnt);
    return (
      prizePropsIdFor(ActivityRankRewardModel.modelsArray, this.activityType, rankType, rank) ?? ''
    );
  }

  /** The player's result if the pinata broke now. */
  get ownOutcomeSoFar(): Outcome {
    const { rank, hitCount, breaker, joinReward, lastHitReward } = this.halloweenData;
    const isBreaker = breaker !== undefined && isOwnPlayer(breaker);
    const prizes = [
      this.getRankRewardId(rank),
      hitCount > 0 ? joinReward : '',
      isBreaker ? lastHitReward : '',
    ];
    return { rank, hitCount, isBreaker, prizes: prizes.filter(Boolean) };
  }

  /**
   * Sends all hits to the server, and returns whether the server confirms that the player gets a
   * reward. Also updates `ownOutcomeSoFar`, which then describes what the server will pay.
   */
  async sendHitsAndCheckReward(): Promise<boolean> {
    const confirm = async () => {
      const isUnsent = this.hitTimer !== null || !this.halloweenData.breaker;
      if (isUnsent && !(await this.requestHitPinata())) return false;
      await PlayerManager.flush();
      return (await this.requestHalloweenData(false)) && this.hasReward();
    };
    return (await awaitStandings(confirm())) ?? false;
  }

  /**
   * Claims the prizes of a broken pinata. `outcome` is set only if this call has claimed them. A
   * success without `outcome` means that they were already paid earlier.
   */
  async requestGetReward(): Promise<{ isSuccess: boolean; outcome?: Outcome }> {
    if (!this.hasReward() || !(await this.sendHitsAndCheckReward()) || this.contest.isClaiming) {
      return { isSuccess: !this.isInContest };
    }
    const outcome = this.ownOutcomeSoFar;
    const request = pbMsg.NcReceiveHalloweenReward.create({
      ...this.requestBase,
      rank: outcome.rank,
    });
    const { isPaid, reply } = await this.contest.claim(request, {
      onPaid: (paid) => {
        if (paid) {
          this.reportContest('match_end', {
            match_level: paid.newLevel,
            pinata_finalkill: Number(outcome.isBreaker),
          });
        }
        this.halloweenData.startNext();
        PlayerManager.forceSync();
      },
    });
    return { isSuccess: isPaid, outcome: reply ? outcome : undefined };
  }

  reportBIOpenActivity(triggerType: number): void {
    this.reportContest('pinata_open', { trigger_type: triggerType });
  }

  private reportContest(name: string, more: Readonly<Record<string, number>>): void {
    const { joinCnt, hitCount, rank } = this.halloweenData;
    playerPorts.report(name, {
      match_round: joinCnt,
      pinata_score: hitCount,
      pinata_rank: rank,
      stick_num: this.getResourceCount(),
      ...more,
    });
  }

  // ---- runs ----

  protected beginRun(activityId: string): void {
    const isFirstRun = !this.halloweenData.record.endViewOpen;
    this.subResourceCount(this.getResourceCount());
    if (isFirstRun) this.addResourceCount(WELCOME_HAMMERS);
    this.halloweenData.reset({ activityId, status: WAIT_FOR_MATCHING });
  }

  /**
   * Turns each hammer that is left into one energy. If a broken pinata wasn't claimed, its prizes
   * arrive by mail.
   */
  protected wrapUpRun(): void {
    const amount = this.getResourceCount();
    const energy = pbMsg.RewardItem.create({ type: pbMsg.EnRewardType.REWARD_TYPE_POWER, amount });
    this.subResourceCount(amount);
    this.payAndShow(amount > 0 ? [energy] : [], GetType.HalloweenReward);
    // Between two runs, this flag shows that the player has had a run before.
    this.halloweenData.reset({ endViewOpen: true });
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(boardHooks.merged, (result) => {
      if (!this.createActivityItem(result)) return;
      this.dispatchPassCard(
        1,
        cellPositions.worldPointOf(result.targetGrid),
        result.newItem.itemId,
      );
    });
    scope.defer(() => this.resetHitBatch());
    pollMatch(scope, slowPolls, {
      isSearching: () => this.halloweenStatus === MATCHING,
      isRacing: () => this.halloweenStatus === FIGHTING,
      search: () => this.requestSearchMatching(),
      fetch: () => this.pollOnce(),
    });
    // The other players have continued to hit the pinata while this player was away.
    if (this.halloweenStatus === FIGHTING) void this.pollOnce();
  }

  private get requestBase(): { activityId: number } {
    return { activityId: Number(this.activityId) };
  }

  private setAndSaveStatus(status: HalloweenStatus): void {
    this.halloweenData.setCurrentStatus(status);
    PlayerManager.sync();
  }
}

export const rewardsOf = ({ prizes }: Outcome): pbMsg.RewardItem[] =>
  prizes.flatMap((id) => rewardsOfProps(id));
