import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { openDatabase } from '../../server/store/open-database';
import type { Measurements } from './measure';

const PLAYERS = 10_000;
const AT_ONCE = 100;

/**
 * Names and sizes of the entries that the server stores for a player who has returned for some
 * weeks. The sizes are in bytes.
 */
const records: readonly (readonly [name: string, size: number])[] = [
  ['account', 500],
  ['area!01', 300],
  ['area!03', 3500],
  ['area!06', 5000],
  ...Array.from({ length: 12 }, (_, index) => [`area!${index + 10}`, 300] as const),
  ['requests', 3200],
  ...Array.from({ length: 8 }, (_, index) => [`reply!${index}`, 400] as const),
];

async function timeToOpen(): Promise<number> {
  const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  try {
    const filling = await openDatabase(dataDir);
    for (let first = 0; first < PLAYERS; first += AT_ONCE) {
      const writes = new Map<string, Uint8Array>();
      for (let player = first; player < first + AT_ONCE; player++) {
        for (const [name, size] of records) {
          writes.set(`player!${1e11 + player * 7_919_131}!${name}`, Buffer.alloc(size, player));
        }
      }
      await filling.write(writes);
    }
    await filling.close();
    // Makes the server check its data, as after it was killed. It doesn't check a database that it
    // has closed itself.
    await rm(join(dataDir, 'players/closed'));
    const start = performance.now();
    const opened = await openDatabase(dataDir);
    const time = performance.now() - start;
    await opened.close();
    return time;
  } finally {
    await rm(dataDir, { recursive: true, force: true });
  }
}

export const measurements: Measurements = {
  'a store of 10,000 players is checked and opens': async () => ({
    value: (await timeToOpen()) / 1000,
    unit: 's',
    goal: 2,
  }),
};
