import { ItemFactory } from '../board/model/item-factory';
import { GameBoardView } from '../board/view/game-board-view';
import type { Point } from '../engine';
import type { TaskBottom } from './task-bottom';
import type { Delivery } from './task-manager';

/** How large a thing is when it reaches the counter. */
const ON_COUNTER = 0.7;

/** Things fly to the stall, and presents from it. All of them are where they belong already. */
export function showDelivery(
  { boardType, taken, gifts }: Delivery,
  stall: TaskBottom,
  unclaimedPoint: Point,
): void {
  const board = GameBoardView.of(boardType);
  if (!board?.isActive()) return;
  // What comes from the warehouse comes from the lower right, where its door is.
  const door = { x: board.node.width, y: 0 };
  const arrivals = taken.map(async ({ item, grid }, index) => {
    if (!item) return;
    const from = grid?.center ?? door;
    await board.moves.showTaken(item, from, stall.slotPoint(index), ON_COUNTER);
    stall.receive(index);
  });
  const counter = board.toBoard(stall.rewardPoint);
  for (const { itemId, grid } of gifts) {
    const item = grid?.item ?? ItemFactory.createItem(itemId);
    if (item && grid) board.moves.showPut({ item, putGrid: grid }, counter);
    else if (item) {
      void Promise.all(arrivals).then(() => board.moves.showTaken(item, counter, unclaimedPoint));
    }
  }
  board.changed();
}
