// npm run build: makes all that a hosted server needs, in build/ and dist/.
import { buildSources } from './builds';
import { buildRelease } from './release';

if (!(await buildSources()) || !(await buildRelease())) process.exitCode = 1;
