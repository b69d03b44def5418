// Runs in the browser, opened by `board.bench.ts`, and returns script times in ms.

import {
  type AssetType,
  type AssetValues,
  bundles,
  clock,
  type HttpReply,
  stage,
  startEngine,
} from '../../src/engine';
import { BrowserHost } from '../../src/engine/host/browser/browser-host';
import { fillBoard, openBoard, pointOf } from '../picture/bare-board';
import { startGame } from '../picture/open-game';
import { frameTime } from './frame-time';

/** Where the last content build put each bundle, by its folder's name. */
const places = import.meta.glob('/build/{app,content}/**/index.json', { query: '?url' });
/**
 * Maps a folder's name to its full path: '/build/content/some_12/index.json' gives 'some_12' and
 * '/build/content/some_12'.
 */
const folders = new Map(
  Object.keys(places)
    .map((path) => path.split('/').slice(0, -1))
    .map((way) => [way.at(-1) ?? '', way.join('/')]),
);

/**
 * Only bundles whose folder name begins like this are loaded before the game starts.
 */
const needed = /^(gameassets_(common|config|views_board)|remote_merge_init)/;

/**
 * Reads packaged files from where the build put them, since the engine asks only by folder name.
 */
class BenchHost extends BrowserHost {
  override readPackaged(path: string): Promise<HttpReply> {
    // Expects a folder and one file name; further parts of the path would be dropped.
    const [folder = '', file] = path.split('/');
    return super.readPackaged(`${folders.get(folder)}/${file}`);
  }
}

async function load<T extends AssetType>(type: T, name: string): Promise<AssetValues[T]> {
  for (const bundle of bundles.all) {
    // Compares only the end of the path, so a short name is enough. If several assets match, the
    // first one in bundle order is taken.
    const path = bundle.paths(type).find((one) => `${bundle.folder}/${one}`.endsWith(name));
    if (path !== undefined) return (await bundle.load(path, type)).value;
  }
  throw new Error(`There is no ${type} "${name}".`);
}

async function measure(): Promise<Record<string, number>> {
  const canvas = document.querySelector('canvas') as HTMLCanvasElement;
  const host = new BenchHost({ canvas, name: 'bench', packageUrl: '' });
  await startEngine(host);
  for (const folder of folders.keys()) {
    if (!needed.test(folder)) continue;
    // The version follows the last underscore, as names contain underscores too:
    // 'gameassets_views_board_12' splits into 'gameassets_views_board' and '12'.
    const end = folder.lastIndexOf('_');
    await bundles.load({ name: folder.slice(0, end), version: folder.slice(end + 1) });
  }
  await startGame({ load });
  // The game has loaded these before it shows anything.
  await load('atlas', 'init/icon_merge_items');
  await load('prefab', 'board-2/game_board');
  const found: Record<string, number> = {};
  // Advances the game by a fixed sixtieth of a second, however long the work really takes.
  const step = (): void => clock.step(1 / 60);

  // The first round opens the board once and destroys it. The second shows what opening costs when
  // that has already happened, and keeps its board for the other measurements.
  for (const round of [1, 2]) {
    const start = performance.now();
    const board = await openBoard(stage.root, load);
    board.node.setPosition(stage.size.width / 2, stage.size.height / 2);
    step();
    // Covers creating the board, placing it and its first frame.
    found[`open${round}`] = performance.now() - start;
    if (round === 2) {
      fillBoard(board);
      step();
      // Hints would otherwise add their own animation to the figure for a board at rest.
      board.hints.stop();
      found.still = await frameTime(step);
      found.changed = await frameTime(() => board.changed());

      const [itemView] = board.cells
        .filter(({ grid }) => grid.freeItem)
        .map((cell) => cell.itemView);
      // Starts the hop again at frames 0, 10, 20 and so on, so that the animation keeps running
      // throughout.
      found.hint = await frameTime((index) => {
        if (index % 10 === 0) itemView?.play('hop');
        step();
      });

      const from = pointOf(board, 2, 3);
      // Turns stage units into host pixels, with y counted from the top. At a height of 800 and a
      // scale of 2, y = 100 becomes 1400.
      const send = (event: 'pointer-down' | 'pointer-move', x: number, y: number): void => {
        const { scale, size } = stage;
        host.events.emit(event, 1, x * scale, (size.height - y) * scale);
      };
      // The press must come before the moves, or they wouldn't drag anything.
      send('pointer-down', from.x, from.y);
      found.drag = await frameTime((index) => {
        send(
          'pointer-move',
          from.x + 250 * Math.sin(index / 20),
          from.y + 200 * Math.cos(index / 31),
        );
        step();
      });
    } else board.node.destroy();
  }
  return found;
}

// Holds the promise rather than the figures, so whoever reads it has to await it. It rejects if a
// step fails.
window.found = measure();
