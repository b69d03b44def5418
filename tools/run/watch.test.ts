/*
 * Runs `watchProgram` in a real child process on a small temporary project and observes it from
 * outside. The program leaves its state in the file `result`, and failures show up in the
 * watcher's error output. Each change waits until the effect of the one before was seen.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';

test('a watched program restarts after each change of its files, even if it has failed', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'watched-'));
  const write = (name: string, text: string) => writeFile(join(folder, name), text);
  await write('package.json', '{ "type": "module" }');
  await write('price.txt', '5');
  await write('count.ts', 'export const count: number = 1;');
  await write(
    'program.ts',
    `import { readFileSync, writeFileSync } from 'node:fs';
    import { count } from './count';
    writeFileSync('result', count + ' for ' + readFileSync('price.txt'));
    setInterval(() => {}, 1000);`,
  );
  // `JSON.stringify` makes a quoted literal of the path, so backslashes in it survive in the
  // generated source.
  const module = JSON.stringify(join(import.meta.dirname, 'watch.ts'));
  await write(
    'watch.ts',
    `import { watchProgram } from ${module}; await watchProgram('program.ts', ['price.txt']);`,
  );
  const watcher = spawn(process.execPath, ['--import', import.meta.resolve('tsx'), 'watch.ts'], {
    cwd: folder,
  });
  let errors = '';
  watcher.stderr.on('data', (text) => {
    errors += text;
  });
  onTestFinished(async () => {
    // The watcher runs inside the folder, so it has to end before the folder is removed.
    watcher.kill();
    await once(watcher, 'exit');
    await rm(folder, { recursive: true });
  });
  const expectResult = (result: string) =>
    vi.waitFor(async () => expect(await readFile(join(folder, 'result'), 'utf8')).toBe(result), {
      timeout: 60_000,
    });

  await expectResult('1 for 5');
  await write('price.txt', '6');
  await expectResult('1 for 6');
  await write('count.ts', 'export const = 2;');
  // Without this wait, the repair could arrive before the broken file was ever tried, and recovery
  // after a failure would go untested.
  await vi.waitUntil(() => errors.includes('Transform failed'), { timeout: 60_000 });
  await write('count.ts', 'export const count: number = 2;');
  await expectResult('2 for 6');
});
