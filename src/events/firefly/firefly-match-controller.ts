import { FireflyForestLevelModel } from '../../config/models';
import { byItself, countAct } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { Match } from '../common/match/match';
import { briskPolls, pollMatch } from '../common/match/polling';
import { FireflyData } from './firefly-data';
import { FireflyMatchStatus } from './firefly-define';
import { MatchData, type Prizes } from './match-data';
import { fireflyHooks } from './ports';

const { WAITING, SEARCHING, MATCHING, WIN, FAILED } = FireflyMatchStatus;
const { CODE_ACTIVITY_NOT_JOIN } = pbMsg.EnCode;

/** Seconds within which the teams are not asked for again. */
const DATA_GAP = 3;

/** With so many fireflies of their own the player has a prize also after a loss. */
export const catchesForConsolation = (): number =>
  FireflyForestLevelModel.modelsArray[0]?.loseRewardCondition ?? 0;

export const isTopStage = (level: number): boolean =>
  level >= FireflyForestLevelModel.modelsArray.length;

/** Why no match can begin. */
const refusalTips: Readonly<Partial<Record<number, string>>> = {
  [MATCHING]: 'firefly_racing',
  [WIN]: 'firefly_reward_waits',
  [FAILED]: 'firefly_reward_waits',
};

export type RewardResult =
  | ({ readonly isSucc: true } & Prizes)
  /** The server's code; 0 when it was not reached. */
  | { readonly isSucc: false; readonly error: number };

/** Five against five: the team whose fireflies first add up to the target wins. */
@registered('FireflyMatchController')
export class FireflyMatchController extends BaseController {
  matchData = new MatchData();
  /** The match screen checks for the end by itself. */
  matchViewShowing = false;
  private readonly match = new Match<pbMsg.NsReceiveFireflyForestReward>(
    () => this.matchKey,
    GetType.FireflySend,
  );
  private isOpen = false;
  private joining: Promise<boolean> | null = null;
  /** Tells the seconds since the teams were asked for. */
  private sinceRefresh = () => Number.POSITIVE_INFINITY;

  static get instance(): FireflyMatchController {
    return Entry.require(FireflyMatchController);
  }

  /** Differs from one match of one run to any other. */
  get matchKey(): string {
    return `${this.data.activityId}/${this.data.rewardCnt}`;
  }

  /** Also from the moment in which the player asks for a match. */
  get isSearching(): boolean {
    return this.data.isMatchSearching() || (this.joining !== null && this.data.isMatchWaiting());
  }

  getIsWin(): boolean {
    return this.data.matchStatus === WIN;
  }

  getIsGameOver(): boolean {
    return this.getIsWin() || this.data.matchStatus === FAILED;
  }

  /** It waits to be claimed. */
  get hasPrize(): boolean {
    return (
      this.getIsWin() || (this.getIsGameOver() && this.data.matchValue >= catchesForConsolation())
    );
  }

  /** The run has closed before the prize of its last match was claimed, and no claim is on its way. */
  get isPrizeMailed(): boolean {
    return !this.isOpen && this.hasPrize && !this.match.isClaiming;
  }

  announceMailedPrize(): void {
    if (this.isPrizeMailed) fireflyHooks.leftUnclaimed.emit();
  }

  getSelfTeamScore(): number {
    this.syncOwnScore();
    return this.matchData.selfScore;
  }

  /** Matches are played until the scope ends. */
  registerEvent(scope: Scope): void {
    this.isOpen = true;
    scope.defer(() => {
      this.isOpen = false;
      this.matchData = new MatchData();
    });
    pollMatch(scope, briskPolls, {
      isSearching: () => this.data.isMatchSearching(),
      isRacing: () => this.data.inMatching(),
      search: () => this.checkSearchStatus(),
      fetch: () => this.pollTeams(),
    });
    // The loop only follows a running match, and the card shows the scores of a finished one too.
    if (this.getIsGameOver()) void this.refreshTeams(true);
  }

  /** `openType` goes into the report. A second tap joins the first. */
  async matchBegin(openType = 1): Promise<boolean> {
    const refusal = this.isOpen ? refusalTips[this.data.matchStatus] : 'activity_offline';
    if (refusal) tip(refusal);
    if (!this.isOpen || !this.data.isMatchWaiting()) return false;
    countAct();
    this.joining ??= this.joinFireFly(openType).finally(() => {
      this.joining = null;
      EventManager.dispatch(EventName.UP_FIREFLY_MATCH_STATUS);
    });
    EventManager.dispatch(EventName.UP_FIREFLY_MATCH_STATUS);
    return this.joining;
  }

  /** Returns whether the match has started, or null when the server was not heard. */
  async checkSearchStatus(): Promise<boolean | null> {
    if (!this.data.isMatchSearching()) return false;
    const request = pbMsg.NcSearchFireflyForestMatch.create(this.address);
    const { reply, code } = await this.match.ask(
      request,
      pbMsg.NsSearchFireflyForestMatch,
      () => this.isOpen && this.data.isMatchSearching(),
    );
    const { data } = this;
    if (code === CODE_ACTIVITY_NOT_JOIN) {
      tip('firefly_not_joined');
      data.updateMatchStatus(WAITING);
    }
    if (!reply) return code > 0 ? false : null;
    if (reply.rewardCnt !== 0 && reply.rewardCnt !== data.rewardCnt) {
      data.rewardCnt = reply.rewardCnt;
      this.clearMatchData();
    }
    if (reply.state === 0) return false;
    this.matchData.targetScore = reply.targetScore;
    data.updateMatchStatus(MATCHING);
    await this.refreshTeams(true);
    fireflyHooks.matchFound.emit();
    return true;
  }

