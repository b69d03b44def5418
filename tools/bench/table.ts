import type { Measured } from './measure';

export function printRow(name: string, { value, unit, goal }: Measured): void {
  const digits = value < 10 ? 3 : value < 100 ? 1 : 0;
  const judged = goal === undefined ? '' : `  ${value < goal ? '✓' : '✗'} under ${goal} ${unit}`;
  console.log(`  ${name.padEnd(50)} ${value.toFixed(digits).padStart(9)} ${unit}${judged}`);
}
