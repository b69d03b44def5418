import { expect, test } from 'vitest';
import { type Chain, itemIdOf } from './chain';
import { cardBox, gift, snack, star, tree } from './main-chains';
import { mainItems } from './main-items';

const sourcesOf = (chain: Chain) => mainItems.mergelines.find(({ id }) => id === chain.id)?.source;

test('the source of stars includes gift boxes, but no card boxes', () => {
  expect(sourcesOf(star)).toContain(itemIdOf(gift, 3));
  expect(sourcesOf(star)).not.toContain(itemIdOf(cardBox, 2));
});

test("the source of the cat's food includes producers, but no items that can't produce yet", () => {
  expect(sourcesOf(snack)).toContain(itemIdOf(tree, 4));
  expect(sourcesOf(snack)).not.toContain(itemIdOf(tree, 1));
});
