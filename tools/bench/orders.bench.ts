/*
 * Measures merges, deliveries and the scrolling of the order strip in a game that runs on the
 * picture tools' host. Host, stage, content and game are set up once while the module loads, each
 * building on the one before. The measurements then run on demand and share that board and stage.
 * The last one closes the stage, after the screen is open.
 */
import '../../src/engine/host/node/environment';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { loadItemSprite } from '../../src/board/model/item-sprites';
import { mergeBoardGridWith } from '../../src/board/model/merge-items';
import { clock, Node, ScrollView, setHost, stage } from '../../src/engine/index';
import { PlayerManager } from '../../src/player/player-manager';
import { TaskManager } from '../../src/tasks/task-manager';
import { loadAsset, PictureHost } from '../picture/content';
import { startGame } from '../picture/open-game';
import { openOrders, openScreen } from '../picture/scenes/orders';
import { type Measurements, ms, timeOf } from './measure';

const host = new PictureHost({ width: 750, height: 1624 });
setHost(host);
await stage.open();
await host.openContent();
const root = new Node('root').setSize(750, 1624);
stage.root.addChild(root);
const context = { root, load: loadAsset };
await startGame(context);
openOrders();

/** Delivers whatever comes; the time in which its items are made doesn't count. */
async function deliver(): Promise<number> {
  const manager = TaskManager.instance;
  const grids = BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];
  const times: number[] = [];
  // Each round takes the first open order, whichever it is, so the orders may differ in size. The
  // median evens that out.
  for (let round = 0; round < 300; round++) {
    const [task] = manager.getAllDoingTasks(BoardType.MAIN);
    if (!task) throw new Error('No order is open.');
    for (const { goodId } of task.taskItems) {
      // An item that finds no empty cell is left out. The delivery may then lack it, and the check
      // below stops the run instead of recording a wrong time.
      const grid = grids.find(({ isEmpty }) => isEmpty);
      if (grid) grid.item = ItemFactory.createItem(goodId);
    }
    const start = performance.now();
    const delivery = manager.deliver(task, BoardType.MAIN, { x: 0, y: 0 });
    // The forced sync is inside the timed part, so saving counts towards the goal of 1 ms.
    PlayerManager.forceSync();
    times.push(performance.now() - start);
    if (!delivery) throw new Error('Something was missing.');
    // Lets promise callbacks that are already queued run between rounds, outside the timed part.
    await null;
  }
  // Index 150 of 300 sorted times is the median.
  return times.sort((a, b) => a - b)[150] ?? 0;
}

/** Two equal items become one, with all that comes along. */
function merge(): number {
  const board = BoardController.boardDatas.get(BoardType.MAIN);
  const [from, to] = board?.gameBoard.boardGrids ?? [];
  if (!board || !from || !to) throw new Error('There is no board.');
  const times: number[] = [];
  for (let round = 0; round < 500; round++) {
    // Both cells are filled again each round, because a merge uses up the two items.
    from.item = ItemFactory.createItem(MERGED);
    to.item = ItemFactory.createItem(MERGED);
    const start = performance.now();
    const merged = mergeBoardGridWith(board, from, to);
    times.push(performance.now() - start);
    if (!merged) throw new Error(`Nothing comes of two ${MERGED}.`);
  }
  // Index 125 of 500 is the lower quartile, unlike the median used for deliveries.
  return times.sort((a, b) => a - b)[125] ?? 0;
}

/**
 * Stands below `merge`, which works because `merge` is first called after the whole module has
 * loaded.
 */
const MERGED = '10051';

export const measurements: Measurements = {
  'a merge, decided': () => ms(merge(), 0.1),
  'a delivery, decided and saved': async () => ms(await deliver(), 1),
  'scrolling the strip, script of a frame': async () => {
    openOrders();
    const strip = await openScreen(context);
    await loadItemSprite('10051');
    // 90 steps of 1/60 make 1.5 seconds, in which opening motions can play before the timing
    // begins.
    for (let frame = 0; frame < 90; frame++) clock.step(1 / 60);
    // A canvas without a graphics chip says nothing about phones.
    stage.close();
    const scroll = strip.node.component(ScrollView);
    let x = 0;
    // The position advances by 7 and wraps at 200, from 196 to 3, so every run really moves the
    // strip.
    const value = await timeOf(() => {
      x = (x + 7) % 200;
      scroll.scrollTo({ x });
      clock.step(1 / 60);
    }, 600);
    return ms(value, 1);
  },
};
