/*
 * Holds the message classes to fixed bytes and plain objects: what they write, how they read it
 * back, which input they refuse and which edits their change detector sees. Wire data is given as
 * hex text, which `bytes` and `hex` convert in either direction. Encoding is compared with literal
 * bytes, so a mistake that writer and reader share can't cancel itself out.
 */
import { describe, expect, test } from 'vitest';
import { type MessageClass, messageClassOf, pbMsg } from './messages';

/**
 * Takes the digits in pairs and skips spaces, so grouping is free. `match` returns null for an
 * empty text, hence the fallback to an empty list.
 */
const bytes = (text: string) =>
  Uint8Array.from(text.match(/\w\w/g) ?? [], (pair) => parseInt(pair, 16));
const hex = (data: Uint8Array) =>
  Array.from(data, (byte) => byte.toString(16).padStart(2, '0')).join(' ');

describe('encoding', () => {
  // These bytes were worked out by hand. They must not change, or old saves could no longer be
  // read.
  const cases: [string, MessageClass, object, string][] = [
    [
      'a save of one area',
      pbMsg.NcUserSaveData,
      {
        data: { signInData: { activityId: '7', signState: [true, false] } },
        version: 300,
        validData: [24],
      },
      '0a 0a c2 01 07 0a 01 37 12 02 01 00 10 ac 02 22 01 18',
    ],
    [
      'values that are set, but empty',
      pbMsg.NcHead,
      { channel: '', cTime: 0, appId: '' },
      '0a 00 10 00 52 00',
    ],
    ['values that are not set', pbMsg.NcHead, {}, ''],
    [
      'texts in a list, one by one',
      pbMsg.NcEnergyOrder,
      { orderIds: ['a', '', '糖'] },
      '0a 01 61 0a 00 0a 03 e7 b3 96',
    ],
    [
      'numbers below 0 and above 32 bits',
      pbMsg.VipCard,
      { startTime: -2, endTime: 2 ** 40 },
      '08 fe ff ff ff ff ff ff ff ff 01 10 80 80 80 80 80 20',
    ],
    [
      'an unsigned field that holds -1',
      pbMsg.DecorateData,
      { endTime: -1 },
      '18 ff ff ff ff ff ff ff ff ff 01',
    ],
  ];
  // In the first case, version 300 becomes `ac 02`: 0xac without its top bit is 44, and 44 + 2 *
  // 128 = 300. A negative number takes ten bytes.
  test.each(cases)('writes and reads %s', (_, messageClass, values, written) => {
    expect(hex(messageClass.encode(values))).toBe(written);
    expect(messageClass.decode(bytes(written))).toEqual(messageClass.fromObject(values));
  });

  test('the order in which fields were set does not matter', () => {
    const first = pbMsg.RewardItem.create({ amount: 1, type: 2 });
    const second = pbMsg.RewardItem.create();
    second.type = 2;
    second.amount = 1;
    expect(hex(pbMsg.RewardItem.encode(second))).toBe(hex(pbMsg.RewardItem.encode(first)));
  });
});

describe('decoding', () => {
  test('fields that are missing have their default values', () => {
    const grid = pbMsg.UserBoardGrid.decode(bytes(''));
    expect([grid.x, grid.item]).toEqual([0, null]);
    const item = pbMsg.BoardItem.decode(bytes(''));
    expect([item.id, item.hasRecovered, item.customItems]).toEqual(['', false, []]);
    // Each message needs a default list of its own. With a shared one, a push into one item would
    // show up in others.
    expect(item.customItems).not.toBe(pbMsg.BoardItem.decode(bytes('')).customItems);
  });

  // `22` starts a packed list and `20` a single number of the same field 4. The third case puts
  // two parts of the unknown field 99 between them, one with a length and one of eight bytes, and
  // the reader must skip both and still join 1 and 300.
  test.each([
    ['packed', '22 03 01 ac 02'],
    ['one by one', '20 01 20 ac 02'],
    [
      'mixed, with fields from a newer game between',
      '22 01 01 9a 06 01 00 99 06 0102030405060708 20 ac 02',
    ],
  ])('reads a list of numbers: %s', (_, data) => {
    expect(pbMsg.NcUserSaveData.decode(bytes(data)).validData).toEqual([1, 300]);
  });

  // Field 1 occurs twice, and so does `resourceData` within it. The second part must add to the
  // first, not replace it, or `buyPowerCount` would be lost.
  test('merges a message that was split into two parts', () => {
    const { data } = pbMsg.NsUserData.decode(bytes('0a 04 22 02 18 05 0a 04 22 02 50 02'));
    expect(data?.resourceData).toMatchObject({ buyPowerCount: 5, onlineDay: 2 });
  });

  test('rejects bytes that are cut off in the middle of a field', () => {
    const save = pbMsg.NcUserSaveData.encode({
      data: { boardData: { grids: [{ x: 1, item: { id: '10001', produceSeed: 2 ** 50 } }] } },
      validData: [3],
    });
    // The last three bytes are `validData`: tag, length and the 3. Without them the message ends
    // between two fields, so it is valid with an empty list. Every other cut must throw.
    const whole = save.length - 3;
    for (let length = 1; length < save.length; length++) {
      const read = () => pbMsg.NcUserSaveData.decode(save.slice(0, length));
      if (length === whole) expect(read().validData).toEqual([]);
      else expect(read, `${length} bytes`).toThrow();
    }
  });
});

