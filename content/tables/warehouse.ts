import type { Plain, pbMsg } from '../../src/protocol/messages';
import { resource } from './kinds';
import type { Tables } from './rows';

type WarehouseRow = Plain<pbMsg.Warehouse>;

const open = 4;
/** Prices of the locked slots in diamonds, in the order in which they are bought. */
const prices = [10, 15, 20, 30, 40, 50, 60, 80, 100, 120, 150, 180];
/** Number of slots that come with a store card. The game recognises them by their `unlockType`. */
const forMembers = 5;

export const warehouse = {
  warehouses: [
    ...slotRows(1070001, Array(open).fill({ beginLock: 1, unlockType: resource.diamond })),
    ...slotRows(
      1070001 + open,
      prices.map((unlockprice) => ({ unlockType: resource.diamond, unlockprice })),
    ),
    ...slotRows(1070101, Array(forMembers).fill({ unlockType: resource.coin })),
  ],
} satisfies Tables;

function slotRows(firstId: number, rows: readonly WarehouseRow[]): WarehouseRow[] {
  return rows.map((row, index) => ({ id: String(firstId + index), ...row }));
}
