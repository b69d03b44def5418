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
// Each build that changes the content writes this file last. The server then reads the new tables, and the page
// reloads because its server has restarted. Vite updates the page after changes of its code.
await watchProgram('tools/run/dev-server.ts', [
  'build/app/bundle_build.txt',
  // Otherwise, a new file that the server already imports would go unnoticed.
  'server/**/!(*.test).ts',
]);