describe('message classes', () => {
  test('each message has its own class, even if another one has the same fields', () => {
    // `messageClassOf` returns undefined for enums, and `flatMap` drops the empty list that
    // replaces it.
    const classes = Object.keys(pbMsg).flatMap((name) => messageClassOf(name) ?? []);
    expect(new Set(classes).size).toBe(classes.length);
    expect(pbMsg.NsSearchHalloween.decode(bytes('08 01'))).not.toBeInstanceOf(
      pbMsg.NsSearchFiveGroup,
    );
    expect(pbMsg.NsSearchHalloween.decode(bytes('08 01'))).toBeInstanceOf(pbMsg.NsSearchHalloween);
  });

  test("enums return the names of ids and codes, and aren't message classes", () => {
    expect(pbMsg.EnMid[pbMsg.EnMid.MID_NS_ENERGY_ORDER]).toBe('MID_NS_ENERGY_ORDER');
    expect(messageClassOf('EnMid')).toBeUndefined();
  });
});

describe('plain objects', () => {
  test('can be turned into messages, and back through JSON without loss', () => {
    // The empty `sign` and the false `isSettle` are set on purpose, since values equal to their
    // defaults must survive too.
    const plain = {
      operationData: { sign: '', data: bytes('00 ff') },
      cardData: { matchDatas: [{ isSettle: false }] },
    };
    const record = pbMsg.UserData.fromObject(plain);
    const again = pbMsg.UserData.fromObject(
      JSON.parse(JSON.stringify(pbMsg.UserData.toObject(record))),
    );
    expect(again).toEqual(record);
    expect(again.cardData).toBeInstanceOf(pbMsg.UserCardData);
    expect(again.cardData?.matchDatas[0]?.matchId).toBe('');
  });

  // The fault names the path to the field, without an index for list entries. Null as the result
  // means no fault, and a null value counts as not set.
  test.each([
    [{ version: 1.5 }, 'version: an integer expected'],
    [{ version: '1' }, 'version: an integer expected'],
    [{ validData: 3 }, 'validData: a list expected'],
    [
      { data: { playerData: { level: 2, finishGuide: ['a', 4] } } },
      'data.playerData.finishGuide: a text expected',
    ],
    [{ data: { playerData: { level: 2 } }, version: null }, null],
  ])('are checked for values of the wrong type: %j', (message, fault) => {
    expect(pbMsg.NcUserSaveData.verify(message)).toBe(fault);
  });
});

test('a change detector notices every change, even if it was made inside the same objects', () => {
  const detector = pbMsg.UserData.changeDetector();
  const item = pbMsg.BoardItem.create({ id: 'a', customItems: ['x'] });
  const grids = [pbMsg.UserBoardGrid.create({ item }), pbMsg.UserBoardGrid.create()];
  const data = new Uint8Array(2);
  const record = { boardData: { grids }, operationData: { data } };
  // The order matters: `reverse` on `customItems` changes something only after the push has made
  // it x, y. The first entry does nothing, because a new detector reports a change on its first
  // call.
  const changes = [
    () => {},
    () => Object.assign(item, { id: 'b' }),
    () => Object.assign(item, { state: 0 }),
    () => item.customItems.push('y'),
    () => item.customItems.reverse(),
    () => grids.reverse(),
    () => data.fill(1, 1),
    () => grids.pop(),
  ];
  for (const change of changes) {
    change();
    // The second call must return false, as `hasChanged` also remembers the state that it has just
    // seen.
    expect([detector.hasChanged(record), detector.hasChanged(record)]).toEqual([true, false]);
  }
});
