import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { defineConfig } from 'vitest/config';
import { BaseSequencer } from 'vitest/node';

const browserTests = 'tests/browser/**/*.test.ts';
const gameTests = 'tests/game/**/*.test.ts';

/** Only for a test that hangs: most take a second, but the machine may have much else to do. */
const limits = { testTimeout: 300_000, hookTimeout: 300_000 };

/** Not in `node_modules`, which several copies of the project may share. */
const cacheDir = 'build/cache/tests';

/** Vitest doesn't see that these change what it compiles, and where it prepares packages. */
const settings = createHash('md5');
for (const file of ['tsconfig.json', 'vitest.config.ts', 'package-lock.json']) {
  settings.update(readFileSync(file));
}
const modules = `${cacheDir}/modules/${settings.digest('hex')}`;

/** What plays for long, the longest first. Of a new clone Vitest only knows how large the files are. */
const longOnes = [
  '/tests/browser/platforms',
  '/tests/game/bot',
  '/tests/game/',
  '/tests/server/',
  '',
];

type TestFiles = Parameters<BaseSequencer['sort']>[0];

/** A worker that begins a long file last keeps all others waiting. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestFiles): Promise<TestFiles> {
    const rank = ({ moduleId }: TestFiles[number]) =>
      longOnes.findIndex((part) => moduleId.includes(part));
    return (await super.sort(files)).sort((a, b) => rank(a) - rank(b));
  }
}

function inNode(name: string) {
  return {
    name,
    // What is compiled for one project imports the packages that were prepared for it.
    experimental: { fsModuleCachePath: `${modules}/${name}` },
    // Every process loads PixiJS anew: in one file it comes much faster than in 750.
    deps: { optimizer: { ssr: { enabled: true, include: ['pixi.js'] } } },
    setupFiles: ['src/engine/host/node/environment.ts', 'tests/support/begin-at.ts'],
    // Where the machine stands must not matter, either: the task pass keeps the days of its device.
    env: { TZ: 'Asia/Shanghai' },
    // A thread that ends in the middle of a request takes all others with it.
    pool: 'forks' as const,
    ...limits,
  };
}

export default defineConfig({
  test: {
    globalSetup: 'tests/support/build-missing.ts',
    sequence: { sequencer: LongestFirst },
    experimental: { fsModuleCache: true, fsModuleCachePath: modules },
    projects: [
      {
        cacheDir,
        test: {
          ...inNode('unit'),
          include: ['{src,server,content,tools,tests}/**/*.test.ts'],
          exclude: [browserTests, gameTests],
        },
      },
      {
        cacheDir,
        test: {
          ...inNode('game'),
          include: [gameTests],
          // The whole game loads once for all files of a worker: each test ends the game that it began.
          isolate: false,
        },
      },
      {
        cacheDir,
        test: {
          name: 'browser',
          include: [browserTests],
          globalSetup: 'tests/browser/build-page.ts',
          setupFiles: ['tests/support/begin-at.ts'],
          ...limits,
          // Each draws in software and in real time.
          maxWorkers: 3,
          // In real time a window can open between the look at a button and the tap on it.
          retry: 1,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
