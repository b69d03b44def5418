import { itemOf } from './chain';
import { choiceBox, hourglass, saw, wand } from './main-chains';
import type { Tables } from './rows';

/** What a player may pick from a choice box. */
export const choiceBoxes = {
  selectedChests: [wand, saw, hourglass].map((tool, index) => ({
    id: String(1310001 + index),
    chestId: itemOf(choiceBox, 1),
    chestItem: itemOf(tool, 1),
  })),
} satisfies Tables;
