import { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemState } from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { MergeItemModel } from '../../src/config/models';
import type { Node, Point } from '../../src/engine/index';
import type { SceneContext } from './scene';

/** Opens the board of a new player, without the rest of the screen. */
export async function openBareBoard(
  parent: Node,
  load: SceneContext['load'],
  type: BoardData['boardType'] = BoardType.MAIN,
): Promise<GameBoardView> {
  const prefab = await load('prefab', 'board-2/game_board');
  const view = new GameBoardView();
  view.boardData = new BoardData(type);
  const node = prefab.instantiate();
  parent.addChild(node);
  view.bindNode(node);
  view.onOpen();
  // The items on the board have their pictures as soon as this atlas is loaded.
  await load('atlas', 'init/icon_merge_items');
  return view;
}

/**
 * The items of a player who is far into the game, from the top row down. "~" marks a sealed item,
 * and "?" a covered one.
 */
const advancedBoard = `
  ?            ?            ?          ?           ?           ?            ?
  ?            ~flower3     ?          ~dessert1   ?           ~meal1       ?
  ~tree2       flower2      ~flower4   dessert1    dessert2    ~dessert3    ?
  ?            flower2      tree4      dessert1    dessert1    tea4         ~clothes2
  ~fruit1      fruit2       power2     kitchen4    wood3       fruit5       meal2
  ?            ~fruit3      fruit1     star3       fruit1      dessert7     ~clothes1
  ?            fruit4       ~tools3    tools6      power1      ~tea6        ?
  ?            ?            ~fruit2    gift2       ~tools2     ?            ?
  ?            ?            ?          ~tools4     ?           ?            ?
`;

export function fillWithAdvancedBoard(board: GameBoardView): void {
  const lines = advancedBoard.trim().split('\n').reverse();
  for (const [y, line] of lines.entries()) {
    for (const [x, entry] of line.trim().split(/\s+/).entries()) {
      const [, mark, name] = /^([?~]?)(\w*)$/.exec(entry) ?? [];
      const item = ItemFactory.createItem(itemIdNamed(name || 'flower1'));
      if (!item) throw new Error(`There is no item for "${entry}".`);
      if (mark) item.state = mark === '?' ? ItemState.Invisible : ItemState.Sealed;
      gridAt(board, x, y).item = item;
    }
  }
  board.showChanges();
}

export function gridAt({ boardData }: GameBoardView, x: number, y: number): GameBoardGrid {
  const grid = boardData.gameBoard.gridAt({ x, y });
  if (!grid) throw new Error(`There is no cell ${x}, ${y}.`);
  return grid;
}

export const screenPointOfCell = (board: GameBoardView, x: number, y: number): Point =>
  board.toScreen(gridAt(board, x, y).center);

/** Returns the id of an item by a short name. "flower3" is the third item of the flowers. */
export function itemIdNamed(name: string): string {
  const [, chain, level] = /^([a-z]+)(\d+)$/.exec(name) ?? [];
  const row = MergeItemModel.modelsArray.find(({ iconRes }) =>
    iconRes.endsWith(`_${chain}_${level}`),
  );
  if (!row) throw new Error(`There is no item "${name}".`);
  return row.id;
}
