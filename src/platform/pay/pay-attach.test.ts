/*
 * Checks that goods written for the customer service can be read back unchanged, and that foreign
 * texts neither throw nor yield known goods.
 */
import { expect, test } from 'vitest';
import { pbMsg } from '../../protocol/messages';
import { getPayAttachStr, readPayAttach } from './pay-attach';

test.each([
  [[], '{}'],
  [[{ type: 2, itemId: '', amount: 120 }], '{"rewards":[{"type":2,"item_id":"","amount":120}]}'],
  [
    ['7', '8'].map((itemId) => ({ type: 19, itemId, amount: 1 })),
    '{"rewards":[{"item_id":"19_7_1|19_8_1"}]}',
  ],
])(
  'writes the goods %o for the customer service as %s, and the server reads the same goods from that',
  (goods, text) => {
    const rewards = goods.map((good) => pbMsg.RewardItem.create(good));
    expect(getPayAttachStr({ rewards })).toBe(text);
    expect(readPayAttach(text)).toEqual(rewards);
  },
);

test.each(['', 'null', '{"rewards":7}', '{"rewards":[null,{"item_id":[]}]}'])(
  'finds no known goods in the foreign text %s',
  (text) => {
    // The two odd entries of the last text still produce rewards, but of type 0, so the test
    // filters instead of expecting an empty list.
    expect(readPayAttach(text).filter(({ type }) => type > 0)).toEqual([]);
  },
);
