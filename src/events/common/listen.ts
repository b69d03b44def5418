import { withoutCountingActs } from '../../core/acts';
import { type EventAction, EventManager } from '../../core/event-manager';
import type { GameEvent } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';

/** Calls `action` for each game event of this name, until the scope ends. */
export function listen<Name extends GameEvent>(
  scope: Scope,
  name: Name,
  action: EventAction<Name>,
): void {
  const events = EventManager.instance;
  const handle = events.addListener(name, action);
  scope.defer(() => events.removeListener(name, handle));
}

/**
 * Calls `action` at this interval until the scope ends. Its changes to the record don't count as
 * acts of the player.
 */
export function every(scope: Scope, seconds: number, action: () => void): void {
  const loop = timers.loop(seconds, seconds, () => withoutCountingActs(action));
  scope.defer(() => timers.cancel(loop));
}