  /** Returns whether the teams are up to date. Silence changes nothing: fireflies go on scoring. */
  async refreshTeams(force = false): Promise<boolean> {
    if (!force && this.sinceRefresh() <= DATA_GAP) return true;
    this.sinceRefresh = TickManager.startWatch();
    const request = pbMsg.NcSearchFireflyForestData.create({ ...this.address, needRankInfo: true });
    const { reply, code } = await this.match.ask(
      request,
      pbMsg.NsSearchFireflyForestData,
      () => this.isOpen && (this.data.inMatching() || this.getIsGameOver()),
    );
    const { data } = this;
    if (code === CODE_ACTIVITY_NOT_JOIN) data.updateMatchStatus(WAITING);
    if (!reply) return false;
    if (reply.rewardCnt !== data.rewardCnt) {
      this.leaveMatch(reply.rewardCnt);
      void byItself(() => this.matchBegin());
      return false;
    }
    this.matchData.update(reply);
    this.syncOwnScore();
    EventManager.dispatch(EventName.FIREFLY_UPDATA);
    return true;
  }

  /** Returns whether the match has ended just now. With both teams at the target the player's wins. */
  checkGameOver(popsUp = true): boolean {
    const { data, matchData } = this;
    const { targetScore, enemyScore } = matchData;
    if (!data.inMatching() || targetScore === 0) return false;
    const isWin = this.getSelfTeamScore() >= targetScore;
    if (!isWin && enemyScore < targetScore) return false;
    data.updateMatchStatus(isWin ? WIN : FAILED);
    // The server stops the other team when it sees the last firefly. The rest of this tap goes along.
    void Promise.resolve().then(() => PlayerManager.forceSync());
    if (popsUp) fireflyHooks.matchOver.emit();
    return true;
  }

  /**
   * After a failure the match is running again, until the next check finds it over, or `showLate` gets
   * what was paid all the same.
   */
  async receiveReward(showLate?: (prizes: Prizes) => void): Promise<RewardResult> {
    const isWin = this.getIsWin();
    const rank = this.data.ranking + 1;
    const request = pbMsg.NcReceiveFireflyForestReward.create({ ...this.address, rank, isWin });
    const { reply, code } = await this.match.claim(request, {
      onPaid: (paid) => {
        if (paid) this.reportFinish(paid, isWin);
        this.leaveMatch(this.data.rewardCnt + 1);
      },
      onRefused: (why) => {
        if (!this.isOpen || !this.getIsGameOver()) return;
        this.data.updateMatchStatus(why === CODE_ACTIVITY_NOT_JOIN ? WAITING : MATCHING);
      },
      showLate,
    });
    this.announceMailedPrize();
    if (!reply) return { isSucc: false, error: code };
    return { isSucc: true, rankReward: reply.rankReward, groupReward: reply.groupReward };
  }

  private get data(): FireflyData {
    return FireflyData.current;
  }

  private get address(): { activityId: number } {
    return { activityId: Number(this.data.activityId) };
  }

  private async joinFireFly(openType: number): Promise<boolean> {
    const isSameMatch = this.match.sameMatchCheck();
    this.clearMatchData();
    const request = pbMsg.NcJoinFireflyForest.create(this.address);
    const { isSuccess, reply } = await this.match.ask(request, pbMsg.NsJoinFireflyForest);
    if (!isSameMatch()) return false;
    this.data.updateMatchStatus(SEARCHING);
    // The join may have arrived although its reply has not.
    if (!isSuccess) return this.searchOnce();
    playerPorts.report('match_open', { match_stage: reply?.level ?? 0, open_type: openType });
    return true;
  }

  /** Nobody is left searching for a match that the server may never have heard of. */
  private async searchOnce(): Promise<boolean> {
    const hasStarted = await this.checkSearchStatus();
    if (hasStarted === null && this.isOpen && this.data.isMatchSearching()) {
      tip('UI_internet_error');
      this.data.updateMatchStatus(WAITING);
    }
    return hasStarted === true;
  }

  private async pollTeams(): Promise<void> {
    await this.refreshTeams();
    if (!this.matchViewShowing) this.checkGameOver();
  }

  /** The record has the newest score, unless another phone has played since. */
  private syncOwnScore(): void {
    const { data, matchData } = this;
    data.matchValue = matchData.raiseOwnScore(data.matchValue);
    data.ranking = matchData.ownPlace;
  }

  private leaveMatch(rewardCnt: number): void {
    this.data.rewardCnt = rewardCnt;
    this.clearMatchData();
    this.data.updateMatchStatus(WAITING);
  }

  /** The server counts any saved score for the match with the record's number. */
  private clearMatchData(): void {
    this.matchData = new MatchData();
    this.data.matchValue = this.data.ranking = 0;
    PlayerManager.sync();
  }

  private reportFinish(paid: pbMsg.NsReceiveFireflyForestReward, isWin: boolean): void {
    const { ranking, matchValue } = this.data;
    const stage = { match_stage: this.matchData.level };
    playerPorts.report('match_finish', { ...stage, own_rank: ranking + 1, own_num: matchValue });
    if (!paid.rankReward && !paid.groupReward) return;
    const giftType = paid.rankReward && paid.groupReward ? 2 : isWin ? 1 : 3;
    playerPorts.report('match_gift_get', { ...stage, own_score: matchValue, gift_type: giftType });
  }
}
