import { botFace } from '../../server/features/ranks/bots';
import { playerAsRacer } from '../../src/events/common/match/racer-face';

/** The player and then the rivals, as the server lists them, with these scores. */
export const createRacers = (scores: readonly number[]) =>
  scores.map((value, seat) =>
    Object.assign(seat ? botFace(seat * 7, 16) : playerAsRacer(), { value }),
  );
