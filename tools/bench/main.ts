// npm run bench [-- WORD]: runs the measurements whose file name contains WORD. If WORD is omitted,
// runs all measurements except the one that takes an hour.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readdir } from 'node:fs/promises';
import { cpus, loadavg } from 'node:os';
import { printRow } from './table';

/** Milliseconds that the fixed calculation takes on the machine for which the goals were set. */
const USUAL_TIME = 80;

const word = process.argv[2] ?? '';
const files = (await readdir(import.meta.dirname))
  .filter((name) => name.endsWith('.bench.ts') && name.includes(word))
  .filter((name) => word || !name.startsWith('hour'))
  .sort();

const [load = 0] = loadavg();
console.log(`${cpus()[0]?.model}, ${cpus().length} cores, Node.js ${process.versions.node}`);
const speed = Math.min(...Array.from({ length: 10 }, timeCalculation));
printRow('fixed calculation', { value: speed, unit: 'ms' });
if (load > cpus().length) {
  console.log(
    `  The machine is busy (load ${load.toFixed(0)}), so some times will be too long. Repeat them when nothing else is running.`,
  );
}
// Each file runs in its own process, so that nothing it leaves behind slows down the next one.
for (const file of files) {
  console.log(`\n${file.replace('.bench.ts', '')}`);
  const args = ['--import', 'tsx', `${import.meta.dirname}/run-file.ts`, file];
  const env = { ...process.env, SLOWNESS: String(Math.max(speed / USUAL_TIME, 1)) };
  const [code] = await once(spawn(process.execPath, args, { stdio: 'inherit', env }), 'close');
  if (code !== 0) process.exitCode = 1;
}

/**
 * Returns the milliseconds of CPU time that the fixed calculation takes. They hardly change if the
 * machine is busy.
 */
function timeCalculation(): number {
  const before = process.cpuUsage();
  calculate();
  return process.cpuUsage(before).user / 1000;
}

/**
 * Always does the same work. Its duration shows how fast a machine is, so that measurements from
 * different machines can be compared.
 */
function calculate(): number {
  let state = 1;
  for (let step = 0; step < 20_000_000; step++) {
    state = Math.imul(state ^ (state >>> 15), 0x2c1b3c6d) + step;
  }
  return state;
}
