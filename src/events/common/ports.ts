import { hook, type Scope, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

export const eventHooks = {
  /** An event can be played from now on, until the scope ends. */
  opened: hook<(event: object, scope: Scope) => void>('events.opened'),
  /** A run has ended, and the player has got what its record still held. */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[], event?: string) => void>('events.paidOut'),
};

export const eventPorts = slot('eventPorts', {
  /** The player looks at a board, and no window, curtain or guide lies over it. */
  isBoardWatched: (): boolean => true,
});
