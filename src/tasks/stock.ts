import type { BoardData } from '../board/model/board-data';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import type { WareHouseGrid } from '../player/user-unclaimed-item-model';

/** The place of a wanted item: a cell of the board, or a slot of the warehouse. */
export type ItemPlace = { readonly itemId: string } & (
  | { readonly grid: GameBoardGrid }
  | { readonly slot: WareHouseGrid }
);

/** All items that the player can deliver at this moment. */
export class Stock {
  /** The places of each item, by its id. Cells of the board come before the warehouse. */
  private readonly places = new Map<string, ItemPlace[]>();

  constructor({ gameBoard }: BoardData, slots: readonly WareHouseGrid[]) {
    // Items with a balloon are taken last, because the player gains more if the balloon stays on
    // the board for now.
    const carriers: GameBoardGrid[] = [];
    for (const grid of gameBoard.boardGrids) {
      const { freeItem } = grid;
      if (freeItem?.payload.balloon) carriers.push(grid);
      else if (freeItem) this.add({ itemId: freeItem.itemId, grid });
    }
    for (const grid of carriers) this.add({ itemId: grid.freeItem?.itemId ?? '', grid });
    for (const slot of slots) if (slot.itemData) this.add({ itemId: slot.itemData.id, slot });
  }

  /**
   * Returns the place of each wanted item, or undefined for a missing one. No item is used twice
   * for the same order, but different orders may use the same item.
   */
  findPlaces(wanted: readonly string[]): (ItemPlace | undefined)[] {
    return wanted.map((itemId, index) => {
      const earlier = wanted.slice(0, index).filter((other) => other === itemId).length;
      return this.places.get(itemId)?.[earlier];
    });
  }

  private add(place: ItemPlace): void {
    const others = this.places.get(place.itemId);
    if (others) others.push(place);
    else this.places.set(place.itemId, [place]);
  }
}
