import { Scope } from '../../core/port';
import { type Prefab, timers } from '../../engine';
import { type LazyPart, loadPart } from '../../tasks/strip/lazy-part';
import type { EventController } from './event-controller';
import { eventHooks } from './ports';

/** Seconds until files that could not be loaded are requested again. */
const RETRY = 20;
/**
 * Seconds for which the event's prefab stays loaded after the event has closed, because its icons
 * are still fading from the board.
 */
const LEAVING = 2;

/**
 * What an event shows on the board. `install` must register everything with the scope, which
 * removes it when the event closes.
 */
export interface BoardPresence {
  install(scope: Scope, prefab: Prefab): void;
}

/**
 * For `screens.install`: loads the code and the prefab of an event's `BoardPresence` only while the
 * event is open.
 */
export function showOnBoardWhileOpen(
  scope: Scope,
  type: abstract new () => EventController,
  part: LazyPart<BoardPresence>,
): void {
  scope.add(eventHooks.opened, (event, whileOpen) => {
    if (event instanceof type) void loadAndInstall(whileOpen, part);
  });
}

async function loadAndInstall(whileOpen: Scope, part: LazyPart<BoardPresence>): Promise<void> {
  const shown = new Scope();
  let isOpen = true;
  whileOpen.defer(() => {
    isOpen = false;
    shown.dispose();
  });
  while (isOpen) {
    const loaded = await loadPart(part);
    if (!loaded) {
      await timers.sleep(RETRY);
      continue;
    }
    shown.defer(() => timers.delay(LEAVING, loaded.release));
    if (isOpen) new loaded.type().install(shown, loaded.prefab);
    else shown.dispose();
    return;
  }
}
