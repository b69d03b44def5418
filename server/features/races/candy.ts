import { raceBalance } from '../../../content/tables/race-rivals';
import { CandyMatchState } from '../../../src/events/candy/candy-define';
import { prizeFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { chance, pick } from '../ranks/bots';
import { type Match, PLAYER } from './match';
import { atOwnGoal, fieldOf, type Race } from './race';
import { forRacer, type Racer } from './racer';

/* Four walk a road of rooms. A score is the room reached; each room but the last can be held by one. */

const { EnActivityMatchType: State, EnCode, EnRankType } = pbMsg;
const { candy: balance } = raceBalance;
const type = pbMsg.EnActivityType.ACTIVITY_TYPE_CANDY;

export const candy: Race = {
  type,
  hasRooms: true,
  progressIn({ activityData }) {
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
  lineUp: ({ tables, random }) => ({
    goal: tables.candyAdventureCosts.length,
    paces: fieldOf(balance.rivals, balance.daily, random),
  }),
  scoreFor(candies, { candyAdventureCosts: rooms }) {
    let spent = 0;
    return rooms.filter(({ arriveCost }) => {
      spent += arriveCost;
      return spent <= candies;
    }).length;
  },
  isOver: atOwnGoal,
  prizes(match) {
    const { tables, state } = match;
    const { activityRankRewards: rows } = tables;
    const place =
      match.isOver && prizeFor(rows, type, EnRankType.RANK_TYPE_TOTAL, match.placeAmong());
    const held = tables.candyAdventureCosts.filter(({ roomId }) => state.held?.includes(roomId));
    return [...(place ? [place] : []), ...held.map(({ bigReward }) => bigReward)];
  },
};

/** The seat that holds a room; null while it is free. At most one rival is after each room. */
function holderOf(match: Match, { roomId, bigReward }: pbMsg.CandyAdventureCost): number | null {
  const { rivals, held, arrivals } = match.state;
  if (held?.includes(roomId)) return PLAYER;
  const seed = rivals[0]?.seed ?? 0;
  if (!bigReward || chance(seed, -100 - roomId) >= balance.wantedRooms) return null;
  const seat = pick(match.seats.slice(1), chance(seed, -200 - roomId));
  const arrival = match.arrivalOf(seat, roomId);
  if (arrival === null) return null;
  // A room that was free when the player came stays so while the player makes up their mind.
  const taking = arrival + balance.secondsToTake;
  const came = arrivals?.[roomId - 1] ?? Infinity;
  const takenAt = came < taking ? Math.max(taking, came + balance.secondsToTake) : taking;
  return takenAt <= match.time ? seat : null;
}

function roomsOf(racer: Racer, match: Match): pbMsg.CandyAdventureRoom[] {
  return match.tables.candyAdventureCosts.map((room) => {
    const { roomId, arriveCost, occupyCost, freeReward, bigReward } = room;
    const holder = holderOf(match, room);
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

function stateOf(match: Match | null): pbMsg.EnActivityMatchType {
  if (!match) return State.ACTIVITY_MATCH_TYPE_NONE;
  return match.hasStarted ? State.ACTIVITY_MATCH_TYPE_SUCCESS : State.ACTIVITY_MATCH_TYPE_MATCH;
}

export const candyRoutes: readonly Route[] = [
  forRacer(candy, pbMsg.NcJoinCandyAdventure, async (racer) => {
    await racer.join();
    return [];
  }),

  forRacer(candy, pbMsg.NcSearchCandyAdventure, async ({ joined, round }) => [
    pbMsg.NsSearchCandyAdventure.create({ state: stateOf(joined), joinCount: round }),
  ]),

  forRacer(candy, pbMsg.NcSearchCandyAdventureData, async (racer) => [
    pbMsg.NsSearchCandyAdventureData.create({ roomList: roomsOf(racer, racer.started()) }),
  ]),

  forRacer(candy, pbMsg.NcOccupyCandyAdventureRoom, async (racer, request, context) => {
    const { roomId, saveData, activityId } = request;
    const record = await racer.takeSave(context, saveData);
    const match = racer.started();
    if (racer.isClosed) throw new Refusal(EnCode.CODE_ACTIVITY_END);
    const room = match.tables.candyAdventureCosts.find((row) => row.roomId === roomId);
    const data = record.activityData?.candyMatchData;
    if (!data || !room?.bigReward || roomId > match.state.score) {
      throw new Refusal(EnCode.CODE_INVALID_PARAM);
    }
    if (holderOf(match, room) !== null) throw new Refusal(EnCode.CODE_CANDY_ADVENTURE_IS_OCCUPY);
    if (data.candyNum < room.occupyCost) throw new Refusal(EnCode.CODE_RESOURCE_NOT_ENOUGH);

    data.candyNum -= room.occupyCost;
    match.state.held = [...(match.state.held ?? []), roomId];
    const { candyNum: amount } = data;
    const paid = { activityType: type, activityId, changeAmount: -room.occupyCost, amount };
    const change = context.player.changeRecord(record, ['activityData'], [paid]);
    return [pbMsg.NsOccupyCandyAdventureRoom.create({ change })];
  }),

  forRacer(candy, pbMsg.NcReceiveCandyAdventureReward, async (racer, { saveData }, context) => {
    const { change } = await racer.claim(context, saveData);
    return [pbMsg.NsReceiveCandyAdventureReward.create({ change })];
  }),
];
