import { chestBack, chestBody, chestLid } from '../chest';
import { rays } from '../effects';
import type { Pictures } from '../picture';

const chestRoles = ['rose', 'jade', 'sky', 'grape'] as const;

/** What opens and shines when there is something to get. */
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
