import { ActivityRankRewardModel, CandyAdventureCostModel } from '../../../src/config/models';
import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { CandyController } from '../../../src/events/candy/candy-controller';
import { CandyMatchState, LAST_ROOM, RACERS } from '../../../src/events/candy/candy-define';
import {
  CandyPopRewardViewController,
  CandyViewController,
} from '../../../src/events/candy/candy-windows';
import { prizePropsIdFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import { BestScores } from '../best-scores';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { CANDY } from '../holding-names';
import { declareMoves, type MoveName } from '../move-names';
import { passTactics } from '../passes';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('candy', {
  all: [
    'claim a candy race',
    "take a room's free reward",
    'occupy a candy room',
    'walk to a candy room',
  ],
});

const { CANDY_MATCH, CANDY_PASS, CANDY_GIFT } = ClientActivityType;
const PLACES = Array.from({ length: RACERS }, (_, index) => index + 1);
/** Seconds until the bot retries what may have failed because of the network. */
const RETRY = 20;

const candy = () => CandyController.instance;
const map = () => Entry.getController(CandyViewController);
const rooms = () => CandyAdventureCostModel.modelsArray;

/**
 * Returns the current room if the bot wants to pay for its big reward. The bot does so only in
 * rooms with an even number, and saves its candy in between.
 */
function wantedRoom() {
  const room = candy().currentRoom;
  return room?.bigReward && !room.occupyUser && room.roomId % 2 === 0 ? room : undefined;
}
const canOccupy = () => candy().candyData.candyNum >= (wantedRoom()?.occupyCost ?? Infinity);
const canWalk = () => candy().canMoveToNextRoom && !wantedRoom();
const hasFinished = () => candy().state === CandyMatchState.END;

const mapMove = (name: MoveName, byRules: () => unknown): Move => ({
  name,
  page: 'home',
  byRules,
  async byTouch(touch) {
    await touch.tapEntrance(CANDY_MATCH);
    await touch.waitForWindow('candy_view');
    await touch.handlePopups();
  },
});

/**
 * Plays the candy race. A move may bring at most one candy for each item that a producer makes
 * during it, or one candy if the move doesn't say how many items that is. Steps and rooms must cost
 * what the table says, and a room may only give its big reward if it was paid for.
 */
export const feature = defineBotFeature((bot) => {
  const { world, tally, settlements, operator } = bot;
  const pass = passTactics(bot, 'candy', (touch) => touch.tapEntrance(CANDY_PASS));
  const pack = packTactic(bot, 'candy', CANDY_GIFT, () => candy().isActivityOpen);
  /**
   * The latest race for which the server has confirmed the player's place. The bot remembers the
   * place, because after a restart the game can only guess it.
   */
  let settled = { raceKey: '', place: 0, time: 0 };
  const farthestRooms = new BestScores();
  const untilRetry = new Pause(world, RETRY);
  /**
   * Time between two payments for a room on the map. Without it, the finger would tap again while
   * the first payment is still on its way to the server.
   */
  const untilNextPayment = new Pause(world, RETRY);

  const roomKey = (roomId: number) => `candy room ${candy().raceKey}/${roomId}`;

  function expectRoomPrice(): void {
    const room = wantedRoom();
    untilNextPayment.begin();
    if (!room) return;
    const price = [CANDY, -room.occupyCost] as const;
    settlements.expectChange(pbMsg.NsOccupyCandyAdventureRoom, roomKey(room.roomId), [price]);
  }

  /**
   * Expects the rewards of all rooms that were paid for. The prize for the player's place is added,
   * unless the run closed before the race was over.
   */
  function expectPrizes(): void {
    const { raceKey, activityType } = candy();
    const held = rooms().filter(({ roomId }) => settlements.hasServerMade(roomKey(roomId)));
    const forRooms = held.map(({ bigReward }) => bigReward);
    const rows = ActivityRankRewardModel.modelsArray;
    const isKnown = settled.raceKey === raceKey && !operator.hasForgotten(settled.time);
    const places = isKnown ? [settled.place] : PLACES;
    const forPlace = hasFinished()
      ? places.map((place) =>
          prizePropsIdFor(rows, activityType, pbMsg.EnRankType.RANK_TYPE_TOTAL, place),
        )
      : [''];
    const outcomes = forPlace.map((prize) => prizesOf(prize, ...forRooms));
    settlements.expectChange(
      pbMsg.NsReceiveCandyAdventureReward,
      `candy race ${raceKey}`,
      ...outcomes,
    );
    settlements.expectMailAfterRun(`candy race ${raceKey}`, candy().activityId);
  }

  async function claim(): Promise<void> {
    const { raceKey } = candy();
    const isSettled = await candy().confirmFinalPlace();
    const place = candy().getSelfRankId();
    if (isSettled) settled = { raceKey, place, time: world.now };
    expectPrizes();
    if ((await candy().takeReward())?.length) {
      tally.events.add(place === 1 ? 'a candy race won' : 'a candy race lost', 1);
    }
    await candy().joinMatch();
  }

  /** Makes the next tap on the map. If nothing else is possible there, it closes the map. */
  function tapOnMap(touch: Touch): void {
    if (map()?.view?.isBusy || visibleNode('yun_kaichang')) return;
    const room = `building_${candy().candyData.currentRoomId}`;
    if (canOccupy() && untilNextPayment.isOver) touch.tapNow(visibleNode(room));
    else if (canWalk() || candy().hasFreeReward) touch.tapNow(visibleNode('go_btn'));
    else touch.tapNow(visibleNode('close_button'));
  }

  function tapInRoom(touch: Touch): void {
    const { view } = Entry.require(CandyPopRewardViewController);
    if (view?.isBusy || candy().hasFreeReward) return;
    if (!canOccupy() || !untilNextPayment.isOver) {
      touch.tapNow(visibleNode('candy_pop_reward_view/panel/close_btn'));
      return;
    }
    expectRoomPrice();
    touch.tapNow(visibleNode('expensiveItem'));
    touch.wait(0.5);
    touch.tapNow(visibleNode('panel/go_btn'));
  }

  function nextMove(): Move | false {
    const race = candy();
    if (!race.canPlay() || !race.isRacingOrFinished || !untilRetry.isOver) return false;
    if (hasFinished()) return untilRetry.beginWhenMade(mapMove(named('claim a candy race'), claim));
    if (race.hasFreeReward) {
      return mapMove(named("take a room's free reward"), () => race.claimFreeReward());
    }
    if (canOccupy()) {
      const occupy = () => {
        expectRoomPrice();
        return race.occupyRoom(race.candyData.currentRoomId);
      };
      return untilRetry.beginWhenMade(mapMove(named('occupy a candy room'), occupy));
    }
    const walk = () => race.forward(race.candyData.currentRoomId + 1);
    return canWalk() && mapMove(named('walk to a candy room'), walk);
  }

  function explainRoad(): Explanation {
    const { raceKey, activityId } = candy();
    const { currentBuild, receivedFreeId } = candy().candyData.record;
    const before = { currentBuild, receivedFreeId: [...receivedFreeId] };
    const here = rooms().find(({ roomId }) => roomId === currentBuild);
    const gift = candy().hasFreeReward ? [...prizesOf(here?.freeReward)] : [];
    farthestRooms.note(raceKey, currentBuild);
    // The game can pay these prizes without a tap: on the map screen, and at the end of the run.
    if (hasFinished() || (candy().isRacingOrFinished && !candy().canPlay())) expectPrizes();
    return (open, move) => {
      const { record } = candy().candyData;
      // If the player has left a room without taking its free reward, that is paid when the run is
      // over.
      const isOver = candy().raceKey !== raceKey;
      for (const [name, amount] of isOver ? gift : []) open.explainGains([name], amount);
      if (record.activityId !== activityId) {
        open.delete(CANDY);
        open.add(CANDY, record.candyNum);
        return;
      }
      const isSameRace = candy().raceKey === raceKey;
      const hasEnded = !isSameRace && (candy().canPlay() || before.currentBuild === LAST_ROOM);
      const reached = hasEnded ? LAST_ROOM : record.currentBuild;
      for (const { roomId, arriveCost, freeReward } of rooms()) {
        const isPassed = roomId > before.currentBuild && roomId <= reached;
        // A race usually ends in the last room, but in the player's current room if a restored
        // server has forgotten the race. So the rooms beyond the current one only count if candy
        // was paid for them.
        const isNew = !hasEnded && roomId > farthestRooms.bestIn(raceKey);
        const isPaid = isNew || open.amount(CANDY) <= -arriveCost;
        if (isPassed && isPaid) open.explain([[CANDY, -arriveCost]]);
        if (record.receivedFreeId.includes(roomId) && !before.receivedFreeId.includes(roomId)) {
          open.explain(prizesOf(freeReward));
        }
      }
      if (move) open.explainGains([CANDY], move.productCount ?? 1);
    };
  }

  return {
    holdings: () => [[CANDY, candy().candyData.candyNum]],
    tactics: {
      collect: () => nextMove() || (pass.whileBuying() ?? pack()),
      leisure: pass.atLeisure,
    },
    explainsFirst: true,
    explainChangesFromNow: explainRoad,
    hasPopup: () => map()?.isViewVisible ?? false,
    windows: { candy_view: tapOnMap, candy_pop_reward_view: tapInRoom },
  };
});
