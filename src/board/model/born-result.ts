import type { BaseItem } from './base-item';
import type { GameBoardGrid } from './game-board-grid';
import { BornActionResult, type BornActivityType, type ExtraBornType } from './item-define';
import type { PutResult } from './move-items';

/**
 * Result of using an item. The board has changed already: every item in this result is in its final
 * place.
 */
export interface BornResult {
  readonly actionResult: BornActionResult;
  /** Cell of the used item, even if the item has left it. */
  readonly bornGrid: GameBoardGrid;
  /** False if the producer acted on its own. Live events don't count its products then. */
  readonly byTap: boolean;
  /** The item that was used. */
  readonly source: BaseItem | null;
  /** Whether the used item is gone. */
  readonly disappear: boolean;
  /** Whether nothing happened because the item is a box that the player has to open first. */
  readonly unlockBox: boolean;
  readonly resourceInfo: { readonly type: number; readonly count: number } | null;
  /** The product. Live events may replace it before it is put on the board. */
  bornItem: BaseItem | null;
  /**
   * Everything that was put on the board, in this order: what a used-up producer left behind, the
   * product, and extra items.
   */
  readonly puts: BornPut[];
  readonly activityDatas: BornActivityData[];
  readonly audio: string | null;
}

export interface BornPut extends PutResult {
  readonly type: ExtraBornType;
}

/** An addition of a live event to a product, such as fireflies. */
export interface BornActivityData {
  readonly type: BornActivityType;
  readonly count: number;
}

export function bornResult(bornGrid: GameBoardGrid, fields: Partial<BornResult>): BornResult {
  return {
    actionResult: BornActionResult.Success,
    bornGrid,
    byTap: true,
    source: bornGrid.item,
    disappear: false,
    unlockBox: false,
    resourceInfo: null,
    bornItem: null,
    puts: [],
    activityDatas: [],
    audio: null,
    ...fields,
  };
}
