/*
 * Runs a real program under `Follower` in a temporary folder and changes its files one after
 * another. The program writes what it has read to `result`, so the content of that file shows
 * which version ran last.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Follower } from './follower';

test('a program starts again with each change of what it is made from, also after one that broke it', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'followed-'));
  const write = (name: string, text: string) => writeFile(join(folder, name), text);
  // Makes Node.js treat the folder's files as ES modules, as `import.meta` requires.
  await write('package.json', '{ "type": "module" }');
  await write('price.txt', '5');
  await write('count.ts', 'export const count: number = 1;');
  await write(
    'program.ts',
    `import { readFileSync, writeFileSync } from 'node:fs';
    import { count } from './count';
    const read = (name: string) => new URL(name, import.meta.url);
    writeFileSync(read('result'), count + ' for ' + readFileSync(read('price.txt')));
    setInterval(() => {}, 1000);`,
  );
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The price is read, not imported, so the follower learns of it only through `files`.
  const follower = new Follower(join(folder, 'program.ts'), { files: [join(folder, 'price.txt')] });
  const status = follower.run();
  onTestFinished(async () => {
    follower.stop();
    // Waits until the program has ended before its folder is removed.
    await status;
    errors.mockRestore();
    await rm(folder, { recursive: true });
  });
  const gives = (result: string) =>
    vi.waitFor(async () => expect(await readFile(join(folder, 'result'), 'utf8')).toBe(result), {
      timeout: 60_000,
    });

  await gives('1 for 5');
  await write('price.txt', '6');
  await gives('1 for 6');
  await write('count.ts', "export { count } from './missing';");
  // The broken start must have failed before the missing file appears; otherwise the program might
  // never start without it.
  await vi.waitFor(() => expect(errors).toHaveBeenCalled(), { timeout: 60_000 });
  await write('missing.ts', 'export const count: number = 2;');
  await gives('2 for 6');
});
