import { hook, type Scope, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

export const eventHooks = {
  /**
   * An event has opened, or was open when the game started. The scope ends when the event closes.
   */
  opened: hook<(event: object, scope: Scope) => void>('events.opened'),
  /** A run has ended, and the player has received the rewards that were left in its record. */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[], event?: string) => void>('events.paidOut'),
};

export const eventPorts = slot('eventPorts', {
  /** Whether the player sees a board that no window, curtain or lesson covers. */
  isBoardWatched: (): boolean => true,
});
