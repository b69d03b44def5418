// npm run check: formats the code, and shows what lint, the layers and the types find.
import { buildProto } from '../proto/build';
import { runLayerCheck, runLint, runTypeCheck } from './source-steps';
import { Steps } from './steps';

const steps = new Steps();
await buildProto();
// It writes the files that the others read.
await steps.run('format, lint', () => runLint('--write'));
await Promise.all([steps.run('layers', runLayerCheck), steps.run('types', runTypeCheck)]);
process.exitCode = steps.printFailures() ? 0 : 1;
