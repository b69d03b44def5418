/*
 * Checks which places a stock picks for wanted items, and in which sequence it uses up equal ones.
 * Each case reads a board together with the same three warehouse slots. Places are compared as
 * short strings: `x,y` for a cell, a slot's id, or an empty string for a missing item.
 */
import { expect, test } from 'vitest';
import { boardWith, cell, useSmallTables } from '../../tests/support/small-tables';
import { BalloonPayload, BalloonType } from '../board/model/item-payload';
import { pbMsg } from '../protocol/messages';
import { Stock } from './stock';

useSmallTables();

/** Items on the board by their cell, then the items in the slots of the warehouse. */
const places = { '0,0': 'wood1', '3,0': 'wood1', '1,1': 'wood2', '5,5': 'star1' };
/**
 * The index becomes the slot's id, so `wood1` lies in `w0` and the two `wood3` in `w1` and `w2`.
 */
const stored = ['wood1', 'wood3', 'wood3'];

test.each([
  ['each from its place', ['wood2', 'star1'], ['1,1', '5,5']],
  ['equal items one after the other, the warehouse last', repeat('wood1', 3), ['0,0', '3,0', 'w0']],
  ['no item counts twice', ['wood1', 'wood2', 'wood2'], ['0,0', '1,1', '']],
  ['a missing item does not affect the others', ['wood9', 'wood1'], ['', '0,0']],
  ['only in the warehouse', ['wood3', 'wood3', 'wood3'], ['w1', 'w2', '']],
  ['nothing wanted', [], []],
])('finds the wanted items: %s', (_, wanted, expected) => {
  expect(found(boardWith(places), wanted)).toEqual(expected);
});

test('leaves out covered and sealed items, and takes an item with a balloon last', () => {
  const board = boardWith({ ...places, '6,8': 'wood1' });
  // The stock sorts the items in its constructor, so these changes must come before `found`.
  cell(board, '0,0').item!.payload.balloon = new BalloonPayload(BalloonType.NORMAL, 0);
  cell(board, '1,1').item!.state = 2;
  // The item with the balloon at 0,0 comes after 6,8 but still before `w0`.
  expect(found(board, ['wood2', 'wood1', 'wood1', 'wood1'])).toEqual(['', '3,0', '6,8', '0,0']);
});

function found(board: ReturnType<typeof boardWith>, wanted: string[]): string[] {
  const slots = stored.map((id, index) => ({
    wareId: `w${index}`,
    isVip: false,
    unlocked: true,
    itemData: pbMsg.BoardItem.create({ id }),
  }));
  return new Stock(board, slots).findPlaces(wanted).map((place) => {
    if (!place) return '';
    if ('slot' in place) return place.slot.wareId;
    return `${place.grid.vector.x},${place.grid.vector.y}`;
  });
}

function repeat(itemId: string, times: number): string[] {
  return Array<string>(times).fill(itemId);
}
