import type { BaseItem } from './base-item';
import type { GameBoardGrid } from './game-board-grid';
import { BornActionResult, type BornActivityType, type ExtraBornType } from './item-define';
import type { PutResult } from './move-items';

/** What came of using an item. All that it names is where it belongs already. */
export interface BornResult {
  readonly actionResult: BornActionResult;
  /** Where the item that was used lies, or lay. */
  readonly bornGrid: GameBoardGrid;
  /** False for a producer that acted by itself: live events don't count those. */
  readonly byTap: boolean;
  /** The item that was used. */
  readonly source: BaseItem | null;
  /** It is gone. */
  readonly disappear: boolean;
  /** It is a box that has to be opened first. */
  readonly unlockBox: boolean;
  readonly resourceInfo: { readonly type: number; readonly count: number } | null;
  /** The product. */
  bornItem: BaseItem | null;
  /** The product, what the producer left behind, and extras: in the order in which they came. */
  readonly puts: BornPut[];
  readonly activityDatas: BornActivityData[];
  readonly audio: string | null;
}

export interface BornPut extends PutResult {
  readonly type: ExtraBornType;
}

/** Something of a live event that came with a product. */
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
