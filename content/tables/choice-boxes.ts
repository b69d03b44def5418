import { itemIdOf } from './chain';
import { choiceBox, kitchen, needlework, tools, tree } from './main-chains';
import type { Tables } from './rows';

/**
 * Items that a choice box can contain, all of which merge into producers. The box offers three of
 * them. In the rare box, they are one level higher.
 */
export const choiceBoxContents = (boxLevel: number) =>
  [tree, kitchen, needlework, tools].map((of) => [of, boxLevel + 2] as const);

export const choiceBoxes = {
  selectedChests: choiceBox.items
    .flatMap(({ id, level }) =>
      choiceBoxContents(level).map((part) => ({ chestId: id, chestItem: itemIdOf(...part) })),
    )
    .map((row, index) => ({ id: String(1310001 + index), ...row })),
} satisfies Tables;
