import { BoardType } from '../../board/model/game-board-define';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { OprType } from '../../board/model/item-offers';
import { BoxProduceItem } from '../../board/model/produce-item';
import { findGuideItemGrids, gridRectAt } from '../../board/view/board-queries';
import { GameBoardView } from '../../board/view/game-board-view';
import { findBoardPage } from '../../board/view/screens/board-page';
import { WareHouseViewController } from '../../board/view/screens/warehouse/ware-house-view-controller';
import { Entry } from '../../core/entry';
import { distance } from '../../engine';
import type { GuideLocation } from '../ports';
import { Circle, rectAround } from '../tutorial-defines';

const BUBBLE_RADIUS = 66;

export function shownBoard(): GameBoardView | undefined {
  const board = GameBoardView.getCurBoard();
  return board?.isActive() ? board : undefined;
}

const bottomView = (type = shownBoard()?.boardData.boardType) =>
  findBoardPage(type)?.view?.bottomView;

export const itemInfoPanel = () => bottomView()?.gameItemInfoView;

/**
 * Returns the areas of the cells that `choose` picks from all cells with this item. `choose`
 * receives the cells with movable items first.
 */
function itemCells(itemId: string, choose: (cells: GameBoardGrid[]) => readonly GameBoardGrid[]) {
  const board = shownBoard();
  if (!board) return null;
  const cells = choose(findGuideItemGrids(board.boardData, itemId));
  return cells.flatMap(({ vector }) => gridRectAt(board, vector) ?? []);
}

/**
 * Returns two cells whose items can be merged: one with an item that can be moved, and the nearest
 * other one, if possible also with an item that can be moved.
 */
function findMergePair([from, ...others]: GameBoardGrid[]): GameBoardGrid[] {
  if (!from?.freeItem) return [];
  const free = others.filter(({ freeItem }) => freeItem);
  const [to] = (free.length > 0 ? free : others).sort(
    (a, b) => distance(a.center, from.center) - distance(b.center, from.center),
  );
  return to ? [from, to] : [];
}

/**
 * Returns the box that is being unlocked, because no other can be unlocked at the same time. If
 * there is none, returns a box that is still locked.
 */
function boxToOpen(cells: GameBoardGrid[]): GameBoardGrid[] {
  const boxIn = ({ freeItem }: GameBoardGrid) =>
    freeItem instanceof BoxProduceItem ? freeItem : undefined;
  const cell =
    cells.find((one) => boxIn(one)?.isUnlocking) ?? cells.find((one) => boxIn(one)?.isLockedBox);
  return cell ? [cell] : [];
}

export const boardLocations = {
  BoardGridLocation(x, y) {
    const board = shownBoard();
    return board && gridRectAt(board, { x: Number(x), y: Number(y) });
  },
  BoardGridItemLocation: (itemId, count = '1') =>
    itemCells(itemId, (cells) => cells.filter(({ freeItem }) => freeItem).slice(0, Number(count))),
  BoardGridAllItemsLocation: (itemId) => itemCells(itemId, (cells) => cells),
  BoardGridPairLocation: (itemId) => itemCells(itemId, findMergePair),
  BoardGridBoxLocation: (itemId) => itemCells(itemId, boxToOpen),

  BoardBubbleLocation() {
    const board = shownBoard();
    const bubble = board?.boardData.gameBubbles[0];
    return bubble && new Circle(board.toScreen(bubble.position), BUBBLE_RADIUS);
  },

  /**
   * `kind` is 1 for the button that unlocks a box, and 2 for the button that speeds something up.
   */
  BoardItemInfoLocation(kind) {
    const type = { 1: OprType.UNLOCK, 2: OprType.SPEED_UP }[Number(kind)];
    return type ? itemInfoPanel()?.getOperateBtnWorldRect(type) : null;
  },
  /** The button that opens the details of the selected item. */
  BoardItemDetailLocation() {
    const point = shownBoard()?.selectItem && itemInfoPanel()?.getItemDetailButtonWorldPosition();
    return point && rectAround(point, 116);
  },

  WareHouseLocation: () => shownBoard() && bottomView(BoardType.MAIN)?.getWareHouseRect(),
  /** The first item in the open warehouse. */
  WareHouseGridLocation() {
    const { view, isViewVisible } = Entry.require(WareHouseViewController);
    return isViewVisible && view?.isValid() ? view.getFirstItemRect() : null;
  },
} satisfies Record<string, GuideLocation>;
