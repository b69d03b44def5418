import { expect, test } from 'vitest';
import { setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { MemoryTexts } from '../engine/storage/memory';
import { encodeArea } from './record-areas';
import { BACKUPS_KEY, switchRecordTo } from './record-backups';
import { RecordStore } from './record-store';

/** Leaves a record on the device that the server has not heard of. */
function play(userId: string, guides = 0): void {
  const store = new RecordStore();
  store.read();
  const playerData = { userId, finishGuide: Array(guides).fill('Guide') };
  store.write(new Map([['playerData', encodeArea('playerData', playerData)]]));
}

test('a full device gives up no backup for one that does not fit either', () => {
  const stored = new MemoryTexts();
  setHost(Object.assign(new NodeHost(), { preferences: stored }));
  play('1');
  switchRecordTo('2');
  const room = stored.read(BACKUPS_KEY)?.length ?? 0;
  stored.write = (key, text) =>
    (key !== BACKUPS_KEY || text.length <= room) &&
    MemoryTexts.prototype.write.call(stored, key, text);
  play('2', 100);
  expect(switchRecordTo('3')).toBe(false);
  play('3');
  // That of the third takes the place of the one that comes back.
  expect([switchRecordTo('1'), switchRecordTo('3')]).toEqual([true, true]);
});
