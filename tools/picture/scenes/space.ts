/*
 * Puts the space event into one of the states that a picture can show. `race` writes a made-up
 * competition into the event's shared controller, and the windows opened afterwards read from
 * there. `screen` joins both steps for the states that show the competition window.
 */
import { Entry } from '../../../src/core/entry';
import { SpaceStatus } from '../../../src/events/space/space-define';
import { SpaceTravelController } from '../../../src/events/space/space-travel-controller';
import {
  SpaceCompetitionViewController,
  SpaceTravelGameOverViewController,
  SpaceTravelRuleViewController,
} from '../../../src/events/space/space-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds } from '../open-game';
import { createRacers } from '../racers';
import type { SceneContext } from '../scene';

/**
 * Starts the fifth stage, and prevents requests to the server. The shares say how much of the stage
 * the player and the rivals have flown.
 */
function race(status: SpaceStatus, ...shares: number[]): void {
  const space = SpaceTravelController.instance;
  const data = space.userSpaceTravelData;
  // Both requests now resolve to false without a server, so no answer can replace the made-up
  // racers.
  space.requestCompetitionData = space.requestSearchFiveGroup = async () => false;
  data.setBiStage(5, '1690005');
  const ranks = createRacers(shares.map((share) => Math.round(share * space.target)));
  // The first share is the player's: with 0.62 and a target of 1000, the score is 620. It must be
  // read before `reverse`, which turns the array round in place. Without a first racer the score
  // is 0.
  data.currentScore = ranks[0]?.value ?? 0;
  space.group.setRanks(ranks.reverse());
  space.group.updatePlaces(data.currentScore);
  // `ownPlaceIndex` is read after `updatePlaces`, because the places depend on the ranks and the
  // score.
  data.setRank(space.group.ownPlaceIndex ?? 0);
  data.setStatus(status);
}

const screen =
  (status: SpaceStatus, ...shares: number[]) =>
  async (context: SceneContext) => {
    race(status, ...shares);
    await openWindow(context, Entry.require(SpaceCompetitionViewController));
    await playSeconds(context, 3.5);
  };

export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL, {
  race: screen(SpaceStatus.FIGHTING, 0.62, 0.8, 0.45, 0.2, 0.05),
  join: screen(SpaceStatus.WAITFORFIGHT),
  search: screen(SpaceStatus.MATCHING),
  claim: screen(SpaceStatus.FIGHTING, 1, 1, 0.85, 0.5, 0.3),
  board: () => race(SpaceStatus.FIGHTING, 0.62, 0.8, 0.45, 0.2, 0.05),
  start: () => {},
  rule: (context) => openWindow(context, Entry.require(SpaceTravelRuleViewController)),
  over(context) {
    race(SpaceStatus.FIGHTING, 0.3);
    return openWindow(context, Entry.require(SpaceTravelGameOverViewController));
  },
});
