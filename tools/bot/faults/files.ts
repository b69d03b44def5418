import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { type FileFault, fileFaults } from '../../../tests/support/file-faults';
import { projectFolder } from '../../content/paths';
import { type FaultContext, type FaultGroup, MINUTE } from './fault';

/**
 * Odds of a fault that happens about twenty times a day. Most of the time, it has no effect,
 * because most bundles are on the phone already.
 */
const ODDS = 1 / 250;
const FOLDERS = ['build/app', 'build/content/web/local/remote'];

const kinds: readonly (readonly [name: string, fault: FileFault])[] = [
  ['can not be reached', 'lost'],
  ['is absent', 'absent'],
  ['arrives in half', 'cut'],
  ['is damaged in a cache', 'damaged'],
  ['arrives after 70 s', { after: 70 }],
];

/**
 * For a while, the game can't read one of its bundles. Without a screen there are no such faults,
 * because the rules read no files.
 */
export function files({ session, randomBelow, pickOne }: FaultContext): FaultGroup {
  if (!Number.isFinite(session.driver.frameSeconds)) return { faults: [] };
  const bundles = FOLDERS.flatMap((folder) => readdirSync(join(projectFolder, folder)))
    .filter((name) => /_[0-9a-f]{5}$/.test(name))
    .sort();
  return {
    faults: [
      {
        name: 'a file fails',
        odds: ODDS,
        strike() {
          const match = `/${pickOne(bundles)}/`;
          const [kind, fault] = pickOne(kinds);
          const end = session.world.now + randomBelow(10 * MINUTE) * 1000;
          // The end is a condition instead of a later call, so that the fault also ends on time
          // while a starting app waits for the file.
          fileFaults.set(match, fault, () => session.world.now >= end);
          // In half of the cases, the app must also restart, because it reads most of its files
          // during a start.
          if (randomBelow(2) === 0) session.phone.killAtFrame = 0;
          return `(${match} ${kind})`;
        },
      },
    ],
    isExpectedError: (error) =>
      fileFaults.hitCount > 0 && /can't be (read|loaded)|is cut off/.test(error),
  };
}
