import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { Label, type Node, stage } from '../engine';
import { LoginTask } from '../platform/login/login-task';

export interface PageView {
  /** The middle of the first node that can be seen and has such a path, in the page's units. */
  where(path: string): { x: number; y: number } | null;
  /** What the label of that node says. */
  text(path: string): string | null;
  playerId(): string;
  /** What can be moved on the main board, by the names of the cells' nodes: { item_4_5: '10004' }. */
  items(): Record<string, string>;
}

export function viewOfPage(canvas: HTMLCanvasElement): PageView {
  return {
    where(path) {
      const found = findSeen(path);
      if (!found) return null;
      const { x, y, width, height } = found.worldBounds;
      const page = canvas.getBoundingClientRect();
      return {
        x: page.left + (x + width / 2) * stage.scale,
        y: page.top + (stage.size.height - y - height / 2) * stage.scale,
      };
    },
    text: (path) => findSeen(path)?.getComponent(Label)?.string ?? null,
    playerId: () => LoginTask.userData?.playerData.userId ?? '',
    items: () => {
      const board = BoardController.boardDatas.get(BoardType.MAIN);
      const grids = board?.gameBoard.boardGrids ?? [];
      return Object.fromEntries(
        grids.flatMap(({ freeItem, vector: { x, y } }) =>
          freeItem ? [[`item_${x + 1}_${y + 1}`, freeItem.itemId]] : [],
        ),
      );
    },
  };
}

function findSeen(path: string): Node | null {
  for (const node of stage.root.walk()) {
    const found = node.find(path);
    if (found?.activeInHierarchy) return found;
  }
  return null;
}
