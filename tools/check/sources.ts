// npm run check: formats the code, and shows the faults that the linter, the layer check and the
// type check find.
import { buildProtoIfChanged } from '../proto/build';
import { runLayerCheck, runLint, runTypeCheck } from './source-steps';
import { Steps } from './steps';

const steps = new Steps();
await buildProtoIfChanged();
// Formatting runs first, because it rewrites files that the other steps read.
await steps.run('format, lint', () => runLint('--write'));
await Promise.all([steps.run('layers', runLayerCheck), steps.run('types', runTypeCheck)]);
steps.printFailures();
process.exitCode = steps.hasSucceeded ? 0 : 1;
