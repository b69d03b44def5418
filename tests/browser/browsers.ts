import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { SetupError } from '../../server/setup-error';

interface BrowserKind {
  readonly name: string;
  /**
   * Returns the path of the program that starts this browser, or null if a program that it needs is
   * missing.
   */
  find(): string | null;
  readonly missing: string;
  /** The Debian packages that contain everything needed. */
  readonly packages: readonly string[];
}

/** The browsers in which the tests play. */
export const browsers = {
  chromium: {
    name: 'Chromium',
    find: () =>
      process.env.CHROMIUM ||
      findProgram(
        'chromium',
        'chromium-browser',
        'google-chrome',
        'google-chrome-stable',
        'chrome',
      ),
    missing: 'no Chromium or Chrome is on PATH or in CHROMIUM',
    packages: ['chromium', 'fonts-liberation'],
  },
  // Every browser on an iPhone uses WebKit. It needs a display, and Xvfb provides a virtual one.
  webkit: {
    name: 'WebKit',
    find: () => findProgram('Xvfb') && findProgram('WebKitWebDriver'),
    missing: 'no Xvfb and WebKitWebDriver are on PATH',
    packages: ['webkit2gtk-driver', 'xvfb'],
  },
} satisfies Record<string, BrowserKind>;

/**
 * Returns the path of this browser's program. If the browser isn't installed, throws an error that
 * names the missing packages.
 */
export function requireBrowser(kind: keyof typeof browsers): string {
  const { name, find, missing, packages } = browsers[kind];
  const program = find();
  if (program) return program;
  const command = `apt-get install ${packages.join(' ')}`;
  throw new SetupError(`This needs ${name}, but ${missing}. On Debian run "${command}".`);
}

/** Returns the path of the first of these programs that is on PATH. */
function findProgram(...names: readonly string[]): string | null {
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean);
  const paths = names.flatMap((name) => folders.map((folder) => join(folder, name)));
  return paths.find(isProgram) ?? null;
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
