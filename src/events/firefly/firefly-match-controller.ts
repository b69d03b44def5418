import { FireflyForestLevelModel } from '../../config/models';
import { countAsPlay, withoutCountingAsPlay } from '../../core/acts';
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

/**
 * Seconds for which the teams' latest scores count as up to date, so that they aren't requested
 * again.
 */
const DATA_GAP = 3;

/**
 * Returns how many fireflies players must catch in a match to get a prize even if their team loses.
 */
export const catchesForConsolation = (): number =>
  FireflyForestLevelModel.modelsArray[0]?.loseRewardCondition ?? 0;

export const isTopStage = (level: number): boolean =>
  level >= FireflyForestLevelModel.modelsArray.length;

/** Tips that say why no new match can begin, by the state of the current one. */
const refusalTips: Readonly<Partial<Record<number, string>>> = {
  [MATCHING]: 'firefly_racing',
  [WIN]: 'firefly_reward_waits',
  [FAILED]: 'firefly_reward_waits',
};

export type RewardResult =
  | ({ readonly isSucc: true } & Prizes)
  /** The server's result code; 0 if the server wasn't reached. */
  | { readonly isSucc: false; readonly error: number };

/**
 * The matches of the firefly event: five players against five. The team whose fireflies first add
 * up to the target wins.
 */
@registered('FireflyMatchController')
export class FireflyMatchController extends BaseController {
  matchData = new MatchData();
  /**
   * Whether the match screen is open. Then the polling loop doesn't check for the end of the match,
   * because the screen does so itself.
   */
  matchViewShowing = false;
  private readonly match = new Match<pbMsg.NsReceiveFireflyForestReward>(
    () => this.matchKey,
    GetType.FireflySend,
  );
  private isOpen = false;
  private joining: Promise<boolean> | null = null;
  /** Returns the seconds since the teams' scores were last requested. */
  private sinceRefresh = () => Number.POSITIVE_INFINITY;

  static get instance(): FireflyMatchController {
    return Entry.require(FireflyMatchController);
  }

  /** Identifies the player's match among all matches of all runs of the event. */
  get matchKey(): string {
    return `${this.data.activityId}/${this.data.rewardCnt}`;
  }

  /**
   * Whether matchmaking is running. It counts as running as soon as the game asks for a match, even
   * before the server has replied.
   */
  get isSearching(): boolean {
    return this.data.isMatchSearching() || (this.joining !== null && this.data.isMatchWaiting());
  }

  getIsWin(): boolean {
    return this.data.matchStatus === WIN;
  }

  getIsGameOver(): boolean {
    return this.getIsWin() || this.data.matchStatus === FAILED;
  }

  /**
   * Whether a finished match has a prize for the player: after a win, or after a loss with enough
   * fireflies.
   */
  get hasPrize(): boolean {
    return (
      this.getIsWin() || (this.getIsGameOver() && this.data.matchValue >= catchesForConsolation())
    );
  }

  /**
   * Whether the prize arrives by mail: the run closed before it was claimed, and no claim is under
   * way.
   */
  get isPrizeMailed(): boolean {
    return !this.isOpen && this.hasPrize && !this.match.isClaiming;
  }

  /**
   * Returns the score of the player's team, after bringing the player's own part of it up to date.
   */
  getSelfTeamScore(): number {
    this.reconcileOwnScore();
    return this.matchData.selfTeamScore;
  }

