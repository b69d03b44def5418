import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';

const FILE = 'licenses.txt';

/** Packages from whose characters the game's two fonts are made. */
const fonts = ['@fontsource/baloo-2', '@fontsource/noto-sans-sc'];
/** Package with the icons in many of the game's pictures. */
const icons = '@iconify-json/fluent-emoji';

/**
 * Adds the licences of all work by others that the game contains. Vite finds the packages in the
 * page's code, but not the fonts and pictures, which are part of the content.
 */
export const notices: Plugin = {
  name: 'notices',
  apply: 'build',
  config: () => ({ build: { license: { fileName: FILE } } }),
  transformIndexHtml: () => [{ tag: 'link', attrs: { rel: 'license', href: FILE } }],
  writeBundle({ dir = '' }) {
    const file = join(dir, FILE);
    const sections = fonts.map(
      (name) => `## ${name} (OFL-1.1)\n\n${readPackageFile(name, 'LICENSE')}`,
    );
    writeFileSync(
      file,
      [readFileSync(file, 'utf8').trim(), ...sections, iconNotice()].join('\n\n'),
    );
  },
};

const readPackageFile = (name: string, file: string): string =>
  readFileSync(join('node_modules', name, file), 'utf8').trim();

/**
 * Returns the notice for the icons. It is written here, because the package names its author and
 * its licence, but doesn't contain the text of the licence.
 */
function iconNotice(): string {
  const { author, license } = JSON.parse(readPackageFile(icons, 'info.json'));
  if (license.spdx !== 'MIT')
    throw new Error(
      `${icons} is now licensed under ${license.spdx}, not MIT. Change its notice in tools/page/notices.ts.`,
    );
  return `## ${icons} (MIT)

Copyright (c) ${author.name}.

Permission is hereby granted, free of charge, to any person obtaining a copy of this software and
associated documentation files (the "Software"), to deal in the Software without restriction,
including without limitation the rights to use, copy, modify, merge, publish, distribute,
sublicense, and/or sell copies of the Software, and to permit persons to whom the Software is
furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or
substantial portions of the Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT
NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND
NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM,
DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM, OUT
OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.
`;
}
