import { setImmediate } from 'node:timers/promises';
import { Entry } from '../../src/core/entry';
import { dropPendingWork, stage } from '../../src/engine';
import { MainUI } from '../../src/ui';

/** Ends the game as if its process had ended, so that nothing continues into the next game. */
export async function endGame(): Promise<void> {
  dropPendingWork();
  Entry.instance?.destroy();
  stage.root.getComponent(MainUI)?.destroy();
  stage.root.destroyAllChildren();
  // Listeners that are notified of the end may start something new, which has to stop as well.
  await setImmediate();
  dropPendingWork();
}
