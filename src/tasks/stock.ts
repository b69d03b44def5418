import type { BoardData } from '../board/model/board-data';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import type { WareHouseGrid } from '../player/user-unclaimed-item-model';

/** Where a wanted item is: in a cell of the board, or in the warehouse. */
export type ItemSource = { readonly itemId: string } & (
  | { readonly grid: GameBoardGrid }
  | { readonly slot: WareHouseGrid }
);

/** All items that can be delivered at this moment. */
export class Stock {
  /** The board's before the warehouse's. */
  private readonly sources = new Map<string, ItemSource[]>();

  constructor({ gameBoard }: BoardData, slots: readonly WareHouseGrid[]) {
    // An item that carries a balloon goes last: the balloon is worth more while it stays.
    const carriers: GameBoardGrid[] = [];
    for (const grid of gameBoard.boardGrids) {
      const { freeItem } = grid;
      if (freeItem?.payload.balloon) carriers.push(grid);
      else if (freeItem) this.add({ itemId: freeItem.itemId, grid });
    }
    for (const grid of carriers) this.add({ itemId: grid.freeItem?.itemId ?? '', grid });
    for (const slot of slots) if (slot.itemData) this.add({ itemId: slot.itemData.id, slot });
  }

  /** Where each wanted item is. None serves twice in one order; other orders may want the same. */
  findSources(wanted: readonly string[]): (ItemSource | undefined)[] {
    return wanted.map((itemId, index) => {
      const earlier = wanted.slice(0, index).filter((other) => other === itemId).length;
      return this.sources.get(itemId)?.[earlier];
    });
  }

  private add(source: ItemSource): void {
    const others = this.sources.get(source.itemId);
    if (others) others.push(source);
    else this.sources.set(source.itemId, [source]);
  }
}
