import { expect, test } from 'vitest';
import { itemOf } from './chain';
import { cardBox, gift, star } from './main-chains';
import { mainItems } from './main-items';

test('stars come out of gift boxes, and not out of card boxes', () => {
  const sources = mainItems.mergelines.find(({ id }) => id === star.id)?.source;
  expect(sources).toContain(itemOf(gift, 3));
  expect(sources).not.toContain(itemOf(cardBox, 2));
});
