import { readdirSync, readFileSync } from 'node:fs';
import { projectFolder } from './paths';

let used: string | null = null;

/**
 * All characters beyond ASCII that the game can show, in one order. They are taken from the sources
 * themselves: whatever a text is put together from, its characters stand there.
 */
export function usedCharacters(): string {
  if (used === null) {
    const found = new Set<string>();
    const folder = `${projectFolder}/content`;
    for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
      if (!name.endsWith('.ts')) continue;
      const text = readFileSync(`${folder}/${name}`, 'utf8');
      for (const [character] of text.matchAll(/[^\0-\x7f]/gu)) found.add(character);
    }
    used = [...found].sort().join('');
  }
  return used;
}
