import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { defineConfig } from 'vitest/config';
import { BaseSequencer } from 'vitest/node';

const browserTests = 'tests/browser/**/*.test.ts';
const gameTests = 'tests/game/**/*.test.ts';

/**
 * Most tests take a second. The limit is high because it should only end tests that hang, and other
 * work may slow the machine down.
 */
const limits = { testTimeout: 300_000, hookTimeout: 300_000 };

/** Not in `node_modules`, because several copies of the project may share that folder. */
const cacheDir = 'build/cache/tests';

/**
 * Files on which Vitest's compiled modules and prepared packages depend, though Vitest doesn't
 * notice their changes. Their digest names the cache folder.
 */
const settings = createHash('md5');
for (const file of ['tsconfig.json', 'vitest.config.ts', 'package-lock.json']) {
  settings.update(readFileSync(file));
}
const modules = `${cacheDir}/modules/${settings.digest('hex')}`;

/**
 * Parts of the paths of test files that take long, the slowest first. In a new clone, Vitest knows
 * only the sizes of the files.
 */
const longOnes = [
  '/tests/browser/platforms',
  '/tests/game/bot',
  '/tests/game/',
  '/tests/server/',
  '',
];

type TestFiles = Parameters<BaseSequencer['sort']>[0];

/**
 * Starts slow files first. Otherwise all other workers would wait in the end for the one that
 * started a slow file last.
 */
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
    // A folder for each project, because compiled modules import the packages that were prepared
    // for their own project.
    experimental: { fsModuleCachePath: `${modules}/${name}` },
    // Bundles PixiJS into one file. Every process loads it again, and 750 separate files take much
    // longer.
    deps: { optimizer: { ssr: { enabled: true, include: ['pixi.js'] } } },
    setupFiles: ['src/engine/host/node/environment.ts', 'tests/support/set-clock.ts'],
    // Results must not depend on the machine's time zone: the task pass uses the days of its
    // device.
    env: { TZ: 'Asia/Shanghai' },
    // Processes instead of threads: a thread that ends in the middle of a request ends all others,
    // too.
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
          // The game's modules load once for all files of a worker. This works because each test
          // ends the game that it has started.
          isolate: false,
        },
      },
      {
        cacheDir,
        test: {
          name: 'browser',
          include: [browserTests],
          globalSetup: 'tests/browser/build-page.ts',
          setupFiles: ['tests/support/set-clock.ts'],
          ...limits,
          // Each test draws in software and in real time, so more of them would slow each other
          // down.
          maxWorkers: 3,
          // Browser tests run in real time, so a window can open after a test has located a button
          // and before it taps.
          retry: 1,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
