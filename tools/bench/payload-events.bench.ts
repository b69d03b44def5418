/*
 * Measures what the butterfly and balloon events add to a merge, and how fast the balloon's pass
 * window opens. Both events are started together while the module loads, so each merge has to
 * serve the two at once. The merge figure is a mean over one long loop, not a median of single
 * times.
 */
import '../../src/engine/host/node/environment';
import { itemOf } from '../../content/tables/chain';
import { flower } from '../../content/tables/main-chains';
import { runActivities } from '../../src/activities/run-activities';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { mergeBoardGridWith } from '../../src/board/model/merge-items';
import { BalloonController } from '../../src/events/balloon/balloon-controller';
import { ButterFlyController } from '../../src/events/butterfly/butter-fly-controller';
import { Form } from '../../src/events/common/payload/carriers';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { type Measurements, ms } from './measure';
import { startUndrawn, timeToOpen } from './window-figures';

const MERGES = 2000;

await startUndrawn();
const events = [ButterFlyController.instance, BalloonController.instance];
runActivities(...events.map(({ activityType }) => activityType));

/** Each one rolls for both payloads, and collects both. */
function timeOfMerge(): number {
  const board = BoardController.getCurBoardData() as BoardData;
  const [from, to] = board.gameBoard.boardGrids as [GameBoardGrid, GameBoardGrid];
  const start = performance.now();
  for (let count = 0; count < MERGES; count++) {
    // The merge changes both cells, so they get new items of the same kind every round.
    for (const grid of [from, to]) grid.item = ItemFactory.createItem(itemOf(flower, 3));
    // Only the item in `from` carries payloads, one from each event, so a merge has both to
    // collect.
    for (const { carriers } of events) if (from.item) carriers.put(from.item, Form.Normal);
    mergeBoardGridWith(board, from, to);
  }
  // Creating the items and attaching the payloads is included. A loop of 300 ms gives 300 / 2000 =
  // 0.15 ms per merge, within the goal of 0.2.
  return (performance.now() - start) / MERGES;
}

export const measurements: Measurements = {
  "the balloon's pass opens, once its bundle is there": async () =>
    ms(await timeToOpen(passWindowOf('balloon')), 150),
  'a merge with a butterfly and a balloon': async () => ms(timeOfMerge(), 0.2),
};
