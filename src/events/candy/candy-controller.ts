import { ActivityType } from '../../activities/activity-type';
import { RunFlag } from '../../activities/run-flag';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { boardHooks, boardScreen } from '../../board/model/ports';
import {
  ActivityRankRewardModel,
  CandyAdventureCostModel,
  MergeItemModel,
} from '../../config/models';
import { tunables } from '../../config/tunables';
import { byItself, countAct } from '../../core/acts';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { until } from '../../core/until';
import { type Point, registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { prizeFor } from '../../passcard/rank/prizes';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { mergeRewards, rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { countsAsMerge } from '../common/double-product';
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

/** A run's first race begins when the way to its first room can be paid. */
const FIRST_JOIN_CANDY = 3;

/** "taken": by a rival. */
export type Occupation = 'held' | 'taken' | 'failed';

/** Candy from the main board pays the way along a road of seven rooms, in a race of four. */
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
  /** As the server had it last: behind the player's own while a save is on its way. */
  private roomByServer = 0;
  /** The price of a room that was asked for without a reply: the server may still take it. */
  private reservedCandy = 0;

  static get instance(): CandyController {
    return Entry.require(CandyController);
  }

  get activityId(): string {
    return this.candyData.record.activityId;
  }
  get state(): CandyMatchState {
    return this.candyData.MatchState;
  }
  get isInRace(): boolean {
    return this.state === MATCHING || this.state === END;
  }
  /** Differs from one race of one run to any other. */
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

  /** What a full store can't hold still counts for the pass. */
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
    countAct();
    this.joining = true;
    const isSameRace = this.race.sameMatchCheck();
    const { isSuccess } = await this.race.ask(pbMsg.NcJoinCandyAdventure.create(this.requestIds));
    if (isSuccess && this.state === WAITING) this.setState(SEARCHING);
    // The join may have arrived although its reply has not.
    if (!isSuccess && isSameRace()) await this.checkSearchStatus();
    this.joining = false;
    return this.state;
  }

  /** The position is given up only when the server counts another race than the record does. */
  async checkSearchStatus(): Promise<CandyMatchState> {
    const request = pbMsg.NcSearchCandyAdventure.create(this.requestIds);
    const { reply, code } = await this.race.ask(request, pbMsg.NsSearchCandyAdventure);
    if (code === EnCode.CODE_ACTIVITY_NOT_JOIN) {
      tip('candy_not_joined');
      this.setState(WAITING);
    }
    if (!reply) return this.state;
    const { joinCount, state } = reply;
    if (joinCount && joinCount !== this.candyData.record.rewardCnt) this.switchToRace(joinCount);
    if (state === Found.ACTIVITY_MATCH_TYPE_NONE) {
      this.setState(WAITING);
      void byItself(() => this.joinMatch());
    } else if (!this.isInRace) {
      this.setState(state === Found.ACTIVITY_MATCH_TYPE_SUCCESS ? MATCHING : SEARCHING);
      void this.refreshStandings();
    }
    return this.state;
  }

  /** Returns whether rooms and racers are up to date. Silence changes nothing. */
  async refreshStandings({ mayStepBack = false } = {}): Promise<boolean> {
    if (!this.isInRace) return false;
    const { requestIds, matchRoomData } = this;
    const isSameRace = this.race.sameMatchCheck();
    const held = matchRoomData.heldRooms.length;
    const rankRequest = pbMsg.NcGetActivityRank.create(requestIds);
    const ranking = this.race.ask(rankRequest, pbMsg.NsGetActivityRank);
    const roomRequest = pbMsg.NcSearchCandyAdventureData.create(requestIds);
    const rooms = await this.race.ask(roomRequest, pbMsg.NsSearchCandyAdventureData);
    const isHeard = rooms.isSuccess || rooms.code > 0;
    if (!isHeard || !isSameRace()) return false;
    // At once, and not if the player has come to hold one of them since they were asked for.
    const isCurrent = held === matchRoomData.heldRooms.length;
    if (rooms.reply?.roomList.length && isCurrent) matchRoomData.setRooms(rooms.reply.roomList);
    const { reply, code } = await ranking;
    const ranks = reply?.rankList ?? [];
    const isNoRace = code === EnCode.CODE_ACTIVITY_NOT_JOIN || code === EnCode.CODE_ACTIVITY_MATCH;
    const isForming = ranks.length > 0 && ranks.length < RACERS;
    if (this.state === MATCHING && (isNoRace || isForming)) {
      this.setState(SEARCHING);
      return false;
    }
    if (ranks.length > 0) this.updateRanks(ranks, mayStepBack);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return rooms.isSuccess && ranks.length > 0;
  }

  private updateRanks(ranks: readonly pbMsg.Rank[], mayStepBack: boolean): void {
    const { matchRoomData, candyData: data } = this;
    matchRoomData.setRanks(ranks);
    this.roomByServer = matchRoomData.ownRacer?.value ?? data.currentRoomId;
    this.moveToRoom(
      mayStepBack ? this.roomByServer : Math.max(data.currentRoomId, this.roomByServer),
    );
    if (matchRoomData.lastMatchData.rankList.length === 0) matchRoomData.rememberShown();
  }

  // ---- on the road ----

  get currentRoom(): CandyRoom | undefined {
    return this.matchRoomData.room(this.candyData.currentRoomId);
  }
  get nextRoom(): CandyRoom | undefined {
    return this.matchRoomData.room(this.candyData.currentRoomId + 1);
  }
  get canForward(): boolean {
    const cost = this.nextRoom?.arriveCost ?? Number.POSITIVE_INFINITY;
    const spare = this.candyData.candyNum - this.reservedCandy;
    return this.canPlay() && this.state === MATCHING && spare >= cost;
  }
  /** The request for a room has had no reply yet, and is being retried. */
  get isOccupying(): boolean {
    return this.reservedCandy > 0;
  }
  /** In the room that the player stands in. */
  get hasFreeReward(): boolean {
    return this.freeReward !== '';
  }
  /** A gift, a step that can be paid, or the prize waits on the map. */
  get hasActionOnMap(): boolean {
    return this.state === END || this.hasFreeReward || this.canForward;
  }

  /** To the next room only. It needs no network: the server reads the position from the save. */
  forward(roomId: number): boolean {
    const room = this.nextRoom;
    if (room?.roomId !== roomId || !this.canForward) return false;
    countAct();
    this.candyData.minusCandy(room.arriveCost);
    this.candyData.record.scoredAt = TickManager.timestamp;
    this.moveToRoom(roomId);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return true;
  }

  /** Returns what it gave, which is nothing the second time. */
  takeFreeReward(): pbMsg.RewardItem[] {
    if (!this.hasFreeReward) return [];
    const rewards = rewardsOfProps(this.freeReward);
    this.candyData.receiveRoom(this.candyData.currentRoomId);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Candy);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return rewards;
  }

  /** The tables know it also when the server has not told of the rooms; empty once it is taken. */
  private get freeReward(): string {
    const { currentRoomId } = this.candyData;
    const room = CandyAdventureCostModel.modelsArray.find((row) => row.roomId === currentRoomId);
    return room && !this.candyData.isFreeRewardTaken(currentRoomId) ? room.freeReward : '';
  }

  /** The server takes the candy, and pays the room's big reward with the claim. */
  async occupyRoom(roomId: number): Promise<Occupation> {
    const { matchRoomData } = this;
    const isSameRace = this.race.sameMatchCheck();
    countAct();
    let isTaken = false;
    const reply = await FunctionsUtils.requestServerReward(
      pbMsg.NcOccupyCandyAdventureRoom.create({ ...this.requestIds, roomId }),
      pbMsg.EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM,
      GetType.Candy,
      (code) => {
        isTaken = code === EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY;
      },
    );
    if (!isSameRace()) return 'failed';
    if (!reply && !isTaken) {
      void this.reserveWhileRetried(matchRoomData.room(roomId)?.occupyCost ?? 0);
      return 'failed';
    }
    // The holder may be the player, by a request whose reply was lost.
    if (isTaken) await this.refreshStandings();
    else matchRoomData.markRoomAsOwn(roomId);
    const room = matchRoomData.room(roomId);
    if (!room || !isOwnUserId(room.occupyUser)) return 'taken';
    playerPorts.report('candytown_exchange', { candy_reward_id: room.bigReward });
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    return 'held';
  }

  /** Else the same candy could pay for the room and for the next step. */
  private async reserveWhileRetried(price: number): Promise<void> {
    this.reservedCandy = Math.max(this.reservedCandy, price);
    EventManager.dispatch(EventName.CANDY_DATA_CAHNGE);
    await until(() => !PlayerManager.requesting);
    this.reservedCandy = 0;
    await this.refreshStandings();
  }

  // ---- the finish ----

  getSelfRankId(): number {
    return this.matchRoomData.ownRacer?.rankId ?? (this.candyData.record.rankId || RACERS);
  }

  getRankRewards(rank: number): pbMsg.RewardItem[] {
    const rows = ActivityRankRewardModel.modelsArray;
    const props = prizeFor(rows, this.activityType, pbMsg.EnRankType.RANK_TYPE_TOTAL, rank);
    return rewardsOfProps(props ?? '');
  }

  getMyExchangeRewards(): pbMsg.RewardItem[] {
    return this.matchRoomData.heldRooms.flatMap(({ bigReward }) => rewardsOfProps(bigReward));
  }

  /** What the claim will pay: for the rooms held, and at the finish for the place. */
  get finalRewards(): pbMsg.RewardItem[] {
    const forPlace = this.state === END ? this.getRankRewards(this.getSelfRankId()) : [];
    return mergeRewards([...forPlace, ...this.getMyExchangeRewards()]);
  }

  /**
   * The place is settled when the server sees the last step. Returns whether it is known; null when the
   * server is silent.
   */
  confirmPlace(): Promise<boolean | null> {
    return awaitStandings(this.fetchConfirmedPlace());
  }

  private async fetchConfirmedPlace(): Promise<boolean> {
    await PlayerManager.flush();
    const isCurrent = await this.refreshStandings();
    return isCurrent && this.roomByServer >= this.candyData.currentRoomId;
  }

  /** Returns what has just been paid: nothing when an earlier try got through, null when it failed. */
  async takeReward(): Promise<pbMsg.RewardItem[] | null> {
    if (!this.isInRace || this.race.isClaiming) return [];
    const { candyData: data } = this;
    const hasFinished = this.state === END;
    const rank = this.getSelfRankId();
    const request = pbMsg.NcReceiveCandyAdventureReward.create({ ...this.requestIds, rank });
    const { isPaid, reply } = await this.race.claim(request, {
      onPaid: () => {
        // A race that the close cut short has no place.
        if (hasFinished) {
          const report = { candytown_ranking: String(rank), candy_left_number: data.candyNum };
          playerPorts.report('candytown_finish', report);
          data.record.rankidList.push(rank);
        }
        this.switchToRace(data.record.rewardCnt + 1);
      },
      onRefused: (code) => this.onClaimRefused(code),
    });
    return isPaid ? paidRewards(reply) : null;
  }

  /** After the close: claims a finished race, or the rooms of one that was cut short. */
  async tryWindUpOnOver(): Promise<pbMsg.RewardItem[]> {
    if (!this.activity?.isOnlineButClose() || !this.isInRace) return [];
    const isHeard = (await this.confirmPlace()) !== null;
    const prizes = isHeard && this.finalRewards.length > 0 ? await this.takeReward() : null;
    return prizes ?? [];
  }

  private onClaimRefused(code: number): void {
    if (code === EnCode.CODE_INVALID_PARAM) {
      this.setState(MATCHING);
      void this.refreshStandings({ mayStepBack: true });
    } else if (code === EnCode.CODE_INVALID_REWARD) {
      this.setState(MATCHING);
    } else if (code === EnCode.CODE_ACTIVITY_MATCH || code === EnCode.CODE_ACTIVITY_NOT_JOIN) {
      this.setState(SEARCHING);
    }
  }

  // ---- races and runs ----

  protected beginRun(activityId: string): void {
    this.candyData.clearActivityData(activityId);
    this.matchRoomData.forgetRace();
  }

  /** What was never claimed comes by mail. A room's gift is not the server's to give. */
  protected endRun(): void {
    if (this.hasFreeReward) this.payOut(rewardsOfProps(this.freeReward), GetType.Candy);
    this.beginRun('');
  }

  protected override installWhileOpen(scope: Scope): void {
    const earnAt = (grid: GameBoardGrid) => this.addCandy(boardScreen.worldPointOf(grid));
    scope.add(boardHooks.merged, ({ newItem, targetGrid }) => {
      if (MergeItemModel.getModelById(newItem.itemId)?.butterflynum) earnAt(targetGrid);
    });
    scope.add(boardHooks.produced, (_, result) => {
      if (countsAsMerge(result)) earnAt(result.bornGrid);
    });
    if (this.isInRace) {
      this.matchRoomData.restoreLastShown();
      this.matchRoomData.moveOwnRacer(this.candyData.currentRoomId);
    }
    pollMatch(scope, briskPolls, {
      isSearching: () => this.state === SEARCHING,
      isRacing: () => this.state === MATCHING,
      search: () => this.checkSearchStatus(),
      fetch: () => this.refreshStandings(),
    });
  }

  private get requestIds(): { activityId: number } {
    return { activityId: Number(this.activityId) };
  }

  private setState(state: CandyMatchState): void {
    this.candyData.MatchState = state;
  }

  private moveToRoom(roomId: number): void {
    const { candyData: data, matchRoomData: race } = this;
    data.currentRoomId = roomId;
    race.moveOwnRacer(roomId);
    data.record.rankId = race.ownRacer?.rankId ?? data.record.rankId;
    if (roomId >= LAST_ROOM) this.setState(END);
    PlayerManager.sync();
  }

  /** In one step: the server would count an old position under the new number. */
  private switchToRace(number: number): void {
    this.candyData.record.rewardCnt = number;
    this.candyData.clearRace();
    this.matchRoomData.forgetRace();
    this.setState(WAITING);
    PlayerManager.sync();
  }
}
