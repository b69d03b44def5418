/*
 * Checks that a saved record survives full storage and damaged texts. Each test saves through one
 * store and reads through a new one, which knows only what the device holds. The first uses
 * browser storage, the second the Node host.
 */
import { expect, test } from 'vitest';
import { BrowserStorage } from '../../tests/support/browser-storage';
import { host, setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { decodeAreas, encodeArea } from './record-areas';
import { RecordStore } from './record-store';

test("a page that found the browser's storage full saves again as soon as there is room", () => {
  const browser = new BrowserStorage();
  browser.openPage();
  const store = new RecordStore();
  const save = (level: number) =>
    store.write(new Map([['playerData', encodeArea('playerData', { level })]]));
  for (const level of [1, 2]) save(level);

  browser.isFull = true;
  // The record doesn't get longer, but its table of contents does, because it counts the saves.
  const saved = Array.from({ length: 20 }, (_, level) => save(level));
  expect(saved).toContain(false);
  browser.isFull = false;
  // Levels 0 to 19 were tried before, so only this save can yield 50.
  expect(save(50)).toBe(true);
  browser.openPage();
  expect(decodeAreas(new RecordStore().read().values()).playerData?.level).toBe(50);
});

test("if one area is damaged, the whole previous state is loaded, and the damage doesn't look like another window's save", () => {
  setHost(new NodeHost());
  const { preferences } = host();
  const store = new RecordStore();
  const save = (level: number, id: string) =>
    store.write(
      new Map([
        ['playerData', encodeArea('playerData', { level })],
        ['roomData', encodeArea('roomData', { id })],
      ]),
    );
  save(1, 'first');
  const before = preferences.keys();
  save(2, 'second');
  const damaged = preferences
    .keys()
    .find((key) => key.includes('roomData') && !before.includes(key))!;
  // The length stays the same, so only the hash in the checksum can reveal the change.
  preferences.write(damaged, preferences.read(damaged)!.replace('E', 'F'));
  const reopened = new RecordStore();
  const record = decodeAreas(reopened.read().values());
  expect(record).toMatchObject({ playerData: { level: 1 }, roomData: { id: 'first' } });
  // `read` fell back to save 1 but set its number to 3, so the table of save 2 doesn't count as
  // newer.
  expect(reopened.wasChangedByOtherWindow).toBe(false);

  // This ruins save 1 and its table, while save 2 still has a damaged `roomData`.
  for (const key of before) preferences.write(key, 'damaged');
  const emptied = new RecordStore();
  expect([emptied.read().size, emptied.wasChangedByOtherWindow]).toEqual([0, false]);
});
