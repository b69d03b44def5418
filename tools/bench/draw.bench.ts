import { chromium } from 'playwright-core';
import { createServer } from 'vite';
import { findChromium } from '../../tests/browser/chromium';
import { projectFolder } from '../run/command';
import type { Measured, Measurements } from './measure';

let found: Promise<Record<string, number>> | null = null;

/** All that the page measured, by one visit. */
async function visit(): Promise<Record<string, number>> {
  const server = await createServer({
    root: projectFolder,
    configFile: false,
    logLevel: 'error',
    cacheDir: 'build/vite-bench',
    server: { port: 0, hmr: false },
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath: findChromium() ?? undefined,
    args: ['--disable-quic'],
  });
  try {
    const page = await browser.newPage();
    await page.goto(`${server.resolvedUrls?.local[0]}tools/bench/draw-page.html`);
    await page.waitForFunction(() => window.found);
    return (await page.evaluate(() => window.found)) ?? {};
  } finally {
    await browser.close();
    await server.close();
  }
}

const measured =
  (read: (all: Record<string, number>) => number, goal?: number) => async (): Promise<Measured> => {
    found ??= visit();
    return { value: read(await found), unit: 'ms', goal };
  };

export const measurements: Measurements = {
  'still scene of 2,000 sprites, a frame': measured(({ still = 0 }) => still, 0.05),
  '2,000 moving sprites with PixiJS alone': measured(({ pixi = 0 }) => pixi),
  'what the layer adds to that': measured(({ pixi = 0, moving = 0 }) => moving - pixi, 0.1),
  '300 nodes with sprites made and destroyed': measured(({ making = 0 }) => making, 3),
  '50 labels with new texts, a frame': measured(({ labels = 0 }) => labels),
};
