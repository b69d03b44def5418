import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { RunFlag } from '../../activities/run-flag';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { boardHooks, cellPositions } from '../../board/model/ports';
import {
  ActivityRankRewardModel,
  CandyAdventureCostModel,
  MergeItemModel,
} from '../../config/models';
import { tunables } from '../../config/tunables';
import { countAsPlay, withoutCountingAsPlay } from '../../core/acts';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { waitUntil } from '../../core/until';
import { type Point, registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { prizePropsIdFor } from '../../passcard/rank/prizes';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { mergeRewardsForDisplay, rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { isDoubleBetProduct } from '../common/double-product';
import { EventController } from '../common/event-controller';
import { awaitStandings } from '../common/match/await-standings';
import { Match } from '../common/match/match';
import { isOwnUserId } from '../common/match/own-racer';
import { paidRewards } from '../common/match/paid-rewards';
import { briskPolls, pollMatch } from '../common/match/polling';
import { CandyMatchState, LAST_ROOM, RACERS } from './candy-define';
import { CandyMatchData } from './candy-match-data';
import { type CandyRoom, MatchRoomData } from './match-room-data';
import { candyHooks } from './ports';

const { EnCode, EnActivityMatchType: Found } = pbMsg;
const { WAITING, SEARCHING, MATCHING, END } = CandyMatchState;

/**
 * Candy that the player must have before the first race of the event begins. It is enough to reach
 * the first room.
 */
const FIRST_JOIN_CANDY = 3;

/** The result of a request for a room's big reward. "taken" means that a rival was faster. */
export type Occupation = 'held' | 'taken' | 'failed';

/**
 * A race of four players along a road with seven rooms. Each step costs candy, which players get
 * for merges on the main board.
 */
@registered('CandyController')
export class CandyController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_CANDY;
  protected override readonly sounds = ['remote/-audio/candy'];
  readonly candyData = new CandyMatchData();
  readonly matchRoomData = new MatchRoomData(() => this.raceKey);
  readonly hasJoinedActivity = new RunFlag('candy_join_activity', () => this);
  readonly hasPopActivOver = new RunFlag('candy_activity_over', () => this);
  protected override readonly outlastsPlay = true;
  protected override readonly packType = ActivityType.Candy;
  protected override readonly theme = { themeId: '1560021', preference: 'candy_theme_changed' };
  private readonly race = new Match<pbMsg.NsReceiveCandyAdventureReward>(
    () => this.raceKey,
    GetType.Candy,
  );
  private joining = false;
  /**
   * The player's room according to the server's latest reply. It can be behind the room in the
   * record while the server hasn't received the latest save yet.
   */
  private roomByServer = 0;
  /**
   * The price of a room for which the server hasn't replied yet. This candy can't be spent, because
   * the server may still take it.
   */
  private reservedCandy = 0;

  static get instance(): CandyController {
    return Entry.require(CandyController);
  }

  get activityId(): SavedRunId {
    return this.candyData.record.activityId;
  }
  get state(): CandyMatchState {
    return this.candyData.MatchState;
  }
  get isRacingOrFinished(): boolean {
    return this.state === MATCHING || this.state === END;
  }
  /** Identifies the player's race among all races of all runs of the event. */
  get raceKey(): string {
    return `${this.activityId}/${this.candyData.record.rewardCnt}`;
  }
  override get playLevel(): number {
    return tunables.candyLevel;
  }

  canPlay(): boolean {
    return this.isActivityOpen;
  }

  // ---- candy ----

  /**
   * Adds one candy. It counts for the event's pass even if the player can't store any more candy.
   * Then joins a race if the player isn't in one. For the first race, the player needs
   * `FIRST_JOIN_CANDY`.
   */
  addCandy(point?: Point): void {
    if (!this.canPlay()) return;
    const data = this.candyData;
    data.addCandy(1, point);
    if (passOf('candy').addExpAndUplevel(1, { isNotShowAnimation: true })) {
      candyHooks.passLevelGained.emit();
    }
    candyHooks.candyEarned.emit();
    if (data.getCandyIsFull()) {
      const isNews = !data.lastTimeIsFull;
      data.lastTimeIsFull = true;
      if (!candyHooks.guidesToFullStore.some() && isNews) candyHooks.storeFilled.emit();
    }
    if (data.record.rewardCnt > 0 || data.candyNum >= FIRST_JOIN_CANDY) void this.joinMatch();
  }

  // ---- finding a race ----

  async joinMatch(): Promise<CandyMatchState> {
    if (this.joining || this.state !== WAITING || !this.canPlay()) return this.state;
    countAsPlay();
    this.joining = true;
    const isSameRace = this.race.createSameMatchCheck();
    const { isSuccess } = await this.race.ask(pbMsg.NcJoinCandyAdventure.create(this.requestIds));
    if (isSuccess && this.state === WAITING) this.saveAndAnnounceState(SEARCHING);
    // The server may have received the request to join, although its reply was lost.
    if (!isSuccess && isSameRace()) await this.checkSearchStatus();
    this.joining = false;
    return this.state;
  }

  /**
   * Asks the server for the state of the player's race, and adopts it. If the server names another
   * race than the record does, the player starts that race from the beginning of the road. If the
   * server has no race for the player, the game asks to join one.
   */
  async checkSearchStatus(): Promise<CandyMatchState> {
    const request = pbMsg.NcSearchCandyAdventure.create(this.requestIds);
    const { reply, code } = await this.race.ask(request, pbMsg.NsSearchCandyAdventure);
    if (code === EnCode.CODE_ACTIVITY_NOT_JOIN) {
      tip('candy_not_joined');
      this.saveAndAnnounceState(WAITING);
    }
    if (!reply) return this.state;
    const { joinCount, state } = reply;
    if (joinCount && joinCount !== this.candyData.record.rewardCnt) this.startOverInRace(joinCount);
    if (state === Found.ACTIVITY_MATCH_TYPE_NONE) {
      this.saveAndAnnounceState(WAITING);
      void withoutCountingAsPlay(() => this.joinMatch());
    } else if (!this.isRacingOrFinished) {
      this.saveAndAnnounceState(state === Found.ACTIVITY_MATCH_TYPE_SUCCESS ? MATCHING : SEARCHING);
      void this.refreshRace();
    }
    return this.state;
  }

  /**
   * Fetches the rooms and the racers. Returns whether both are up to date. If the server doesn't
   * answer, nothing changes. With `mayStepBack`, the server's position replaces the player's own,
   * even if it is further back.
   */
  async refreshRace({ mayStepBack = false } = {}): Promise<boolean> {
    if (!this.isRacingOrFinished) return false;
    const { requestIds, matchRoomData } = this;
    const isSameRace = this.race.createSameMatchCheck();
    const held = matchRoomData.heldRooms.length;
    const rankRequest = pbMsg.NcGetActivityRank.create(requestIds);
    const ranking = this.race.ask(rankRequest, pbMsg.NsGetActivityRank);
    const roomRequest = pbMsg.NcSearchCandyAdventureData.create(requestIds);
    const rooms = await this.race.ask(roomRequest, pbMsg.NsSearchCandyAdventureData);
    const isHeard = rooms.isSuccess || rooms.code > 0;
    if (!isHeard || !isSameRace()) return false;
    // The new rooms are used without waiting for the ranking. If the player has got another room's
    // big reward since the request, the reply is out of date, and its rooms are ignored.
    const isCurrent = held === matchRoomData.heldRooms.length;
    if (rooms.reply?.roomList.length && isCurrent) matchRoomData.setRooms(rooms.reply.roomList);
    const { reply, code } = await ranking;
    const ranks = reply?.rankList ?? [];
    const isNoRace = code === EnCode.CODE_ACTIVITY_NOT_JOIN || code === EnCode.CODE_ACTIVITY_MATCH;
    const isForming = ranks.length > 0 && ranks.length < RACERS;
    if (this.state === MATCHING && (isNoRace || isForming)) {
      this.saveAndAnnounceState(SEARCHING);
      return false;
    }
    if (ranks.length > 0) this.updateRanksAndOwnRoom(ranks, mayStepBack);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return rooms.isSuccess && ranks.length > 0;
  }

  private updateRanksAndOwnRoom(ranks: readonly pbMsg.Rank[], mayStepBack: boolean): void {
    const { matchRoomData, candyData: data } = this;
    matchRoomData.setRanks(ranks);
    this.roomByServer = matchRoomData.ownRacer?.value ?? data.currentRoomId;
    this.moveToRoomOrFinish(
      mayStepBack ? this.roomByServer : Math.max(data.currentRoomId, this.roomByServer),
    );
    if (matchRoomData.lastMatchData.rankList.length === 0) matchRoomData.saveLastShown();
  }

  // ---- on the road ----

  get currentRoom(): CandyRoom | undefined {
    return this.matchRoomData.room(this.candyData.currentRoomId);
  }
  get nextRoom(): CandyRoom | undefined {
    return this.matchRoomData.room(this.candyData.currentRoomId + 1);
  }
  get canMoveToNextRoom(): boolean {
    const cost = this.nextRoom?.arriveCost ?? Number.POSITIVE_INFINITY;
    const spare = this.candyData.candyNum - this.reservedCandy;
    return this.canPlay() && this.state === MATCHING && spare >= cost;
  }
  /** Whether the request for a room has had no reply yet and is being retried. */
  get isRetryingRoomRequest(): boolean {
    return this.reservedCandy > 0;
  }
  /** Whether the free reward of the player's current room can still be taken. */
  get hasFreeReward(): boolean {
    return this.unclaimedFreeReward !== '';
  }
  /**
   * Whether the player can do something on the map: take a gift, pay for a step, or claim the
   * prize.
   */
  get hasActionOnMap(): boolean {
    return this.state === END || this.hasFreeReward || this.canMoveToNextRoom;
  }

  /**
   * Pays for the next room with candy and moves the player there. Returns false for any other room,
   * or if the candy isn't enough. Needs no network, because the server reads the position from the
   * saved record.
   */
  forward(nextRoomId: number): boolean {
    const room = this.nextRoom;
    if (room?.roomId !== nextRoomId || !this.canMoveToNextRoom) return false;
    countAsPlay();
    this.candyData.minusCandy(room.arriveCost);
    this.candyData.record.scoredAt = TickManager.timestamp;
    this.moveToRoomOrFinish(nextRoomId);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return true;
  }

  /** Pays the free reward of the current room and returns it. Returns nothing the second time. */
  claimFreeReward(): pbMsg.RewardItem[] {
    if (!this.hasFreeReward) return [];
    const rewards = rewardsOfProps(this.unclaimedFreeReward);
    this.candyData.receiveRoom(this.candyData.currentRoomId);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Candy);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return rewards;
  }

  /**
   * The free reward of the player's current room, or an empty string if the player has already
   * taken it. It comes from the tables, so it is known even before the server has sent the rooms.
   */
  private get unclaimedFreeReward(): string {
    const { currentRoomId } = this.candyData;
    const room = CandyAdventureCostModel.modelsArray.find((row) => row.roomId === currentRoomId);
    return room && !this.candyData.isFreeRewardTaken(currentRoomId) ? room.freeReward : '';
  }

  /**
   * Buys the room's big reward with candy, if no rival was faster. The server takes the candy at
   * once, but pays the reward only when the race's prize is claimed.
   */
  async occupyRoom(bigRewardRoomId: number): Promise<Occupation> {
    const { matchRoomData } = this;
    const isSameRace = this.race.createSameMatchCheck();
    countAsPlay();
    let isTaken = false;
    const reply = await FunctionsUtils.requestServerReward(
      pbMsg.NcOccupyCandyAdventureRoom.create({ ...this.requestIds, roomId: bigRewardRoomId }),
      pbMsg.EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM,
      GetType.Candy,
      (code) => {
        isTaken = code === EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY;
      },
    );
    if (!isSameRace()) return 'failed';
    if (!reply && !isTaken) {
      void this.reserveCandyWhileRetrying(matchRoomData.room(bigRewardRoomId)?.occupyCost ?? 0);
      return 'failed';
    }
    // The room may belong to the player, because of an earlier request whose reply was lost.
    if (isTaken) await this.refreshRace();
    else matchRoomData.markRoomAsOwn(bigRewardRoomId);
    const room = matchRoomData.room(bigRewardRoomId);
    if (!room || !isOwnUserId(room.occupyUser)) return 'taken';
    playerPorts.report('candytown_exchange', { candy_reward_id: room.bigReward });
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return 'held';
  }

  /**
   * Reserves the price of the room while the failed request is being repeated. Otherwise the player
   * could spend the same candy on the next step, too.
   */
  private async reserveCandyWhileRetrying(price: number): Promise<void> {
    this.reservedCandy = Math.max(this.reservedCandy, price);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    await waitUntil(() => !PlayerManager.requesting);
    this.reservedCandy = 0;
    await this.refreshRace();
  }

  // ---- the finish ----

  /**
   * Returns the player's place, counted from 1. While the standings are unknown, returns the place
   * that is saved in the record, or the last place if none is saved.
   */
  getSelfRankId(): number {
    return this.matchRoomData.ownRacer?.rankId ?? (this.candyData.record.rankId || RACERS);
  }

  getRankRewards(rank: number): pbMsg.RewardItem[] {
    const rows = ActivityRankRewardModel.modelsArray;
    const props = prizePropsIdFor(rows, this.activityType, pbMsg.EnRankType.RANK_TYPE_TOTAL, rank);
    return rewardsOfProps(props ?? '');
  }

  /**
   * The rewards that the claim will pay: the big rewards of the rooms that the player occupies, and
   * after the finish also the prize for the player's place.
   */
  get earnedRaceRewards(): pbMsg.RewardItem[] {
    const forPlace = this.state === END ? this.getRankRewards(this.getSelfRankId()) : [];
    const { heldRooms } = this.matchRoomData;
    const forRooms = heldRooms.flatMap(({ bigReward }) => rewardsOfProps(bigReward));
    return mergeRewardsForDisplay([...forPlace, ...forRooms]);
  }

  /**
   * Gets the player's final place from the server, which decides it as soon as it sees the player's
   * last step. Returns whether the place is known, or null if the server doesn't reply.
   */
  confirmFinalPlace(): Promise<boolean | null> {
    return awaitStandings(this.syncAndConfirmPlace());
  }

  private async syncAndConfirmPlace(): Promise<boolean> {
    await PlayerManager.flush();
    const isCurrent = await this.refreshRace();
    return isCurrent && this.roomByServer >= this.candyData.currentRoomId;
  }

  /**
   * Claims the race's prize and leaves the race. Returns the rewards that were paid now: none if an
   * earlier request was paid already, or null if the claim failed.
   */
  async takeReward(): Promise<pbMsg.RewardItem[] | null> {
    if (!this.isRacingOrFinished || this.race.isClaiming) return [];
    const { candyData: data } = this;
    const hasFinished = this.state === END;
    const rank = this.getSelfRankId();
    const request = pbMsg.NcReceiveCandyAdventureReward.create({ ...this.requestIds, rank });
    const { isPaid, reply } = await this.race.claim(request, {
      onPaid: () => {
        // A race that was cut short when play closed has no final place.
        if (hasFinished) {
          const report = { candytown_ranking: String(rank), candy_left_number: data.candyNum };
          playerPorts.report('candytown_finish', report);
          data.record.rankidList.push(rank);
        }
        this.startOverInRace(data.record.rewardCnt + 1);
      },
      onRefused: (code) => this.correctStateAfterRefusal(code),
    });
    return isPaid ? paidRewards(reply) : null;
  }

  /**
   * Called after the event has closed for play. Claims the prize of a finished race, or the big
   * rewards that the player has got in a race that was cut short.
   */
  async tryWindUpOnOver(): Promise<pbMsg.RewardItem[]> {
    if (!this.activity?.isOnlineButClose() || !this.isRacingOrFinished) return [];
    const isHeard = (await this.confirmFinalPlace()) !== null;
    const prizes = isHeard && this.earnedRaceRewards.length > 0 ? await this.takeReward() : null;
    return prizes ?? [];
  }

  private correctStateAfterRefusal(code: number): void {
    if (code === EnCode.CODE_INVALID_PARAM) {
      this.saveAndAnnounceState(MATCHING);
      void this.refreshRace({ mayStepBack: true });
    } else if (code === EnCode.CODE_INVALID_REWARD) {
      this.saveAndAnnounceState(MATCHING);
    } else if (code === EnCode.CODE_ACTIVITY_MATCH || code === EnCode.CODE_ACTIVITY_NOT_JOIN) {
      this.saveAndAnnounceState(SEARCHING);
    }
  }

  // ---- races and runs ----

  protected beginRun(activityId: string): void {
    this.candyData.clearActivityData(activityId);
    this.matchRoomData.clearRoomsAndRacers();
  }

  /**
   * The server sends unclaimed prizes by mail. It doesn't pay a room's free reward, so that is paid
   * here.
   */
  protected wrapUpRun(): void {
    if (this.hasFreeReward)
      this.payAndShow(rewardsOfProps(this.unclaimedFreeReward), GetType.Candy);
    this.beginRun('');
  }

  protected override installWhileOpen(scope: Scope): void {
    const earnAt = (grid: GameBoardGrid) => this.addCandy(cellPositions.worldPointOf(grid));
    scope.add(boardHooks.merged, ({ newItem, targetGrid }) => {
      if (MergeItemModel.getModelById(newItem.itemId)?.butterflynum) earnAt(targetGrid);
    });
    scope.add(boardHooks.produced, (_, result) => {
      if (isDoubleBetProduct(result)) earnAt(result.bornGrid);
    });
    if (this.isRacingOrFinished) {
      this.matchRoomData.restoreLastShown();
      this.matchRoomData.moveOwnRacerTo(this.candyData.currentRoomId);
    }
    pollMatch(scope, briskPolls, {
      isSearching: () => this.state === SEARCHING,
      isRacing: () => this.state === MATCHING,
      search: () => this.checkSearchStatus(),
      fetch: () => this.refreshRace(),
    });
  }

  private get requestIds(): { activityId: number } {
    return { activityId: Number(this.activityId) };
  }

  private saveAndAnnounceState(state: CandyMatchState): void {
    this.candyData.MatchState = state;
  }

  private moveToRoomOrFinish(roomId: number): void {
    const { candyData: data, matchRoomData: race } = this;
    data.currentRoomId = roomId;
    race.moveOwnRacerTo(roomId);
    data.record.rankId = race.ownRacer?.rankId ?? data.record.rankId;
    if (roomId >= LAST_ROOM) this.saveAndAnnounceState(END);
    PlayerManager.sync();
  }

  /**
   * Changes the number of the race and resets the player's position in one step. If the record were
   * saved in between, the server would count the old position for the new race.
   */
  private startOverInRace(raceNumber: number): void {
    this.candyData.record.rewardCnt = raceNumber;
    this.candyData.clearRace();
    this.matchRoomData.clearRoomsAndRacers();
    this.saveAndAnnounceState(WAITING);
    PlayerManager.sync();
  }
}
