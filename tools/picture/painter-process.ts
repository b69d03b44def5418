import { createRequire } from 'node:module';
import { compileFunction } from 'node:vm';
import type { NativeCache } from './content';
import type * as Game from './draw-shot';
import type { Reply, Request } from './painter';

// A scene starts a game and never ends it. So the bundle is compiled once, and evaluated again for
// each request, which gives the new game its own copy of all modules. The previous game stands
// still, because nothing advances its clock.

const cache: NativeCache = new Map();
const require = createRequire(import.meta.url);
const ownGlobals = new Set(Object.keys(globalThis));
let evaluate: ReturnType<typeof compileFunction>;

process.on('message', async ({ bundle, job }: Request) => {
  if (bundle) evaluate = compileFunction(bundle, ['exports', 'require'], { filename: 'game' });
  // Removes globals that the stand-in of a platform has left, so that the next game doesn't find
  // them.
  for (const key of Object.keys(globalThis)) {
    if (!ownGlobals.has(key)) Reflect.deleteProperty(globalThis, key);
  }
  const game = {} as typeof Game;
  evaluate(game, require);
  reply({ result: await (job ? game.drawShot(job, cache) : game.listCatalog(cache)) });
});

// Happens when the process that requests the pictures was stopped.
process.on('disconnect', () => process.exit());
process.on('uncaughtException', (error) => reply({ error: error.stack ?? String(error) }));

function reply(message: Reply): void {
  process.send?.(message);
}
