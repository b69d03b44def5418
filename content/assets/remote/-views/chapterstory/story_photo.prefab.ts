import { plate, sprite } from '../../../../kit';

/** The photo for one page of a chapter's story. */
export const storyPhoto = plate(
  'story_photo',
  'card/white',
  { width: 640, height: 650 },
  sprite('picture', 'plain', { y: 5, width: 600, height: 600 }),
);
