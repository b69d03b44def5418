import { SetupError } from '../../server/setup-error';
import type { Measurements } from './measure';
import { printRow } from './table';

// `main.ts` starts this program for each file with measurements, and passes it the name of the
// file.
try {
  const { measurements }: { measurements: Measurements } = await import(`./${process.argv[2]}`);
  for (const [name, measure] of Object.entries(measurements)) printRow(name, await measure());
} catch (error) {
  // This machine lacks something that the file needs. Other files may not need it.
  if (!(error instanceof SetupError)) throw error;
  console.error(`  ${error.message}`);
  process.exitCode = 1;
}
// Ends the process although a measured game may still have work to do.
process.exit();
