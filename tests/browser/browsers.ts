import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { SetupError } from '../../server/setup-error';

interface BrowserKind {
  readonly name: string;
  /** The path of the program that a test starts, or null where something is missing. */
  find(): string | null;
  readonly missing: string;
  /** What Debian has it in. */
  readonly packages: readonly string[];
}

/** Those that the tests play in. */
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
  // All browsers of iPhones are of this kind. It needs a screen, which Xvfb pretends to be.
  webkit: {
    name: 'WebKit',
    find: () => findProgram('Xvfb') && findProgram('WebKitWebDriver'),
    missing: 'no Xvfb and WebKitWebDriver are on PATH',
    packages: ['webkit2gtk-driver', 'xvfb'],
  },
} satisfies Record<string, BrowserKind>;

/** For whoever can't do without it. */
export function requireBrowser(kind: keyof typeof browsers): string {
  const { name, find, missing, packages } = browsers[kind];
  const program = find();
  if (program) return program;
  const command = `apt-get install ${packages.join(' ')}`;
  throw new SetupError(`This needs ${name}, but ${missing}. On Debian run "${command}".`);
}

/** The path of the first of these names that is on PATH. */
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
