import { plate, sprite } from '../../../../kit';

/** One page of a story. */
export const storyPhoto = plate(
  'story_photo',
  'card/white',
  { width: 640, height: 650 },
  sprite('picture', 'plain', { y: 5, width: 600, height: 600 }),
);
