import type { Measurements } from './measure';
import { printRow } from './table';

// What `main.ts` starts for each file of measurements, with its name.
const { measurements }: { measurements: Measurements } = await import(`./${process.argv[2]}`);
for (const [name, measure] of Object.entries(measurements)) printRow(name, await measure());
// A measured game may still have much to do.
process.exit();
