// npm run bench [-- WORD]: runs the measurements whose file name holds WORD, or all.
import { readdir } from 'node:fs/promises';
import { cpus } from 'node:os';
import { type Measured, type Measurements, timeOf } from './measure';

const word = process.argv[2] ?? '';
const files = (await readdir(import.meta.dirname))
  .filter((name) => name.endsWith('.bench.ts') && name.includes(word))
  .sort();

console.log(`${cpus()[0]?.model}, ${cpus().length} cores, Node.js ${process.versions.node}`);
printRow('fixed calculation', { value: await timeOf(calculate, 10), unit: 'ms' });
for (const file of files) {
  console.log(`\n${file.replace('.bench.ts', '')}`);
  const { measurements }: { measurements: Measurements } = await import(`./${file}`);
  for (const [name, measure] of Object.entries(measurements)) printRow(name, await measure());
}

function printRow(name: string, { value, unit, goal }: Measured): void {
  const digits = value < 10 ? 3 : value < 100 ? 1 : 0;
  const judged = goal === undefined ? '' : `  ${value < goal ? '✓' : '✗'} under ${goal} ${unit}`;
  console.log(`  ${name.padEnd(44)} ${value.toFixed(digits).padStart(9)} ${unit}${judged}`);
}

/** The same work on every machine: figures of two machines compare by what it took on each. */
function calculate(): number {
  let state = 1;
  for (let step = 0; step < 20_000_000; step++) {
    state = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + step;
  }
  return state;
}
