import { type Measured, slowness } from './measure';

const MOST_PARTS = 40;

export function printRow(name: string, measured: Measured): void {
  const { value, unit, parts = [] } = measured;
  const goal = scaledGoal(measured);
  const digits = Number.isInteger(value) || value >= 100 ? 0 : value < 10 ? 3 : 1;
  const isMet = goal === undefined || value < goal;
  const judged = goal === undefined ? '' : `  ${isMet ? '✓' : '✗'} under ${goal} ${unit}`;
  console.log(`  ${name.padEnd(50)} ${value.toFixed(digits).padStart(9)} ${unit}${judged}`);
  if (isMet && !process.env.PARTS) return;
  for (const [part, share] of parts.toSorted((a, b) => b[1] - a[1]).slice(0, MOST_PARTS)) {
    console.log(`    ${share.toFixed(1).padStart(8)} ${unit}  ${part}`);
  }
}

/** Returns the goal for this machine. On a slower machine, times may be longer. */
function scaledGoal({ unit, goal, byClock = 0 }: Measured): number | undefined {
  if (goal === undefined || (unit !== 'ms' && unit !== 's')) return goal;
  return Number((byClock + (goal - byClock) * slowness).toPrecision(3));
}
