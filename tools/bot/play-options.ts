import { parseArgs } from 'node:util';
import { parseTarget, type Target, targets } from '../platforms/targets';

/** The list after `--faults` may be left out. */
const withList = (arg: string, at: number, all: readonly string[]): string =>
  arg === '--faults' && (all[at + 1] ?? '-').startsWith('-') ? '--faults=usual' : arg;

/** The arguments of npm run play. */
export const { values: options } = parseArgs({
  args: process.argv.slice(2).map(withList),
  options: {
    seed: { type: 'string', default: '1' },
    /** So many players, from that seed on; and so many of them at a time. */
    seeds: { type: 'string' },
    jobs: { type: 'string' },
    /** Of play, or days of the calendar. */
    hours: { type: 'string', default: '1' },
    days: { type: 'string' },
    temperament: { type: 'string' },
    events: { type: 'string' },
    /** Joined by commas: see `faults/index.ts`. */
    faults: { type: 'string' },
    /** The host whose build is played, by the rules; or "all" in turn. */
    platform: { type: 'string' },
    quick: { type: 'boolean', default: false },
    touch: { type: 'boolean', default: false },
  },
});

/** Players take turns with them. */
export const builds: readonly Target[] =
  options.platform === 'all' ? targets : [parseTarget(options.platform)];

export function parsePositive(text: string): number {
  if (!(Number(text) > 0)) throw new Error(`"${text}" is not a number above 0.`);
  return Number(text);
}
