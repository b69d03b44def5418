import { browsers } from '../../tests/browser/browsers';
import { run } from '../run/command';

export interface MissingBrowser {
  /** Why the browser can't be used, in one line. */
  readonly reason: string;
  readonly output: string;
}

/**
 * Installs the browsers that the tests need, if this process runs as root on Debian. Returns those
 * that are still missing.
 */
export async function installMissingBrowsers(): Promise<MissingBrowser[]> {
  const findMissing = () => Object.values(browsers).filter(({ find }) => !find());
  const missing = findMissing();
  if (missing.length === 0) return [];
  let output = '';
  if (process.getuid?.() === 0 && (await run('apt-get', ['--version'])).ok) {
    const names = missing.map(({ name }) => name).join(' and ');
    console.log(`Installing Debian's ${names} for the browser tests …`);
    const packages = missing.flatMap((browser) => browser.packages).join(' ');
    const script = `apt-get update && apt-get install -y --no-install-recommends ${packages}`;
    ({ output } = await run('sh', ['-c', script], { DEBIAN_FRONTEND: 'noninteractive' }));
  }
  return findMissing().map((browser) => ({ reason: browser.missing, output }));
}
