import { chestBack, chestBody, chestLid } from '../chest';
import { rays } from '../effects';
import type { Pictures } from '../picture';

const chestRoles = ['rose', 'jade', 'sky', 'grape'] as const;

/** Rays and the parts of chests, for windows in which the player receives rewards. */
export const rewardPictures: Pictures = {
  rays,
  ...Object.fromEntries(
    chestRoles.flatMap((role) => [
      [`chest/${role}-body`, chestBody(role)],
      [`chest/${role}-lid`, chestLid(role)],
      [`chest/${role}-back`, chestBack(role)],
    ]),
  ),
};
