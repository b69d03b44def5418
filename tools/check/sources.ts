// npm run check: formats the code, and shows what lint, the floors and the types find.
import { buildProto } from '../proto/build';
import { floors, lint, types } from './source-steps';
import { Steps } from './steps';

const steps = new Steps();
await buildProto();
// It writes the files that the others read.
await steps.run('format, lint', () => lint('--write'));
await Promise.all([steps.run('floors', floors), steps.run('types', types)]);
process.exitCode = steps.showFailures() ? 0 : 1;
