import { fork } from 'node:child_process';
import { rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname } from 'node:path';
import type { Target } from '../platforms/targets';
import { bundleBot } from './bundle';
import type { Outcome } from './play';
import { builds, options, parsePositive } from './play-options';
import { formatReport, sumReports } from './tally';
import { type Temperament, temperamentNamed, temperaments } from './temperaments';

/**
 * After this many minutes without any output, a player counts as stuck in a loop. Usually, a line
 * is printed for each day of play.
 */
const SILENT_MINUTES = 10;
/**
 * Node.js options for each player's process. Together, they save a fifth of the time, and need
 * about 400 MB of memory for each player.
 */
const NODE_FLAGS = [
  // Almost everything that a move allocates can soon be freed.
  ...['--min-semi-space-size=64', '--max-semi-space-size=64', '--initial-old-space-size=300'],
  // Thousands of functions run now and then, but none of them all the time. So compiling takes a
  // large part of the time. These options reduce it, and no function is compiled twice.
  ...['--max-inlined-bytecode-size-cumulative=300', '--no-flush-bytecode'],
  // Frees memory in a single thread, because the other cores are busy with other players.
  '--single-threaded-gc',
];

const first = parsePositive(options.seed);
const seeds = Array.from(
  { length: parsePositive(options.seeds ?? '1') },
  (_, index) => first + index,
);
const jobs = options.jobs ? parsePositive(options.jobs) : availableParallelism();
if (options.temperament) temperamentNamed(options.temperament);

/**
 * Names of the temperaments that can play. Without a screen, there are no windows, so temperaments
 * that decline windows are left out.
 */
const names = Object.entries<Temperament>(temperaments)
  .filter(([, { declines }]) => options.touch || !declines)
  .map(([name]) => name);
const temperamentOf = (seed: number): string =>
  options.temperament ?? (names[(seed - first) % names.length] as string);

const buildOf = (seed: number): Target => builds[(seed - first) % builds.length] as Target;

function argumentsOf(seed: number): string[] {
  const { days, hours, events, faults, quick, touch } = options;
  const build = buildOf(seed);
  return [
    ...['--seed', String(seed), '--temperament', temperamentOf(seed)],
    ...(build === 'web' ? [] : ['--platform', build]),
    ...(days ? ['--days', days] : ['--hours', hours]),
    ...(events ? ['--events', events] : []),
    ...(faults ? ['--faults', faults] : []),
    ...(quick ? ['--quick'] : []),
    ...(touch ? ['--touch'] : []),
  ];
}

/**
 * Plays as one player, in a process of its own. So players don't affect each other, and each of
 * them can be repeated alone.
 */
function play(seed: number): Promise<Outcome> {
  const script = scripts.get(buildOf(seed)) as string;
  const child = fork(script, argumentsOf(seed), { execArgv: NODE_FLAGS, silent: true });
  let outcome: Outcome | undefined;
  let complaints = '';
  const watchdog = setTimeout(() => {
    complaints += `It was stopped because no day had ended for ${SILENT_MINUTES} minutes.`;
    child.kill('SIGKILL');
  }, SILENT_MINUTES * 60_000);
  child.stdout?.on('data', () => watchdog.refresh());
  child.stderr?.on('data', (text) => (complaints += text));
  child.on('message', (message: Outcome) => (outcome = message));
  return new Promise((resolve) => {
    child.once('close', (code, signal) => {
      clearTimeout(watchdog);
      const finding = `The player's process ended with ${signal ?? code}. ${complaints}`.trim();
      const known = outcome ?? { days: 0, cpuSeconds: 0, report: sumReports([]) };
      resolve(code === 0 || outcome?.finding ? known : { ...known, finding });
    });
  });
}

const sum = <T>(list: readonly T[], read: (one: T) => number): number =>
  list.reduce((total, one) => total + read(one), 0);
const movesOf = ({ report }: Outcome): number => sum(report.moves, ({ times }) => times);
const print = (cells: readonly unknown[], rest = ''): void =>
  console.log(`${cells.map((cell) => String(cell).padStart(12)).join('')}  ${rest}`.trimEnd());

const scripts = new Map<Target, string>();
process.once('exit', () => {
  for (const script of scripts.values()) rmSync(dirname(script), { recursive: true, force: true });
});
for (const build of new Set(seeds.map(buildOf))) scripts.set(build, await bundleBot(build));
const outcomes = new Map<number, Outcome>();

function printSummary(): void {
  const all = [...outcomes.values()];
  const findings = seeds.filter((seed) => outcomes.get(seed)?.finding);
  console.log(`\n${formatReport(sumReports(all.map(({ report }) => report)))}`);
  for (const seed of findings) {
    console.log(`\nnpm run play -- ${argumentsOf(seed).join(' ')}\n${outcomes.get(seed)?.finding}`);
  }
  const days = sum(all, (one) => one.days);
  const cost = sum(all, (one) => one.cpuSeconds) / Math.max(days, 1);
  console.log(
    `\n${all.length} players, ${Math.floor(days)} player-days at ${cost.toFixed(1)} s of CPU each, ` +
      `${sum(all, movesOf)} moves, ${findings.length} findings`,
  );
  process.exitCode = findings.length > 0 ? 1 : 0;
}

// If the run is interrupted, it still prints what it has found.
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => {
    printSummary();
    process.exit(1);
  });
}

print(['seed', 'build', 'temperament', 'days', 'moves', 'CPU seconds']);
const waiting = seeds.values();
await Promise.all(
  Array.from({ length: jobs }, async () => {
    for (const seed of waiting) {
      const outcome = await play(seed);
      outcomes.set(seed, outcome);
      const { days, cpuSeconds, finding } = outcome;
      const cells = [seed, buildOf(seed), temperamentOf(seed), days.toFixed(1), movesOf(outcome)];
      print([...cells, Math.round(cpuSeconds)], finding?.split('\n', 1)[0]);
    }
  }),
);
printSummary();
