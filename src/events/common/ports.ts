import { hook, type Scope, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

export const eventHooks = {
  /**
   * Called when an event has opened, and at the start of the game for each open event. The scope
   * ends when the event closes.
   */
  opened: hook<(event: object, scope: Scope) => void>('events.opened'),
  /**
   * Called when a run of an event has ended, and the player has received the rewards that were left
   * in the event's record.
   */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[], event?: string) => void>('events.paidOut'),
};

export const eventPorts = slot('eventPorts', {
  /** Whether the player sees a board that no window, curtain or lesson covers. */
  isBoardWatched: (): boolean => true,
});