  /** Lets the player join matches, and updates the running one, until the scope ends. */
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
      fetch: async () => {
        await this.refreshOrRejoinMatch();
        if (!this.matchViewShowing) this.checkGameOver();
      },
    });
    // The polling loop updates only a running match, but the card also shows the scores of a
    // finished one.
    if (this.getIsGameOver()) void this.refreshOrRejoinMatch(true);
  }

  /**
   * Joins a match, or says why that isn't possible now. A second tap gets the promise of the first
   * one.
   */
  async matchBegin(reportedOpenType = 1): Promise<boolean> {
    const refusal = this.isOpen ? refusalTips[this.data.matchStatus] : 'activity_offline';
    if (refusal) tip(refusal);
    if (!this.isOpen || !this.data.isMatchWaiting()) return false;
    countAsPlay();
    this.joining ??= this.joinFireFly(reportedOpenType).finally(() => {
      this.joining = null;
      EventManager.dispatch(EventName.UP_FIREFLY_MATCH_STATUS);
    });
    EventManager.dispatch(EventName.UP_FIREFLY_MATCH_STATUS);
    return this.joining;
  }

  /**
   * Asks the server whether it has found a match. If so, begins it and returns true. Returns null
   * if the server didn't answer.
   */
  async checkSearchStatus(): Promise<boolean | null> {
    if (!this.data.isMatchSearching()) return false;
    const request = pbMsg.NcSearchFireflyForestMatch.create(this.requestBase);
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
    await this.refreshOrRejoinMatch(true);
    fireflyHooks.matchFound.emit();
    return true;
  }

  /**
   * Requests the teams' scores. If the server answers with another match, the player joins that
   * match. Returns false if the request fails. If the server just doesn't answer, nothing changes,
   * and fireflies continue to score.
   */
  async refreshOrRejoinMatch(force = false): Promise<boolean> {
    if (!force && this.sinceRefresh() <= DATA_GAP) return true;
    this.sinceRefresh = TickManager.startStopwatch();
    const request = pbMsg.NcSearchFireflyForestData.create({
      ...this.requestBase,
      needRankInfo: true,
    });
    const { reply, code } = await this.match.ask(
      request,
      pbMsg.NsSearchFireflyForestData,
      () => this.isOpen && (this.data.inMatching() || this.getIsGameOver()),
    );
    const { data } = this;
    if (code === CODE_ACTIVITY_NOT_JOIN) data.updateMatchStatus(WAITING);
    if (!reply) return false;
    if (reply.rewardCnt !== data.rewardCnt) {
      this.resetForMatch(reply.rewardCnt);
      void withoutCountingAsPlay(() => this.matchBegin());
      return true;
    }
    this.matchData.update(reply);
    this.reconcileOwnScore();
    EventManager.dispatch(EventName.FIREFLY_UPDATA);
    return true;
  }

  /**
   * Ends the match if a team has reached the target, and returns whether it did so. If both teams
   * have, the player's team wins.
   */
  checkGameOver(popsUp = true): boolean {
    const { data, matchData } = this;
    const { targetScore, enemyTeamScore } = matchData;
    if (!data.inMatching() || targetScore === 0) return false;
    const isWin = this.getSelfTeamScore() >= targetScore;
    if (!isWin && enemyTeamScore < targetScore) return false;
    data.updateMatchStatus(isWin ? WIN : FAILED);
    // Saves at once, because on the server the other team keeps scoring until a save reports the
    // last firefly that the player's team needed. The save waits for the end of this tap, so that
    // it contains everything that the tap changes.
    void Promise.resolve().then(() => PlayerManager.forceSync());
    if (popsUp) fireflyHooks.matchOver.emit();
    return true;
  }

  /**
   * Claims the reward of a finished match. The player can then join the next one. If the claim
   * fails, the match usually counts as running again until the next check finds that it is over.
   * `showLate` shows a reward that arrives after its claim seemed to have failed.
   */
  async receiveReward(showLate?: (prizes: Prizes) => void): Promise<RewardResult> {
    const isWin = this.getIsWin();
    const rank = this.data.ranking + 1;
    const request = pbMsg.NcReceiveFireflyForestReward.create({ ...this.requestBase, rank, isWin });
    const { reply, code } = await this.match.claim(request, {
      onPaid: (paid) => {
        if (paid) this.reportFinish(paid, isWin);
        this.resetForMatch(this.data.rewardCnt + 1);
      },
      onRefused: (why) => {
        if (!this.isOpen || !this.getIsGameOver()) return;
        this.data.updateMatchStatus(why === CODE_ACTIVITY_NOT_JOIN ? WAITING : MATCHING);
      },
      showLate,
    });
    if (this.isPrizeMailed) fireflyHooks.leftUnclaimed.emit();
    if (!reply) return { isSucc: false, error: code };
    return { isSucc: true, rankReward: reply.rankReward, groupReward: reply.groupReward };
  }

  private get data(): FireflyData {
    return FireflyData.current;
  }

  private get requestBase(): { activityId: number } {
    return { activityId: Number(this.data.activityId) };
  }

  /**
   * Asks the server to find a match, and returns whether the player has joined. If the reply is
   * lost, asks once whether a match was found.
   */
  private async joinFireFly(reportedOpenType: number): Promise<boolean> {
    const isSameMatch = this.match.createSameMatchCheck();
    this.clearMatchData();
    const request = pbMsg.NcJoinFireflyForest.create(this.requestBase);
    const { isSuccess, reply } = await this.match.ask(request, pbMsg.NsJoinFireflyForest);
    if (!isSameMatch()) return false;
    this.data.updateMatchStatus(SEARCHING);
    // The server may have received the request although its reply was lost.
    if (!isSuccess) return this.checkSearchOrGiveUp();
    playerPorts.report('match_open', {
      match_stage: reply?.level ?? 0,
      open_type: reportedOpenType,
    });
    return true;
  }

  /**
   * Asks once whether the server has a match for the player. If it doesn't answer, the search ends,
   * because the server may never have received the request to join.
   */
  private async checkSearchOrGiveUp(): Promise<boolean> {
    const hasStarted = await this.checkSearchStatus();
    if (hasStarted === null && this.isOpen && this.data.isMatchSearching()) {
      tip('UI_internet_error');
      this.data.updateMatchStatus(WAITING);
    }
    return hasStarted === true;
  }

  /**
   * Sets the player's score in the match and in the record to the higher of the two. The record
   * usually has the latest score, unless another device has played since.
   */
  private reconcileOwnScore(): void {
    const { data, matchData } = this;
    data.matchValue = matchData.raiseOwnScore(data.matchValue);
    data.ranking = matchData.ownIndexInTeam;
  }

  private resetForMatch(matchNumber: number): void {
    this.data.rewardCnt = matchNumber;
    this.clearMatchData();
    this.data.updateMatchStatus(WAITING);
  }

  /**
   * Deletes the scores of a match, also from the record. The server counts the score in the record
   * for the match whose number is there, so an old score would count for the new match.
   */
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
