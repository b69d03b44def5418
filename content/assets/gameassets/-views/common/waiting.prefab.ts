import { icon, sprite } from '../../../../kit';

/** Large enough to cover the house on the curtain, behind which rooms load. */
const SIZE = 180;

/** Appears while the game is waiting. Code turns the hourglass. */
export const waiting = sprite(
  'waiting',
  'disc',
  { width: SIZE, height: SIZE },
  icon('hourglass', 'hourglass-not-done', 88),
);
