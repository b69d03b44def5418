/*
 * Supplies the rules of one race to the shared racer code and answers the requests about it.
 * `candy` tells how to read the saved progress, turn candies into rooms and find the earned
 * prizes, while the routes work through the `Racer` that they get. The player's own rooms are
 * stored in `state.held`, but a rival's room is derived again from seed and times whenever it is
 * needed. The room list and the purchase of a room both ask `roomHolder`, so they follow the same
 * rule.
 */
import { raceBalance } from '../../../content/tables/race-rivals';
import { CandyMatchState } from '../../../src/events/candy/candy-define';
import { prizePropsIdFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { pick, seededRandom } from '../ranks/bots';
import { type Match, PLAYER_SEAT } from './match';
import { drawPaces, isPlayerAtGoal, type Race } from './race';
import { type Racer, racerRoute } from './racer';

/*
 * The candy race: four players walk along a row of rooms. A player's score is the number of the
 * room that they have reached. Each room except the last can be occupied by one player.
 */

const { EnActivityMatchType: State, EnCode, EnRankType } = pbMsg;
const { candy: balance } = raceBalance;
const type = pbMsg.EnActivityType.ACTIVITY_TYPE_CANDY;

export const candy: Race = {
  type,
  hasRooms: true,
  readProgress({ activityData }) {
    const data = activityData?.candyMatchData;
    if (!data) return null;
    return {
      runId: Number(data.activityId),
      round: data.rewardCnt,
      score: data.currentBuild,
      scoredAt: data.scoredAt,
      isUnderWay: data.matchState >= CandyMatchState.MATCHING,
    };
  },
  // The goal is the number of rooms, which is also the highest score that `scoreFor` can return.
  drawGoalAndPaces: ({ tables, random }) => ({
    goal: tables.candyAdventureCosts.length,
    paces: drawPaces(balance.rivals, balance.daily, random),
  }),
  scoreFor(candies, { candyAdventureCosts: rooms }) {
    // Adds up the costs in row order, so the rows must be sorted by room. With costs of 10, 20 and
    // 30, the sums are 10, 30 and 60, and 35 candies reach room 2.
    let spent = 0;
    return rooms.filter(({ arriveCost }) => {
      spent += arriveCost;
      return spent <= candies;
    }).length;
  },
  isOver: isPlayerAtGoal,
  earnedPrizePropsIds(match) {
    const { tables, state } = match;
    const { activityRankRewards: rows } = tables;
    // False until the match is over, so that an unfinished match yields only the prizes of held
    // rooms.
    const place =
      match.isOver && prizePropsIdFor(rows, type, EnRankType.RANK_TYPE_TOTAL, match.playerPlace());
    const held = tables.candyAdventureCosts.filter(({ roomId }) => state.held?.includes(roomId));
    return [...(place ? [place] : []), ...held.map(({ bigReward }) => bigReward)];
  },
};

/**
 * Returns the seat of the player or rival who occupies a room, or null if the room is free. At most
 * one rival tries to occupy each room.
 */
function roomHolder(match: Match, { roomId, bigReward }: pbMsg.CandyAdventureCost): number | null {
  const { rivals, held, arrivals } = match.state;
  if (held?.includes(roomId)) return PLAYER_SEAT;
  const seed = rivals[0]?.seed ?? 0;
  // The draws depend only on seed and room, so that each request gets the same answer. The two
  // offsets keep them apart: room 3 uses -103 here and -203 for the seat.
  if (!bigReward || seededRandom(seed, -100 - roomId) >= balance.wantedRooms) return null;
  const seat = pick(match.seats.slice(1), seededRandom(seed, -200 - roomId));
  const arrival = match.reachedAt(seat, roomId);
  if (arrival === null) return null;
  // If the room was still free when the player arrived, rivals leave it free for a while, so that
  // the player has time to decide.
  const taking = arrival + balance.secondsToTake;
  // Arrivals start at index 0, rooms at 1. Infinity stands for a player who hasn't arrived, so the
  // rival isn't delayed.
  const came = arrivals?.[roomId - 1] ?? Infinity;
  // If `secondsToTake` were 60 and the rival came at 1000, the room would be taken at 1060. A
  // player who came at 1050 moves that to 1110; one who came at 900 changes nothing.
  const takenAt = came < taking ? Math.max(taking, came + balance.secondsToTake) : taking;
  return takenAt <= match.nowOrEnd ? seat : null;
}

function roomsOf(racer: Racer, match: Match): pbMsg.CandyAdventureRoom[] {
  return match.tables.candyAdventureCosts.map((room) => {
    const { roomId, arriveCost, occupyCost, freeReward, bigReward } = room;
    const holder = roomHolder(match, room);
    return pbMsg.CandyAdventureRoom.create({
      roomId,
      arriveCost,
      occupyCost,
      freeReward,
      bigReward,
      occupyUser: holder === null ? '' : racer.userIdOf(match, holder),
    });
  });
}

function matchmakingState(match: Match | null): pbMsg.EnActivityMatchType {
  if (!match) return State.ACTIVITY_MATCH_TYPE_NONE;
  return match.hasStarted ? State.ACTIVITY_MATCH_TYPE_SUCCESS : State.ACTIVITY_MATCH_TYPE_MATCH;
}

export const candyRoutes: readonly Route[] = [
  racerRoute(candy, pbMsg.NcJoinCandyAdventure, async (racer) => {
    await racer.joinMatch();
    return [];
  }),

  racerRoute(candy, pbMsg.NcSearchCandyAdventure, async ({ currentMatch, settledMatchCount }) => [
    pbMsg.NsSearchCandyAdventure.create({
      state: matchmakingState(currentMatch),
      joinCount: settledMatchCount,
    }),
  ]),

  racerRoute(candy, pbMsg.NcSearchCandyAdventureData, async (racer) => [
    pbMsg.NsSearchCandyAdventureData.create({ roomList: roomsOf(racer, racer.requireStarted()) }),
  ]),

  racerRoute(candy, pbMsg.NcOccupyCandyAdventureRoom, async (racer, request, context) => {
    const { roomId, saveData, activityId } = request;
    const record = await racer.storeSave(context, saveData);
    const match = racer.requireStarted();
    if (racer.isRunClosed) throw new Refusal(EnCode.CODE_ACTIVITY_END);
    const room = match.tables.candyAdventureCosts.find((row) => row.roomId === roomId);
    const data = record.activityData?.candyMatchData;
    // A score of 3 permits rooms 1 to 3, if they have a big reward.
    if (!data || !room?.bigReward || roomId > match.state.score) {
      throw new Refusal(EnCode.CODE_INVALID_PARAM);
    }
    // This also refuses a room that the player already holds, so nobody pays twice.
    if (roomHolder(match, room) !== null) throw new Refusal(EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY);
    if (data.candyNum < room.occupyCost) throw new Refusal(EnCode.CODE_RESOURCE_NOT_ENOUGH);

    // All checks come before this line, so a refusal takes no candies and adds no room.
    data.candyNum -= room.occupyCost;
    match.state.held = [...(match.state.held ?? []), roomId];
    const { candyNum: amount } = data;
    // `amount` is what remains: with 50 candies and a cost of 20, the change is -20 and the amount
    // 30.
    const paid = { activityType: type, activityId, changeAmount: -room.occupyCost, amount };
    const change = context.player.changeRecord(record, ['activityData'], [paid]);
    return [pbMsg.NsOccupyCandyAdventureRoom.create({ change })];
  }),

  racerRoute(candy, pbMsg.NcReceiveCandyAdventureReward, async (racer, { saveData }, context) => {
    const { change } = await racer.claimPrizes(context, saveData);
    return [pbMsg.NsReceiveCandyAdventureReward.create({ change })];
  }),
];
