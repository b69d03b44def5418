import { icon, sprite } from '../../../../kit';

/** It covers the house on the curtain, behind which rooms load. */
const SIZE = 180;

/** What the player sees while the game waits; code turns the hourglass. */
export const waiting = sprite(
  'waiting',
  'disc',
  { width: SIZE, height: SIZE },
  icon('hourglass', 'hourglass-not-done', 88),
);
