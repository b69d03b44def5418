import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { canMergeWith } from '../../board/model/merge-items';
import { wareHouse } from '../../board/model/ware-house';
import { distance, type Point } from '../../engine';
import type { GuideData } from '../guide-data';
import { itemPanel, shownBoard } from '../locations/board-locations';
import type { GuideAction, GuideActionKind } from '../ports';
import { centerOf } from '../tutorial-defines';
import { tapAction } from './tap-action';

/** An item that is let go this near to the middle of its goal gets there. */
const REACH = 90;

function pointAt({ shapes }: GuideData, index: number): Point | undefined {
  const shape = shapes[index];
  return shape ? centerOf(shape) : undefined;
}

function cellAt(guide: GuideData, index = 0): GameBoardGrid | undefined {
  const [board, point] = [shownBoard(), pointAt(guide, index)];
  return point && board?.cellAt(board.toBoard(point))?.grid;
}

/**
 * A drag from the first target to the second, or the other way where `isMutual`. The board plays it
 * as any other drag; an item that is dropped elsewhere goes back.
 */
export function dragAction(guide: GuideData, isMutual = false): GuideAction {
  let from = -1;
  const board = shownBoard;
  const putBack = () => {
    if (from >= 0) board()?.drag.onTouchLost();
    from = -1;
  };
  const onBoard = (point: Readonly<Point>) => board()?.toBoard(point) ?? point;
  return {
    onTutorialPress(point) {
      const holds = (index: number) =>
        guide.isLocationInsideRectAtIndex(point, index) && cellAt(guide, index)?.freeItem;
      from = holds(0) ? 0 : isMutual && holds(1) ? 1 : -1;
      // The hole is a little larger than its cell.
      if (from >= 0) board()?.drag.onPress(onBoard(pointAt(guide, from) ?? point));
    },
    onTutorialDragStart: (start) => from >= 0 && board()?.drag.onDragStart(onBoard(start)),
    onTutorialDragMove: (_, point) => from >= 0 && board()?.drag.onDragMove(onBoard(point)),
    onTutorialDragEnd(_, end) {
      const [cell, start, goal] = [
        cellAt(guide, from),
        pointAt(guide, from),
        pointAt(guide, 1 - from),
      ];
      if (!cell || !start || !goal || distance(end, goal) > Math.min(REACH, distance(end, start))) {
        putBack();
        return;
      }
      const { item } = cell;
      from = -1;
      board()?.drag.onDragEnd(onBoard(goal));
      // The finger may have pushed a bubble that floated over the item.
      if (cell.item !== item) guide.execute(() => true);
    },
    onTutorialTouch: putBack,
    onTutorialTouchLost: putBack,
  };
}

/** A tap action on the cell that is the step's first target. */
const cellAction =
  (effect: (cell: GameBoardGrid, ...args: string[]) => unknown): GuideActionKind =>
  (guide, ...args) =>
    tapAction(() => {
      const cell = cellAt(guide);
      return cell !== undefined && effect(cell, ...args);
    })(guide);

export const boardActions = {
  /** The producer gives this item, whatever its luck. */
  BoardBornAction: cellAction((cell, itemId) => {
    shownBoard()?.selectBoardGrid(cell);
    return shownBoard()?.taps.use(cell, itemId);
  }),

  BoardMergeAction: (guide) => ({
    ...dragAction(guide, true),
    satisfy() {
      const [item, other] = [cellAt(guide, 0)?.freeItem, cellAt(guide, 1)?.item];
      return !!item && !!other && canMergeWith(item, other);
    },
  }),

  BoardPutIntoWareAction: (guide) => ({
    ...dragAction(guide),
    satisfy() {
      const item = cellAt(guide)?.freeItem;
      return !!item && !wareHouse.isFull && wareHouse.refusalFor(item) === null;
    },
  }),

  /** As on the board itself: one tap selects the item, the next one uses it. */
  BoardUseResourceItemAction: (guide) => ({
    onTutorialTouch(point) {
      const [board, cell] = [shownBoard(), cellAt(guide)];
      if (!board || !cell || !guide.isLocationInsideRectAtIndex(point, 0)) return;
      if (board.selectItem === cell) guide.execute(() => board.taps.use(cell));
      else board.selectBoardGrid(cell);
      board.cellOf(cell).bounce();
    },
  }),

  /** With "0" the panel's offer is free. */
  SelectBoardItemAction: cellAction((cell, flag) =>
    shownBoard()?.selectBoardGrid(cell, flag === '0'),
  ),

  SelectBubbleAction: (guide) => ({
    satisfy: () => !!shownBoard()?.boardData.gameBubbles.length,
    ...tapAction(() => {
      const bubble = shownBoard()?.boardData.gameBubbles[0];
      // It must not burst while the player reads; the guide's end lets it go on.
      bubble?.pause();
      return bubble !== undefined && shownBoard()?.selectBubble(bubble);
    })(guide),
  }),

  BoardUnlockAction: tapAction(() => itemPanel()?.onNoviceUnlock()),
  BoardSpeedUpAction: tapAction(() => itemPanel()?.onNoviceSpeedUp()),
} satisfies Record<string, GuideActionKind>;
