import { SetupError } from '../../server/setup-error';
import type { Measurements } from './measure';
import { printRow } from './table';

// What `main.ts` starts for each file of measurements, with its name.
try {
  const { measurements }: { measurements: Measurements } = await import(`./${process.argv[2]}`);
  for (const [name, measure] of Object.entries(measurements)) printRow(name, await measure());
} catch (error) {
  // The others may do without what this one lacks.
  if (!(error instanceof SetupError)) throw error;
  console.error(`  ${error.message}`);
  process.exitCode = 1;
}
// A measured game may still have much to do.
process.exit();
