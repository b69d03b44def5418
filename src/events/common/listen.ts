import { withoutCountingAsPlay } from '../../core/acts';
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
 * Calls `action` every so many seconds until the scope ends. What `action` changes in the player's
 * record doesn't count as something that the player did.
 */
export function repeatEvery(scope: Scope, seconds: number, action: () => void): void {
  const loop = timers.loop(seconds, seconds, () => withoutCountingAsPlay(action));
  scope.defer(() => timers.cancel(loop));
}
