import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { buildFace } from './fonts/build-fonts';
import { faces } from './fonts/faces';
import { pageFolder, projectFolder } from './paths';

/**
 * Writes a font with only the characters of the page's own texts. It is embedded in the page,
 * because some devices have no Chinese font, and the game's fonts aren't loaded yet.
 */
export async function writePageFont(): Promise<void> {
  const page = readFileSync(`${projectFolder}/index.html`, 'utf8');
  const characters = [...new Set(page.match(/[^\0-\x7f]/gu))].sort();
  const bytes = await buildFace(faces[0]!, characters);
  mkdirSync(pageFolder, { recursive: true });
  writeFileSync(`${pageFolder}/first-font.woff2`, bytes);
}
