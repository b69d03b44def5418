import { itemIdOf } from './chain';
import { choiceBox, kitchen, needlework, tools, tree } from './main-chains';
import type { Tables } from './rows';

/**
 * Parts of producers that a choice box can contain. It offers three of them. The rare box contains
 * parts that are one level higher.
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
