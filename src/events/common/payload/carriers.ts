import type { BaseItem } from '../../../board/model/base-item';
import { BoardController } from '../../../board/model/board-controller';
import type { BoardData } from '../../../board/model/board-data';
import { BoardType } from '../../../board/model/game-board-define';
import type { GameBoardGrid } from '../../../board/model/game-board-grid';
import { ItemHelper } from '../../../board/model/item-helper';
import { BalloonPayload, ButterFlyPayload } from '../../../board/model/item-payload';
import { wareHouse } from '../../../board/model/ware-house';
import type { pbMsg } from '../../../protocol/messages';

/**
 * The kinds of payload (event points that an item carries), with the values that `BalloonType` and
 * `ButterFlyType` have in common. A rare payload has a countdown.
 */
export enum PayloadForm {
  Normal = 1,
  Binge = 2,
  Rare = 3,
}

export interface Carrier {
  readonly grid: GameBoardGrid;
  readonly item: BaseItem;
}

/** The boards on which a merge can put event points on the new item. */
export const payloadBoards: readonly BoardType[] = [BoardType.MAIN, BoardType.CUP];

const worthColumns = { balloon: 'ballnum', butterFly: 'butterflynum' } as const;

/**
 * Finds the items that carry the points of one event (a payload), or could carry them, on the
 * boards and in the warehouse.
 */
export class Carriers {
  constructor(private readonly slot: keyof typeof worthColumns) {}

  get boards(): BoardData[] {
    return BoardController.allBoards.filter(({ boardType }) => payloadBoards.includes(boardType));
  }

  payloadOf({ payload }: BaseItem): BalloonPayload | ButterFlyPayload | null {
    return this.slot === 'balloon' ? payload.balloon : payload.butterFly;
  }

  carriedFormOf(item: BaseItem): PayloadForm | undefined {
    return (this.payloadOf(item)?.type as number) || undefined;
  }

  /**
   * Returns how many event points a payload on this item is worth. They are taken from the event's
   * pool, and count for the event's pass when the player collects them.
   */
  payloadPointsFor({ itemConfig }: Pick<BaseItem, 'itemConfig'>): number {
    return itemConfig[worthColumns[this.slot]] ?? 0;
  }

  putPayloadOn(item: BaseItem, form: PayloadForm): void {
    if (this.slot === 'balloon') item.payload.balloon = new BalloonPayload(form as number);
    else item.payload.butterFly = new ButterFlyPayload(form as number);
  }

  removePayload(item: BaseItem): void {
    item.payload[this.slot] = null;
  }

  /**
   * Returns the items on the board that carry a payload of this form, or of any form if it is
   * omitted. Leaves out items that are covered or sealed.
   */
  carriersOn(board: BoardData, form?: PayloadForm): Carrier[] {
    return cellsWithFreeItem(board, (item) => matches(this.carriedFormOf(item), form));
  }

  /**
   * Returns the items on the board that could carry a payload and have none. Leaves out items that
   * are covered or sealed.
   */
  emptyCarriersOn(board: BoardData): Carrier[] {
    return cellsWithFreeItem(
      board,
      (item) => !this.carriedFormOf(item) && this.payloadPointsFor(item) > 0,
    );
  }

  storedCarriers(form?: PayloadForm): pbMsg.BoardItem[] {
    return wareHouse.allSlots
      .map(({ itemData }) => itemData)
      .filter((item): item is pbMsg.BoardItem => matches(item?.payload?.[this.slot]?.type, form));
  }

  /**
   * Removes the payloads of all items in the warehouse, or only those of this form. Returns the
   * event points that they contained.
   */
  removePointsFromWarehouse(form?: PayloadForm): number {
    let worth = 0;
    for (const { id, payload } of this.storedCarriers(form)) {
      const itemConfig = ItemHelper.itemConfigForId(id);
      if (itemConfig) worth += this.payloadPointsFor({ itemConfig });
      if (payload) payload[this.slot] = null;
    }
    return worth;
  }
}

const matches = (found: number | undefined, wanted: PayloadForm | undefined): boolean =>
  wanted ? found === wanted : Boolean(found);

function cellsWithFreeItem({ gameBoard }: BoardData, fits: (item: BaseItem) => boolean): Carrier[] {
  const found: Carrier[] = [];
  for (const grid of gameBoard.boardGrids) {
    const { item } = grid;
    if (item && fits(item) && grid.freeItem) found.push({ grid, item });
  }
  return found;
}
