import { defineConfig } from 'vitest/config';

const browserTests = 'tests/browser/**/*.test.ts';
/** They play against the real server. */
const servedTests = 'tests/{game,server}/**/*.test.ts';

const common = {
  // Every test file loads PixiJS anew: in one file it comes much faster than in 750.
  deps: { optimizer: { ssr: { enabled: true, include: ['pixi.js'] } } },
  setupFiles: ['src/engine/host/node/environment.ts'],
  // They take a second at most, but the machine may have much else to do.
  testTimeout: 30_000,
  hookTimeout: 30_000,
};

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          ...common,
          name: 'unit',
          include: ['{src,server,content,tools,tests}/**/*.test.ts'],
          exclude: [browserTests, servedTests],
          pool: 'threads',
        },
      },
      {
        test: {
          ...common,
          name: 'unit-served',
          include: [servedTests],
          // A thread that ends in the middle of a request takes all others with it.
          pool: 'forks',
        },
      },
      {
        test: {
          name: 'browser',
          include: [browserTests],
          globalSetup: 'tests/browser/build-page.ts',
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
});
