import { performance } from 'node:perf_hooks';

export interface Measured {
  value: number;
  unit: 'ms' | 's' | 'kB' | 'MB' | 'times' | 'views';
  /**
   * The value should be below this. Times may be longer on a machine that is slower than the usual
   * one.
   */
  goal?: number;
  /**
   * The part of the goal that takes the same time on any machine, such as an animation or a
   * download.
   */
  byClock?: number;
  /**
   * The single figures behind the value. The largest are listed if the goal is missed, or with
   * `PARTS=1`.
   */
  parts?: readonly (readonly [name: string, value: number])[];
}

/** Returns a measurement in milliseconds, which should stay below the goal. */
export const ms = (value: number, goal?: number, byClock?: number): Measured => ({
  value,
  unit: 'ms',
  goal,
  byClock,
});

/** How many times slower this machine is than the usual one. `main.ts` measures it. */
export const slowness = Number(process.env.SLOWNESS ?? 1);

/**
 * The export `measurements` of each `*.bench.ts` file. The keys are the names that the table shows.
 */
export type Measurements = Record<string, () => Measured | Promise<Measured>>;

/**
 * Returns the milliseconds that a run of `work` takes: the lower quartile, because other work on
 * the machine only makes runs slower. The first runs don't count, because the engine is still
 * optimising the code.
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
