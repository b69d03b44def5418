import { defineConfig } from 'vitest/config';

const browserTests = 'tests/browser/**/*.test.ts';

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,server,content,tools,tests}/**/*.test.ts'],
          exclude: [browserTests],
          // Every test file loads PixiJS anew: in one file it comes much faster than in 750.
          deps: { optimizer: { ssr: { enabled: true, include: ['pixi.js'] } } },
          pool: 'threads',
          setupFiles: ['src/engine/host/node/environment.ts'],
          // They take a second at most, but the machine may have much else to do.
          testTimeout: 30_000,
          hookTimeout: 30_000,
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
