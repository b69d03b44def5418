/*
 * Turns three items into rows that share one chest id; their order sets the row ids, so `saw` gets
 * 1310002.
 */
import { itemOf } from './chain';
import { hourglass, saw, wand } from './main-chains';
import type { Tables } from './rows';

export const store = {
  selectedChests: [itemOf(wand, 1), itemOf(saw, 1), itemOf(hourglass, 1)].map(
    (chestItem, index) => ({
      id: String(1310001 + index),
      chestId: '10249',
      chestItem,
    }),
  ),
} satisfies Tables;
