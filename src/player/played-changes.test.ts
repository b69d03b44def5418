import { expect, test } from 'vitest';
import type { Plain, pbMsg } from '../protocol/messages';
import { findPlay } from './played-changes';
import { type Areas, type DataKey, encodeArea } from './record-areas';
import { ResourceType } from './resource-type';

type Items = readonly (string | null)[];

/** A board of two cells, the player's energy, and what else is known of all items. */
function recordOf([items, energy, more]: readonly [Items, number, object?]) {
  const producer = {
    produceCount: energy,
    produceSeed: items.filter(Boolean).length,
    ...more,
  };
  const grids = items.map((id, x) => ({ x, y: 0, item: id ? { id, ...producer } : null }));
  const resMap = [{ type: ResourceType.Power, value: energy }];
  return new Map<keyof pbMsg.UserData, Uint8Array>([
    ['boardData', encodeArea('boardData', { grids })],
    ['resourceData', encodeArea('resourceData', { resMap })],
  ]);
}

test.each([
  ['energy and a producer have recovered', [['hen', null], 5], [['hen', null], 6], false],
  ['a hen has laid an egg', [['hen', null], 5], [['hen', 'egg'], 5], false],
  ['a tap has brought an egg', [['coop', null], 5], [['coop', 'egg'], 4], true],
  ['two items were merged', [['egg', 'egg'], 5], [[null, 'chick'], 5], true],
  [
    'a box is being opened',
    [['box'], 5, { unlockState: 0 }],
    [['box'], 5, { unlockState: 1 }],
    true,
  ],
  [
    'a box has come open',
    [['box'], 5, { unlockState: 1 }],
    [['box'], 6, { unlockState: 2 }],
    false,
  ],
  [
    'a tap has taken an egg from a box',
    [['box', null], 5, { hasRecovered: true, produceCount: 2 }],
    [['box', 'egg'], 5, { hasRecovered: true, produceCount: 1 }],
    true,
  ],
  ['an item was moved', [['egg', null], 5], [[null, 'egg'], 5], true],
] as const)('%s', (_, before, after, isPlay) => {
  expect(findPlay(recordOf(before), recordOf(after)) !== null).toBe(isPlay);
});

const { Diamond } = ResourceType;

function areasOf(record: Plain<pbMsg.UserData>): Areas {
  const keys = Object.keys(record) as DataKey[];
  return new Map(keys.map((key) => [key, encodeArea(key, record[key] ?? {})]));
}

test.each([
  [
    'an event ends and pays out',
    { activityData: { petData: { activityId: '7' } }, resourceData: { resMap: [] } },
    { activityData: { petData: {} }, resourceData: { resMap: [{ type: Diamond, value: 8 }] } },
    null,
  ],
  [
    'a mail that was taken long ago has left the list',
    { resourceData: { orderData: { mailId: ['1', '2'] } } },
    { resourceData: { orderData: { mailId: ['2'] } } },
    null,
  ],
  [
    'a mail was taken',
    { resourceData: { orderData: { mailId: ['1', '2'] } } },
    { resourceData: { orderData: { mailId: ['2', '3'] } } },
    'resourceData.orderData.mailId',
  ],
])('%s', (_, before, after, play) => {
  expect(findPlay(areasOf(before), areasOf(after))).toBe(play);
});
