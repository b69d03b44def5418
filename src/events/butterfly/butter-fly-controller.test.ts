/*
 * Checks the rare colour butterfly through the real merge and removal functions: what it pays, how
 * it fades, and that a stored one doesn't block the next.
 */
import { beforeEach, expect, test } from 'vitest';
import { passHours } from '../../../tests/support/offer-rules';
import {
  board,
  cell,
  makeFlowerByMerge,
  mockRandom,
  putFlower,
  startPayloadEvent,
} from '../../../tests/support/payload-rules';
import { GridChangeSource } from '../../board/model/item-define';
import { removeItemAndNotify } from '../../board/model/move-items';
import { wareHouse } from '../../board/model/ware-house';
import { passOf } from '../../passcard/model/pass-card-controller';
import { pbMsg } from '../../protocol/messages';
import { ButterFlyController } from './butter-fly-controller';
import { butterFlyFeature } from './feature';

const event = () => ButterFlyController.instance;

beforeEach(() => startPayloadEvent(butterFlyFeature, pbMsg.EnActivityType.ACTIVITY_TYPE_BUTTERFLY));

// The item's normal worth is 4. A fresh colour butterfly pays 2 * 4 = 8 and the pool drops from
// 100 to 92. After a quarter of an hour it pays 4 and the pool stays at 100.
test.each([
  ['is worth double, and never runs away', 0, 8, 92],
  ['that has faded is a normal one', 0.25, 4, 100],
])('a colour butterfly %s', (_, hours, points, pool) => {
  Object.assign(event().record, { send: true, scorePool: 100 });
  mockRandom(0);
  // A second item without a butterfly, to which a runaway could move. It must still be empty at
  // the end.
  const other = putFlower(5, 6);
  expect(makeFlowerByMerge(6).payload.butterFly?.isColor).toBe(true);
  passHours(hours);
  removeItemAndNotify(cell(1), GridChangeSource.TAKE);
  expect([passOf('butterfly').passCardValue, event().record.scorePool]).toEqual([points, pool]);
  expect(other.payload.butterFly).toBeNull();
});

test("a colour butterfly in the warehouse doesn't keep the next one from appearing", () => {
  Object.assign(event().record, { send: true, scorePool: 200 });
  mockRandom(0);
  makeFlowerByMerge(6);
  expect(wareHouse.storeFromCell(board(), cell(1))).toBe(true);
  // The stored butterfly's time runs out here, although its item is no longer on the board.
  passHours(0.25);
  expect(makeFlowerByMerge(6).payload.butterFly?.isColor).toBe(true);
});
