import { cat } from './cat';
import { catRig, danceMotion, danceTime, mopeMotion } from './cat-rig';

/**
 * The cat that dances in front of a finished room. It also has a sad animation. Both animations
 * loop.
 */
export const { pictures: catPictures, skeleton: catSkeleton } = catRig(
  'gameassets/room/cat',
  cat(0, 0, 1, ['happy', 'sad']),
  [],
  { Happy: { duration: danceTime, bones: danceMotion }, Sad: { duration: 2, bones: mopeMotion } },
);
