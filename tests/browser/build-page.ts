import { runPackage } from '../../tools/run/command';
import { findChromium } from './chromium';

/** Runs once before the browser tests, so that they open the page as players get it. */
export async function setup(): Promise<void> {
  if (findChromium()) await buildPage();
}

export async function buildPage(): Promise<void> {
  const { ok, output } = await runPackage('vite/bin/vite.js', ['build'], {
    NODE_ENV: 'production',
  });
  if (!ok) throw new Error(`The page could not be built.\n${output}`);
}
