/*
 * Defines the pictures of the candy event: the map, and the windows around a race. States that
 * need a race call `race` first, which writes the rooms, ranks and candy straight into the event's
 * data, and then open their window on it. `map` and `race` replace methods of the controller, so
 * that the prepared data stays as it was set.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { CandyAdventureCostModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { CandyController } from '../../../src/events/candy/candy-controller';
import { CandyMatchState } from '../../../src/events/candy/candy-define';
import {
  CandyContainerFullViewController,
  CandyEnterPanelViewController,
  CandyFinalRewardViewController,
  CandyFinishViewController,
  CandyGiftPackViewController,
  CandyMatchRuleViewController,
  CandyOverPanelViewController,
  CandyPopRewardViewController,
  CandyViewController,
} from '../../../src/events/candy/candy-windows';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds } from '../open-game';
import { createRacers } from '../racers';
import type { SceneContext } from '../scene';

const { ACTIVITY_TYPE_CANDY } = pbMsg.EnActivityType;

const candy = () => CandyController.instance;

/** Puts the player and the rivals into these rooms, and prevents requests to the server. */
function race(...rooms: number[]): void {
  const { candyData: data, matchRoomData } = candy();
  PlayerManager.instance.userData.playerData.userId = 'player';
  candy().refreshRace = async () => false;
  const ranks = createRacers(rooms);
  const [own = 0] = rooms;
  // Once the player is past room 2, the first two rooms count as taken, by the player and by the
  // first rival. The other rooms get an empty user id.
  const holders = own > 2 ? [ranks[0], ranks[1]] : [];
  matchRoomData.setRanks(ranks);
  matchRoomData.setRooms(
    CandyAdventureCostModel.modelsArray.map((row, index) =>
      pbMsg.CandyAdventureRoom.create({ ...row, occupyUser: holders[index]?.userId ?? '' }),
    ),
  );
  // Follows `setRanks`, since the player's racer has to be among the ranks before it can move.
  matchRoomData.moveOwnRacerTo(own);
  data.currentRoomId = own;
  data.receiveRoom(own);
  data.addCandy(34);
  // Room 7 ends the race; in any other room it is still running.
  data.MatchState = own === 7 ? CandyMatchState.END : CandyMatchState.MATCHING;
}

async function map(context: SceneContext): Promise<void> {
  // Answers with the state the controller already has, so that opening the map does not change it.
  candy().checkSearchStatus = async () => candy().state;
  Entry.require(CandyMatchRuleViewController).viewWillAppear();
  await openWindow(context, Entry.require(CandyViewController));
  await playSeconds(context, 4);
}

/**
 * The candy event. `--state map-3-4-3-1` shows the map with the player in room 3, and the three
 * rivals in rooms 4, 3 and 1.
 */
export const scene = eventScene(ACTIVITY_TYPE_CANDY, {
  map(context, rooms) {
    // For `map-3-4-3-1`, `rooms` is `3-4-3-1`: the first number is the player's room, and the
    // others belong to the rivals in order. Without numbers, the rooms are 3, 4, 3 and 2.
    race(...(rooms || '3-4-3-2').split('-').map(Number));
    return map(context);
  },
  wait: map,
  search(context) {
    candy().candyData.MatchState = CandyMatchState.SEARCHING;
    return map(context);
  },
  roomRewards(context, room) {
    race(3, 4, 3, 2);
    return openWindow(context, Entry.require(CandyPopRewardViewController), Number(room || 3));
  },
  finish(context) {
    race(7, 7, 5, 4);
    return openWindow(context, Entry.require(CandyFinishViewController), 7);
  },
  finalReward(context) {
    race(7, 7, 5, 4);
    // Not awaited, so the picture shows the panel after one second of play.
    void Entry.require(CandyFinalRewardViewController).popFinalRewardPanel(
      candy().earnedRaceRewards,
    );
    return playSeconds(context, 1);
  },
  fullStore(context) {
    race(3, 4, 3, 2);
    // Comes on top of the 34 candies that `race` has added.
    candy().candyData.addCandy(99);
    Entry.require(CandyContainerFullViewController).announceFullStore();
    return playSeconds(context, 0.6);
  },
  enter: (context) => openWindow(context, Entry.require(CandyEnterPanelViewController)),
  rule: (context) => openWindow(context, Entry.require(CandyMatchRuleViewController)),
  over(context) {
    // The negative time puts the close of the event in the past before its closing panel opens.
    setTestActivities({ type: ACTIVITY_TYPE_CANDY, closesIn: -60 });
    return openWindow(context, Entry.require(CandyOverPanelViewController));
  },
  pack: (context) =>
    openWindow(context, Entry.require(CandyGiftPackViewController), {
      triggerType: PackTrigger.Button,
    }),
});
