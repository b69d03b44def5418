import { icon, sprite } from '../../../../kit';

/** Diameter of the disc, which must cover the house on the curtain while a room loads. */
const SIZE = 180;

/** Appears while the game is waiting. Code turns the hourglass. */
export const waiting = sprite(
  'waiting',
  'disc',
  { width: SIZE, height: SIZE },
  icon('hourglass', 'hourglass-not-done', 88),
);
