import { findChromium } from '../../tests/browser/chromium';
import { run } from '../run/command';

/** Sees to a browser for the tests. Returns null, or why there is none: first in a line, then at length. */
export async function provideChromium(): Promise<string | null> {
  if (findChromium()) return null;
  const missing = 'no Chromium or Chrome is on PATH or in CHROMIUM';
  const maySetUp = process.getuid?.() === 0 && (await run('apt-get', ['--version'])).ok;
  if (!maySetUp) return missing;
  console.log("Installing Debian's Chromium for the browser tests …");
  const script =
    'apt-get update && apt-get install -y --no-install-recommends chromium fonts-liberation';
  const { output } = await run('sh', ['-c', script], { DEBIAN_FRONTEND: 'noninteractive' });
  return findChromium() ? null : `${missing}, and it could not be installed\n${output}`;
}
