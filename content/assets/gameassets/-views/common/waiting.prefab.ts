import { icon, sprite } from '../../../../kit';

/** What the player sees while the game waits; code turns the hourglass. */
export const waiting = sprite('waiting', 'disc', {}, icon('hourglass', 'hourglass-not-done', 88));
