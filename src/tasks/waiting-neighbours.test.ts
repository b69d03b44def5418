/*
 * Checks that `WaitingNeighbours` writes its names to the preferences and that a second object
 * with the same key reads them back.
 */
import { expect, test } from 'vitest';
import { PrefUtils } from '../core/pref-utils';
import { setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { WaitingNeighbours } from './waiting-neighbours';

test('the neighbours who wait are still there when the game is opened again', () => {
  setHost(new NodeHost());
  PrefUtils.setString('stalls', '1_7=NPC5 1_8=NPC3');
  const stalls = new WaitingNeighbours('stalls');
  // Drops 1_8 with NPC3. 1_9 gets no entry until `nameFor` picks a name for it.
  stalls.keep(['1_7', '1_9']);
  const names = [stalls.nameFor('1_9', ['NPC5']), stalls.nameFor('1_7', [])];
  expect(names[1]).toBe('NPC5');
  expect(PrefUtils.getString('stalls', '')).toBe(`1_7=NPC5 1_9=${names[0]}`);

  const reopened = new WaitingNeighbours('stalls');
  expect([reopened.nameFor('1_9', []), reopened.nameFor('1_7', [])]).toEqual(names);
});
