import { catRig, danceMotion, danceTime, mopeMotion } from './cat-rig';

/** The cat for the moments that belong to it: a finished room, a wrong answer. Both animations loop. */
export const { pictures: catPictures, skeleton: catSkeleton } = catRig(
  'gameassets/room/cat',
  ['happy', 'sad'],
  [],
  { Happy: { duration: danceTime, bones: danceMotion }, Sad: { duration: 2, bones: mopeMotion } },
);
