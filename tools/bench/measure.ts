import { performance } from 'node:perf_hooks';

export interface Measured {
  value: number;
  unit: 'ms' | 's' | 'kB' | 'MB' | 'times' | 'views';
  /** What the value should stay under. A machine slower than the usual one may take longer. */
  goal?: number;
  /** What of the goal passes by the clock on any machine, as a motion or a download does. */
  byClock?: number;
  /** What it is the sum of. The largest are listed when the goal is missed, or with `PARTS=1`. */
  parts?: readonly (readonly [name: string, value: number])[];
}

/** So many milliseconds, which should stay under the goal. */
export const ms = (value: number, goal?: number, byClock?: number): Measured => ({
  value,
  unit: 'ms',
  goal,
  byClock,
});

/** How many times slower this machine is than the usual one; `main.ts` finds out. */
export const slowness = Number(process.env.SLOWNESS ?? 1);

/** What a `*.bench.ts` file exports as `measurements`, each under the name that the table shows. */
export type Measurements = Record<string, () => Measured | Promise<Measured>>;

/**
 * The time of one run of `work` in ms, after runs that let the engine optimise it. The lower
 * quartile: what else the machine does only ever adds.
 */
export async function timeOf(work: () => unknown, runs = 50): Promise<number> {
  const times: number[] = [];
  for (let run = -Math.ceil(runs / 5); run < runs; run++) {
    const start = performance.now();
    await work();
    if (run >= 0) times.push(performance.now() - start);
  }
  return times.sort((a, b) => a - b)[runs >> 2] ?? 0;
}
