import type { SavedRunId } from '../../activities/activity-controller';
import { canEnterOrExplain } from '../../activities/entrances/enter-activity';
import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { BoardType } from '../../board/model/game-board-define';
import { boardHooks, guideState } from '../../board/model/ports';
import { MatchStageModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { countAsPlay } from '../../core/acts';
import { formatWaitInSentence } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { registered, timers } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { UserSpaceTravelDataModel } from '../../player/small-areas';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { EventController } from '../common/event-controller';
import { awaitStandings } from '../common/match/await-standings';
import { Match } from '../common/match/match';
import { paidRewards } from '../common/match/paid-rewards';
import { pollMatch, slowPolls } from '../common/match/polling';
import { spaceHooks } from './ports';
import { SpaceStatus, STAGE_GIFTS } from './space-define';
import { SpaceGroup } from './space-group';

const { CODE_ACTIVITY_MATCH, CODE_ACTIVITY_NOT_JOIN, CODE_INVALID_PARAM } = pbMsg.EnCode;

/** No stage of the race can begin if the event closes in fewer seconds than this. */
const LAST_CALL = 600;
/**
 * After more points than this, the game saves the record to the server and fetches the standings.
 */
const POINTS_BETWEEN_CHECKS = 50;
/**
 * The number of points that the server may be behind before the player is asked to check the
 * network.
 */
const MOST_DRIFT = 10;

/** A race in stages. Each merge gives a point, and five players fly to the target of the stage. */
@registered('SpaceTravelController')
export class SpaceTravelController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL;
  protected override readonly sounds = ['remote/-audio/spacetravel'];
  readonly group = new SpaceGroup();
  protected override readonly outlastsPlay = true;
  protected override readonly theme = {
    themeId: '1560019',
    retiredThemeId: '1560005',
    preference: 'space_theme_changed',
    isInviting: () => this.spaceStatus === SpaceStatus.NONE,
  };
  private readonly match = new Match<pbMsg.NsReceiveFiveGroupRankReward>(() => this.stageKey);
  private uncheckedPoints = 0;

  static get instance(): SpaceTravelController {
    return Entry.require(SpaceTravelController);
  }

  get userSpaceTravelData(): UserSpaceTravelDataModel {
    return PlayerManager.instance.userData.spaceTravelData;
  }
  get activityId(): SavedRunId {
    return this.userSpaceTravelData.activityId;
  }
  get spaceStatus(): SpaceStatus {
    return this.userSpaceTravelData.status;
  }
  get currentScore(): number {
    return this.userSpaceTravelData.currentScore;
  }
  /** The player's place in the race, counted from 0. */
  get rank(): number {
    return this.userSpaceTravelData.rank;
  }
  /**
   * The player's place, counted from 0, or null while it can't be shown: outside a race, and at the
   * start of a race until the other racers are known.
   */
  get shownRank(): number | null {
    const isKnown = this.group.members.length > 0 || this.currentScore > 0;
    return this.spaceStatus === SpaceStatus.FIGHTING && isKnown ? this.rank : null;
  }
  get stageRow() {
    return MatchStageModel.getModelById(this.userSpaceTravelData.currentStage);
  }
  get target(): number {
    return this.stageRow?.target ?? Number.POSITIVE_INFINITY;
  }
  /** Whether the current stage is complete, not the whole race. */
  get isComplete(): boolean {
    return this.currentScore >= this.target;
  }
  /**
   * Whether others have taken all places that win a gift, before the player has reached the target.
   */
  get areGiftPlacesTaken(): boolean {
    const { stageRow, target } = this;
    const places = this.group.members.filter(({ value }) => value >= target).length;
    return !!stageRow && !this.isComplete && places >= stageRow.rankGift.length;
  }
  get hasNotQueued(): boolean {
    return this.spaceStatus === SpaceStatus.NONE || this.spaceStatus === SpaceStatus.WAITFORFIGHT;
  }
  /** Identifies the player's stage among all stages of all runs of the event. */
  get stageKey(): string {
    return `${this.activityId}/${this.userSpaceTravelData.biStage}`;
  }

  // ---- conditions ----

  override get playLevel(): number {
    return tunables.spaceLevel;
  }
  /**
   * Whether the player's level is high enough to see the event's button. Playing needs `playLevel`.
   */
  get levelCanShow(): boolean {
    return PlayerManager.instance.userData.level >= tunables.spaceShowLevel;
  }
  get isActivityEnd(): boolean {
    return !this.activity?.intervalToClose();
  }

  canPlay(): boolean {
    return this.isActivityOpen;
  }

  /**
   * Whether the player has taken part in this run: finished a stage, or scored in the first one.
   */
  isJoinActivity(): boolean {
    const hasFlown = this.userSpaceTravelData.biStage > 1 || this.currentScore > 0;
    return hasFlown && this.spaceStatus !== SpaceStatus.NONE && this.levelCanPlay;
  }

  checkCanPlayAndShowTipsIfNot(): boolean {
    const { activity } = this;
    if (!activity || !canEnterOrExplain(activity, this.playLevel)) return false;
    return !(this.hasNotQueued && this.checkGameOverTenMinit()) && this.canPlay();
  }

  /**
   * Whether the run ends too soon to begin a stage. Also tells the player, unless `showsTip` is
   * false.
   */
  checkGameOverTenMinit(showsTip = true): boolean {
    const left = this.activity?.intervalToClose() ?? LAST_CALL;
    if (left >= LAST_CALL) return false;
    if (showsTip) {
      tip('Space_Ten_Over', [formatWaitInSentence(left)]);
    }
    return true;
  }

  markRulesShown(): void {
    this.userSpaceTravelData.autoPopRule();
    PlayerManager.sync();
  }

  // ---- queueing and standings ----

  /** Queues for the current stage. Returns whether the server has accepted it. */
  async requestJoinFiveGroup(): Promise<boolean> {
    countAsPlay();
    // The server opens a stage only when the saved record shows that the previous one is finished.
    await PlayerManager.flush();
    const request = pbMsg.NcJoinFiveGroupRank.create(this.requestIds);
    const { isSuccess, code } = await this.match.ask(request);
    // A player who has joined no longer needs the pop-up that invites to the race.
    if (isSuccess) this.markRulesShown();
    if (isSuccess && this.hasNotQueued) this.setSpaceStatus(SpaceStatus.MATCHING);
    if (code === CODE_INVALID_PARAM) await this.requestStage();
    return isSuccess;
  }

  /**
   * Asks the server whether the group of five is complete. If so, starts the race and returns true.
   */
  async requestSearchFiveGroup(): Promise<boolean> {
    const request = pbMsg.NcSearchFiveGroup.create(this.requestIds);
    const isSearching = () => this.spaceStatus === SpaceStatus.MATCHING;
    const { reply, code } = await this.match.ask(request, pbMsg.NsSearchFiveGroup, isSearching);
    if (code === CODE_INVALID_PARAM) await this.requestStage();
    if (reply?.state !== 1) return false;
    this.setSpaceStatus(SpaceStatus.FIGHTING);
    void this.requestCompetitionData();
    return true;
  }

  /**
   * Fetches the standings. Returns whether they are up to date. If the server is silent, nothing
   * changes, and merges continue to score.
   */
  async requestCompetitionData(checksDrift = false): Promise<boolean> {
    // The server decides the final place when it sees the player's last point, so the record is
    // saved first.
    if (this.isComplete) await PlayerManager.flush();
    const { activityId, level } = this.requestIds;
    const request = pbMsg.NcGetActivityRank.create({ activityId, activityParam: String(level) });
    const { reply, code } = await this.match.ask(request, pbMsg.NsGetActivityRank);
    if (!reply) {
      const isOtherStage = code === CODE_INVALID_PARAM && (await this.requestStage());
      if (isOtherStage || code === CODE_ACTIVITY_NOT_JOIN || code === CODE_ACTIVITY_MATCH) {
        this.setSpaceStatus(SpaceStatus.MATCHING);
      }
      return false;
    }
    if (checksDrift && this.currentScore - reply.selfValue > MOST_DRIFT) {
      tip('UI_internet_check');
    }
    this.group.setRanks(reply.rankList);
    this.checkLocalRank();
    EventManager.dispatch(EventName.SPACE_GROUP_CHANGE);
    return true;
  }

  /**
   * Asks the server which stage the player is in. Switches to that stage if the player's record has
   * another one, unless the server is only one stage behind. Returns whether the stage changed.
   */
  private async requestStage(): Promise<boolean> {
    const { activityId, level } = this.requestIds;
    const request = pbMsg.NcSearchFiveGroupLevel.create({ activityId });
    const { reply } = await this.match.ask(request, pbMsg.NsSearchFiveGroupLevel);
    if (!reply) return false;
    // If the server's stage is one lower, the server just hasn't received the latest save yet.
    // Going back to that stage would pay its rewards twice.
    if (reply.level === level || reply.level === level - 1) return false;
    // On another device, the player had already reached a later stage and claimed the gifts of this
    // stage. Then this device's record replaced the other device's, so these gifts were lost and
    // are paid again here.
    this.payAndShow(this.unclaimedStageGifts, GetType.SpaceTravelStage);
    this.startStage(reply.level);
    return true;
  }

  private get requestIds(): { activityId: number; level: number } {
    return { activityId: Number(this.activityId), level: this.userSpaceTravelData.biStage };
  }

  // ---- scoring ----

  /** Adds points to the player's score, up to the target. Does nothing unless a race is running. */
  addUserScore(points = 1): void {
    if (!this.canPlay() || this.spaceStatus !== SpaceStatus.FIGHTING || this.isComplete) return;
    this.userSpaceTravelData.addScore(Math.min(points, this.target - this.currentScore));
    this.checkLocalRank();
    this.uncheckedPoints += points;
    if (this.isComplete) void this.saveAndAnnounceFinish();
    else if (this.uncheckedPoints > POINTS_BETWEEN_CHECKS) void this.saveAndFetchStandings();
  }

  private async saveAndAnnounceFinish(): Promise<void> {
    this.reportPlace('match_finish');
    this.refreshRedDot();
    await this.saveAndFetchStandings();
    spaceHooks.arrived.emit();
  }

  private async saveAndFetchStandings(): Promise<void> {
    this.uncheckedPoints = 0;
    // Waits until the current merge is complete, so that all its changes are saved together.
    await Promise.resolve();
    PlayerManager.forceSync();
    await timers.sleep(1);
    if (this.spaceStatus === SpaceStatus.FIGHTING) await this.requestCompetitionData(true);
  }

  /** Updates the player's place after a change of the scores, without asking the server. */
  private checkLocalRank(): void {
    this.group.updatePlaces(this.currentScore);
    const { ownPlaceIndex } = this.group;
    if (ownPlaceIndex === null || ownPlaceIndex === this.rank) return;
    this.userSpaceTravelData.setRank(ownPlaceIndex);
    this.refreshRedDot();
    PlayerManager.sync();
  }

  // ---- gifts ----

  /** Returns the id of the next stage, or an empty text after the final one. */
  getNextStage(): string {
    const next = String(Number(this.userSpaceTravelData.currentStage) + 1);
    return MatchStageModel.getModelById(next) ? next : '';
  }

  /** All gifts for finishing this stage, whether the player has claimed them or not. */
  get stageGifts(): pbMsg.RewardItem[] {
    const props = this.getNextStage() && this.stageRow?.stageGift;
    return props ? rewardsOfProps(props).slice(0, STAGE_GIFTS) : [];
  }

  get unclaimedStageGifts(): pbMsg.RewardItem[] {
    return this.isComplete ? this.stageGifts.slice(this.userSpaceTravelData.stageGift) : [];
  }

  hasStageReward(): boolean {
    return this.unclaimedStageGifts.length > 0;
  }

  hasRankReward(): boolean {
    const isPlaced = this.rank < (this.stageRow?.rankGift.length ?? 0);
    return this.isComplete && isPlaced && !this.userSpaceTravelData.rankGift;
  }

  hasRewardReceive(): boolean {
    return this.hasRankReward() || this.hasStageReward();
  }

  claimStageGifts(): pbMsg.RewardItem[] {
    const data = this.userSpaceTravelData;
    const gifts = this.unclaimedStageGifts;
    for (const gift of gifts) {
      data.getStageReward();
      FunctionsUtils.takeAndSyncPbRewards([gift], GetType.SpaceTravelStage);
      playerPorts.report('match_travelgift_get', { match_stage: data.biStage });
    }
    this.refreshRedDot();
    return gifts;
  }

  /**
   * Claims the gift for the player's place. Returns the rewards that were paid now, which may be
   * none, or null if the gift still has to be claimed.
   */
  async requestGetRankReward(): Promise<pbMsg.RewardItem[] | null> {
    const isCurrent = this.hasRankReward() && (await awaitStandings(this.requestCompetitionData()));
    // Another call is claiming the gift, or has already got it.
    if (!this.hasRankReward() || this.match.isClaiming) return [];
    if (!isCurrent) return null;
    const request = pbMsg.NcReceiveFiveGroupRankReward.create({
      ...this.requestIds,
      rank: this.rank + 1,
    });
    const { isPaid, reply } = await this.match.claim(request, {
      onPaid: () => {
        this.reportPlace('match_rankgift_get');
        this.userSpaceTravelData.getRankReward();
        this.refreshRedDot();
        // If the server's reply was lost, the gift arrives long after the claim seemed to have
        // failed. So the race window has to be updated.
        EventManager.dispatch(EventName.SPACE_GROUP_CHANGE);
      },
    });
    PlayerManager.forceSync();
    if (isPaid) return paidRewards(reply);
    // Keeps a player who taps again at once from repeating the request too quickly.
    await timers.sleep(1);
    return null;
  }

  // ---- stages and runs ----

  /**
   * Queues for the next stage, or for the current one if it isn't finished. Returns whether that
   * worked.
   */
  gotoNextStage(): Promise<boolean> {
    if (this.isComplete && !this.hasRewardReceive()) {
      this.startStage(this.userSpaceTravelData.biStage + 1);
      this.setSpaceStatus(SpaceStatus.WAITFORFIGHT);
    }
    return this.requestJoinFiveGroup();
  }

  protected beginRun(activityId: string): void {
    this.userSpaceTravelData.resetData();
    this.userSpaceTravelData.setActivityId(activityId);
    this.startStage(1);
  }

  /**
   * Pays the unclaimed stage gifts. If the player hasn't claimed the gift for their rank, the
   * server sends it by mail.
   */
  protected wrapUpRun(): void {
    this.payAndShow(this.unclaimedStageGifts, GetType.SpaceTravelStage);
    this.userSpaceTravelData.resetData();
    this.group.clearRanksAndLastScores();
    this.refreshRedDot();
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(boardHooks.merged, ({ board }) => {
      if (board.boardType !== BoardType.AUTUMN && !guideState.isExecuting()) this.addUserScore();
    });
    scope.add(boardHooks.energySpent, (cost) => {
      if (cost > 0 && BoardFuncHelper.isDoubleBetEnable) this.addUserScore();
    });
    const isRacing = () => this.spaceStatus === SpaceStatus.FIGHTING;
    pollMatch(scope, slowPolls, {
      isSearching: () => this.spaceStatus === SpaceStatus.MATCHING,
      isRacing,
      search: () => this.requestSearchFiveGroup(),
      fetch: () => this.requestCompetitionData(),
    });
    // The other racers have continued while the player was away.
    if (isRacing()) void this.requestCompetitionData();
    this.refreshRedDot();
  }

  /**
   * Starts a stage by its number, counted from 1. Numbers beyond the end of the table repeat its
   * final stage.
   */
  private startStage(stageNumber: number): void {
    const stages = MatchStageModel.modelsArray;
    const id = stages[Math.min(stageNumber, stages.length) - 1]?.id ?? '';
    this.userSpaceTravelData.addCurrentStage(id);
    this.userSpaceTravelData.setBiStage(stageNumber, id);
    this.uncheckedPoints = 0;
    this.group.clearRanksAndLastScores();
    PlayerManager.sync();
  }

  private setSpaceStatus(status: SpaceStatus): void {
    this.userSpaceTravelData.setStatus(status);
    PlayerManager.sync();
  }

  private reportPlace(eventName: string): void {
    const { biStage } = this.userSpaceTravelData;
    playerPorts.report(eventName, { match_stage: biStage, match_rank: this.rank + 1 });
  }

  private refreshRedDot(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.SpaceTravel]);
  }
}
