import { chromium } from 'playwright-core';
import { createServer } from 'vite';
import { requireBrowser } from '../../tests/browser/browsers';
import { projectFolder } from '../content/paths';
import type { Measured } from './measure';

declare global {
  interface Window {
    /** What a page of this folder measures, in ms. */
    found?: Promise<Record<string, number>>;
  }
}

/** Opens a page of this folder in Chromium and returns what it measured. */
async function visit(page: string): Promise<Record<string, number>> {
  const server = await createServer({
    root: projectFolder,
    configFile: false,
    logLevel: 'error',
    cacheDir: 'build/vite-bench',
    // All packages are found before the first visit: a page can't be loaded twice here.
    optimizeDeps: { entries: ['tools/bench/*-page.html'] },
    server: { port: 0, hmr: false },
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath: requireBrowser('chromium'),
    args: ['--disable-quic'],
  });
  try {
    const tab = await browser.newPage();
    tab.on('pageerror', (error) => console.error(error));
    await tab.goto(`${server.resolvedUrls?.local[0]}tools/bench/${page}`);
    await tab.waitForFunction(() => window.found);
    return (await tab.evaluate(() => window.found)) ?? {};
  } finally {
    await browser.close();
    await server.close();
  }
}

/** Reads single times off one visit of a page. */
export function measuredOn(page: string) {
  let found: Promise<Record<string, number>> | null = null;
  return (read: (all: Record<string, number>) => number, goal?: number) =>
    async (): Promise<Measured> => {
      found ??= visit(page);
      return { value: read(await found), unit: 'ms', goal };
    };
}
