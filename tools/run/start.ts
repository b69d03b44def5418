// npm start: builds what is stale, then serves the game as players get it.
import { pathToFileURL } from 'node:url';
import { buildSources } from './builds';
import { buildRelease, builtServer } from './release';

await buildSources();
if (!(await buildRelease())) process.exit(1);
process.env.STAND_INS ??= '1';
await import(pathToFileURL(builtServer).href);
