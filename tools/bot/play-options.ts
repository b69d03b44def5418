import { parseArgs } from 'node:util';
import { parseTarget, type Target, targets } from '../platforms/targets';

/** Allows `--faults` without a list. */
const withList = (arg: string, at: number, all: readonly string[]): string =>
  arg === '--faults' && (all[at + 1] ?? '-').startsWith('-') ? '--faults=usual' : arg;

/** The arguments of npm run play. */
export const { values: options } = parseArgs({
  args: process.argv.slice(2).map(withList),
  options: {
    seed: { type: 'string', default: '1' },
    /**
     * Number of players. Their seeds count up from `seed`. `jobs` says how many of them play at the
     * same time.
     */
    seeds: { type: 'string' },
    jobs: { type: 'string' },
    /** Hours of play. To play for a number of calendar days, set `days` instead. */
    hours: { type: 'string', default: '1' },
    days: { type: 'string' },
    temperament: { type: 'string' },
    events: { type: 'string' },
    /** Names from `faults/index.ts`, separated by commas. */
    faults: { type: 'string' },
    /**
     * Platform whose build is played, without a screen. With "all", the players take turns with all
     * platforms.
     */
    platform: { type: 'string' },
    quick: { type: 'boolean', default: false },
    touch: { type: 'boolean', default: false },
  },
});

/**
 * The platforms whose builds are played. Players use them in turn: the first player gets the first
 * build, and so on.
 */
export const builds: readonly Target[] =
  options.platform === 'all' ? targets : [parseTarget(options.platform)];

export function parsePositive(text: string): number {
  if (!(Number(text) > 0)) throw new Error(`"${text}" is not a number above 0.`);
  return Number(text);
}
