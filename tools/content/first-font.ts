import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { buildFace } from './fonts/build-fonts';
import { faces } from './fonts/faces';
import { pageFolder, projectFolder } from './paths';

/**
 * The game's face with no more than the characters of the page itself. It comes inside the page, as
 * not every device has Chinese ones and the whole face is still on its way.
 */
export async function writeFirstFont(): Promise<void> {
  const page = readFileSync(`${projectFolder}/index.html`, 'utf8');
  const characters = [...new Set(page.match(/[^\0-\x7f]/gu))].sort();
  const bytes = await buildFace(faces[0]!, characters);
  mkdirSync(pageFolder, { recursive: true });
  writeFileSync(`${pageFolder}/first-font.woff2`, bytes);
}
