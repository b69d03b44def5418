import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { performance } from 'node:perf_hooks';
import { gzipSync } from 'node:zlib';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { projectFolder } from '../run/command';
import type { Measurements } from './measure';

export const measurements: Measurements = {
  'page and code, gzipped': async () => {
    await buildPage();
    const folder = join(projectFolder, 'dist');
    const entries = await readdir(folder, { recursive: true, withFileTypes: true });
    const files = entries.filter((entry) => entry.isFile());
    const sizes = await Promise.all(
      files.map(async ({ parentPath, name }) => {
        return gzipSync(await readFile(join(parentPath, name))).length;
      }),
    );
    return { value: sizes.reduce((sum, size) => sum + size, 0) / 1000, unit: 'kB' };
  },
  'from opening the page to ready, in Chromium': async () => {
    const server = await GameServer.start();
    try {
      const game = await GamePage.launch();
      try {
        const start = performance.now();
        await game.open(server.address);
        return { value: performance.now() - start, unit: 'ms' };
      } finally {
        await game.close();
      }
    } finally {
      await server.stop();
    }
  },
};
