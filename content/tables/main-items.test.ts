import { expect, test } from 'vitest';
import { type Chain, itemIdOf } from './chain';
import { cardBox, gift, snack, star, tree } from './main-chains';
import { mainItems } from './main-items';

const sourcesOf = (chain: Chain) => mainItems.mergelines.find(({ id }) => id === chain.id)?.source;

test('stars come out of gift boxes, and not out of card boxes', () => {
  expect(sourcesOf(star)).toContain(itemIdOf(gift, 3));
  expect(sourcesOf(star)).not.toContain(itemIdOf(cardBox, 2));
});

test("the cat's food comes with what a producer makes", () => {
  expect(sourcesOf(snack)).toContain(itemIdOf(tree, 4));
  expect(sourcesOf(snack)).not.toContain(itemIdOf(tree, 1));
});
