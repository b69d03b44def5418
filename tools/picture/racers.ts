import { botFace } from '../../server/features/ranks/bots';
import { playerAsRacer } from '../../src/events/common/match/racer-face';

/**
 * Creates the participants of a race with these scores, in the server's order: first the player,
 * then the rivals.
 */
export const createRacers = (scores: readonly number[]) =>
  scores.map((value, seat) =>
    Object.assign(seat ? botFace(seat * 7, 16) : playerAsRacer(), { value }),
  );
