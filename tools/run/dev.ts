// npm run dev: serves the game from its sources, and updates it after every change.
import { spawn } from 'node:child_process';
import { buildProtoAndContent } from './builds';
import { watchProgram } from './watch';

await buildProtoAndContent();
process.env.STAND_INS ??= '1';
const content = spawn(process.execPath, ['--import', 'tsx', 'tools/content/build.ts', '--watch'], {
  stdio: ['ignore', 'inherit', 'inherit'],
});
process.once('exit', () => content.kill());
// Each build that changes the content writes this file last. The server is then restarted to read
// the new tables, and the page reloads because of that restart. When only the page's own code
// changes, Vite updates the page.
await watchProgram('tools/run/dev-server.ts', [
  'build/app/bundle_build.txt',
  // The server's files are listed because `tsx watch` only notices changes of files that it has
  // imported. It would miss a new file that the server needs to start.
  'server/**/!(*.test).ts',
]);
