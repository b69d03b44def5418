import { setImmediate } from 'node:timers/promises';
import { Entry } from '../../src/core/entry';
import { haltEngine, stage } from '../../src/engine';
import { MainUI } from '../../src/ui';

/** Ends the game as the end of its process would: nothing of it runs on into the next one. */
export async function endGame(): Promise<void> {
  haltEngine();
  Entry.instance?.destroy();
  stage.root.getComponent(MainUI)?.destroy();
  stage.root.destroyAllChildren();
  // What was told of this end may have begun something new.
  await setImmediate();
  haltEngine();
}
