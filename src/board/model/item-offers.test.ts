/*
 * Checks which offers the player gets for an item, in which order and at what price. Each case
 * puts one item on a board, brings it or a bubble into the wanted state, and compares the offers
 * as short texts. The ports for the player's level, the guide and the videos are stubbed, so the
 * results depend on the case alone.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { boardWith, cell, useSmallTables } from '../../../tests/support/small-tables';
import { attachDuringTest, stubSlot } from '../../core/stub-port';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { GameBoardBubble } from './game-board-bubble';
import { ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { OprType, offersFor } from './item-offers';
import { boardHooks, guideState, player, videoAvailability } from './ports';
import { ProduceItem } from './produce-item';

/**
 * Copied while the module loads, before `beforeEach` stubs anything, so that `afterEach` can put
 * these functions back.
 */
const neutral = { level: player.level, ...videoAvailability };

beforeEach(() => {
  useSmallTables({ wood3: { unlockPrice: 5, bubblePrice: 9 }, tree2: { cdTime: 7200 } });
  stubSlot(player, { level: () => 9 });
});
afterEach(() => {
  stubSlot(player, { level: neutral.level });
  Object.assign(videoAvailability, {
    canUnlock: neutral.canUnlock,
    canSpeedUp: neutral.canSpeedUp,
  });
});

const at = (board: BoardData): BaseItem => cell(board, '1,1').item!;
/**
 * Empties the store before calling `recover()`, because a speed-up is offered only while a
 * producer waits for its refill.
 */
const resting = (board: BoardData): BaseItem => {
  const item = at(board);
  if (item instanceof ProduceItem) {
    item.produceCount = 0;
    item.recover();
  }
  return item;
};
const sealed = (board: BoardData): BaseItem =>
  Object.assign(at(board), { state: ItemState.Sealed });
/**
 * The item lies in no cell; `offersFor` accepts it because the board finds its bubble. It is a
 * 'wood3' whatever the case puts in the cell, hence the price 9.
 */
const inBubble = (board: BoardData): BaseItem => {
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood3')!);
  board.addBubble(bubble);
  return bubble.item;
};

// The two flags are the free speed-up and the availability of videos. For 'tree2', 7200 seconds
// cost 40 diamonds, one per 180 seconds, and the video's 30 is minutes, as the countdown outlasts
// it. A video comes after diamonds for a speed-up but before them for an unlock.
test.each<[string, string, (board: BoardData) => BaseItem, boolean, boolean, string[]]>([
  ['goods', 'wood2', at, false, false, ['SALE free 2']],
  ['the only producer while it refills', 'tree3', resting, false, false, ['SPEED_UP diamonds 1']],
  ['the same by video', 'tree3', resting, false, true, ['SPEED_UP diamonds 1', 'SPEED_UP video 0']],
  [
    'a long refill by video',
    'tree2',
    resting,
    false,
    true,
    ['SPEED_UP diamonds 40', 'SPEED_UP video 30'],
  ],
  ['the same for a beginner', 'tree3', resting, true, true, ['SPEED_UP free 0']],
  ['a closed box', 'box1', at, false, true, ['UNLOCK free 0']],
  ['a sealed item', 'wood3', sealed, false, false, ['UNLOCK diamonds 5']],
  ['the same by video', 'wood3', sealed, false, true, ['UNLOCK video 0', 'UNLOCK diamonds 5']],
  ['a bubble', 'wood1', inBubble, false, false, ['UNLOCK diamonds 9']],
  ['nothing', 'star1', at, false, true, []],
])('offers the right deals for %s (%s)', (_, itemId, choose, isGift, hasVideos, expected) => {
  stubSlot(guideState, { hasFreeSpeedUp: () => isGift });
  stubSlot(videoAvailability, { canUnlock: () => hasVideos });
  stubSlot(videoAvailability, { canSpeedUp: () => hasVideos });
  const board = boardWith({ '1,1': itemId });
  const offers = offersFor(board, choose(board));
  // Shows `minutes` where it is set and the price otherwise, so a video that ends the countdown
  // reads 0.
  const words = offers.map(
    ({ type, by, price, minutes }) => `${OprType[type]} ${by} ${minutes ?? price}`,
  );
  expect(words).toEqual(expected);
});

test('a producer that needs no store offers no paid refill', () => {
  const board = boardWith({ '1,1': 'tree3' });
  const tree = resting(board);
  expect(offersFor(board, tree)).toHaveLength(1);
  // Attached between two calls for the same waiting tree, so only the hook can account for the
  // offer's disappearance.
  attachDuringTest(boardHooks.hasEndlessStoreNow, (itemId) => itemId === 'tree3');
  expect(offersFor(board, tree)).toEqual([]);
});
