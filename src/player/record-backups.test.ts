import { expect, test } from 'vitest';
import { setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { MemoryTexts } from '../engine/storage/memory';
import { DataKeys, decodeAreas, encodeArea } from './record-areas';
import { BACKUPS_KEY, deleteBackups, switchToRecordOf } from './record-backups';
import { RecordStore } from './record-store';

/**
 * Longest text that the device accepts, in characters. With `isCut`, the device stores the
 * beginning of a longer text, as if the app had ended during the write.
 */
let longest: number;
let isCut: boolean;
/** Whether the device has room for backups only. */
let refusesRecord: boolean;
function useNewDevice(): void {
  const stored = new MemoryTexts();
  const write = MemoryTexts.prototype.write.bind(stored);
  longest = Number.POSITIVE_INFINITY;
  isCut = refusesRecord = false;
  stored.write = (key, text) => {
    if (refusesRecord && !key.startsWith(BACKUPS_KEY)) return false;
    if (text.length <= longest) return write(key, text);
    if (isCut) write(key, text.slice(0, longest));
    return false;
  };
  setHost(Object.assign(new NodeHost(), { preferences: stored }));
}

/**
 * Logs a player in, and saves progress that the server doesn't know. Returns the number of finished
 * guides before that, and whether the save worked.
 */
function play(uid: string, guides: number): [before: number | undefined, isSaved: boolean] {
  const store = new RecordStore();
  const before = decodeAreas(switchToRecordOf(store, DataKeys, uid).values()).playerData;
  const playerData = { userId: uid, version: guides, finishGuide: Array(guides).fill('Guide') };
  const isSaved = store.write(new Map([['playerData', encodeArea('playerData', playerData)]]));
  return [before?.finishGuide.length, isSaved];
}

test('players who take turns on a device find their own records again', () => {
  useNewDevice();
  expect(play('1', 3)).toEqual([undefined, true]);
  expect(play('2', 4)).toEqual([undefined, true]);
  expect(play('1', 5)).toEqual([3, true]);
  expect(play('2', 6)).toEqual([4, true]);
  expect(play('1', 7)).toEqual([5, true]);
});

test('a full device keeps its backups, and players still continue with their own records', () => {
  useNewDevice();
  play('1', 3);
  play('2', 100);
  longest = 500;
  expect(play('1', 4)).toEqual([3, false]);
  expect(play('3', 1)).toEqual([undefined, false]);
  longest = Number.POSITIVE_INFINITY;
  expect(play('1', 5)).toEqual([3, true]);
  expect(play('2', 101)).toEqual([100, true]);
});

test('no backup is lost if the app ends while it writes them', () => {
  useNewDevice();
  play('1', 100);
  play('2', 101);
  [longest, isCut] = [500, true];
  for (let time = 0; time < 3; time++) expect(play('1', 102)).toEqual([100, false]);
  deleteBackups('3');
  longest = Number.POSITIVE_INFINITY;
  expect(play('1', 103)).toEqual([100, true]);
  expect(play('2', 104)).toEqual([101, true]);
});

test('backups survive a save that breaks off after the device has refused an earlier one', () => {
  useNewDevice();
  play('1', 100);
  play('2', 101);
  const store = new RecordStore();
  const record = switchToRecordOf(store, DataKeys, '1');
  refusesRecord = true;
  expect(store.write(record)).toBe(false);
  [longest, isCut] = [500, true];
  expect(store.write(record)).toBe(false);
  [longest, refusesRecord] = [Number.POSITIVE_INFINITY, false];
  expect(play('1', 102)).toEqual([100, true]);
  expect(play('2', 103)).toEqual([101, true]);
});
