import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { TapProduceItem } from '../../board/model/item-kinds';
import { canMergeWith } from '../../board/model/merge-items';
import { BoxProduceItem } from '../../board/model/produce-item';
import { wareHouse } from '../../board/model/ware-house';
import { Entry } from '../../core/entry';
import { distance, type Point } from '../../engine';
import type { GuideData } from '../guide-data';
import { GuideDirector } from '../guide-director';
import { itemInfoPanel, shownBoard } from '../locations/board-locations';
import type { GuideAction, GuideActionKind } from '../ports';
import { centerOf } from '../tutorial-defines';
import { tapAction } from './tap-action';

/**
 * An item that the player drops within this distance of the target's middle still reaches the
 * target.
 */
const DROP_RADIUS = 90;

function targetCenter({ shapes }: GuideData, index: number): Point | undefined {
  const shape = shapes[index];
  return shape ? centerOf(shape) : undefined;
}

function cellUnder(point: Readonly<Point> | undefined): GameBoardGrid | undefined {
  const board = shownBoard();
  return point && board?.cellAt(board.toBoard(point))?.grid;
}

export const targetCell = (guide: GuideData, index = 0): GameBoardGrid | undefined =>
  cellUnder(targetCenter(guide, index));

/**
 * Returns the cell whose item a finger at `point` may drag, and the index of the target that the
 * item has to reach. Returns null if nothing can be dragged there.
 */
export type Grab = (point: Readonly<Point>) => { cell?: GameBoardGrid; goal: number } | null;

/**
 * Lets the player drag an item to a target, like any other drag on the board. An item that is
 * dropped elsewhere goes back to its cell.
 */
export function createDragAction(guide: GuideData, grab: Grab): GuideAction {
  let held: { readonly cell: GameBoardGrid; readonly goal: number } | null = null;
  const drag = () => (held ? shownBoard()?.drag : undefined);
  const onBoard = (point: Readonly<Point>) => shownBoard()?.toBoard(point) ?? point;
  const cancelDrag = () => {
    drag()?.onTouchLost();
    held = null;
  };
  return {
    onTutorialPress(point) {
      const { cell, goal = 0 } = grab(point) ?? {};
      if (!cell?.freeItem) return;
      held = { cell, goal };
      // The finger may be outside the cell, because the hole in the overlay is a little larger.
      drag()?.startPressAt(cell.center);
    },
    onTutorialDragStart: (start) => drag()?.onDragStart(onBoard(start)),
    onTutorialDragMove: (_, point) => drag()?.onDragMove(onBoard(point)),
    onTutorialDragEnd(start, end) {
      const goal = held && targetCenter(guide, held.goal);
      if (!held || !goal || distance(end, goal) > Math.min(DROP_RADIUS, distance(end, start))) {
        cancelDrag();
        return;
      }
      const { cell } = held;
      const { item } = cell;
      drag()?.onDragEnd(onBoard(goal));
      held = null;
      // The step is done only if the item has left its cell. The finger may have pushed a bubble
      // that floated over the item instead.
      if (cell.item !== item) guide.runThenContinue(() => true);
    },
    onTutorialTouch: cancelDrag,
    onTutorialTouchLost: cancelDrag,
  };
}

const firstBubble = () => shownBoard()?.boardData.gameBubbles[0];

/** Creates an action that runs when the player taps the cell at the step's first target. */
const cellAction =
  (effect: (cell: GameBoardGrid, ...args: string[]) => unknown): GuideActionKind =>
  (guide, ...args) =>
    tapAction(() => {
      const cell = targetCell(guide);
      return cell !== undefined && effect(cell, ...args);
    })(guide);

export const boardActions = {
  /**
   * Makes the producer give this item, at no cost. If a step names several items, one tap gives them
   * all.
   */
  BoardBornAction: (guide, ...args) => ({
    ...cellAction((cell, itemId) => {
      shownBoard()?.selectBoardGrid(cell);
      return shownBoard()?.taps.giveLessonProduct(cell, itemId);
    })(guide, ...args),
    satisfy() {
      const [board, cell] = [shownBoard()?.boardData, targetCell(guide)];
      if (!board || !cell) return true;
      const hasRoom = board.gameBoard.validGridCount >= guide.actionTexts.length;
      return hasRoom && cell.freeItem instanceof TapProduceItem;
    },
  }),

  /** The player may drag either of the two items to the other. */
  BoardMergeAction: (guide) => ({
    ...createDragAction(guide, (point) => {
      const from = [0, 1].find((index) => guide.isLocationInsideRectAtIndex(point, index));
      return from === undefined ? null : { cell: targetCell(guide, from), goal: 1 - from };
    }),
    satisfy() {
      const [item, other] = [targetCell(guide, 0)?.freeItem, targetCell(guide, 1)?.item];
      return !!item && !!other && canMergeWith(item, other);
    },
  }),

  /**
   * The hole in the overlay shows several items, and the player may drag any of them to the
   * warehouse.
   */
  BoardPutIntoWareAction: (guide) => ({
    ...createDragAction(guide, (point) => ({ cell: cellUnder(point), goal: 1 })),
    satisfy() {
      const item = targetCell(guide)?.freeItem;
      return !!item && !wareHouse.isFull && wareHouse.storageRefusalTextKey(item) === null;
    },
  }),

  /** Works as on the board itself: the first tap selects the item, the next one uses it. */
  BoardUseResourceItemAction: (guide) => ({
    onTutorialTouch(point) {
      const [board, cell] = [shownBoard(), targetCell(guide)];
      if (!board || !cell || !guide.isLocationInsideRectAtIndex(point, 0)) return;
      if (board.selectItem === cell)
        guide.runThenContinue(() => board.taps.useOrStartOpening(cell));
      else board.selectBoardGrid(cell);
      board.cellOf(cell).bounce();
    },
  }),

  /**
   * Selects the item. With the flag "0", the item's panel then offers a free speed-up. If the item
   * is a box that is already being opened, the guide continues with `childGuide`, which doesn't ask
   * the player to open it.
   */
  SelectBoardItemAction: cellAction((cell, flag) => {
    const { item } = cell;
    if (flag === '0') Entry.require(GuideDirector).offerFreeSpeedUp(item);
    shownBoard()?.selectBoardGrid(cell);
    return item instanceof BoxProduceItem && item.isUnlocking ? 'child' : true;
  }),

  SelectBubbleAction: (guide) => ({
    satisfy: () => firstBubble() !== undefined,
    beforeShowTutorialPromise() {
      const bubble = firstBubble();
      return bubble && shownBoard()?.bubbleLayer.waitForArrival(bubble);
    },
    ...tapAction(() => {
      const bubble = firstBubble();
      return bubble !== undefined && shownBoard()?.selectBubble(bubble);
    })(guide),
  }),

  BoardUnlockAction: tapAction(() => itemInfoPanel()?.onNoviceUnlock()),
  BoardSpeedUpAction: tapAction(() => itemInfoPanel()?.onNoviceSpeedUp()),
} satisfies Record<string, GuideActionKind>;
