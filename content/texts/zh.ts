import { readdirSync } from 'node:fs';
import { guideTexts } from '../tables/guides';
import { joinTexts, type Texts } from './join';

const tables: Record<string, Texts> = { guideTexts };
for (const file of readdirSync(import.meta.dirname).sort()) {
  const name = /^([^.]+)\.ts$/.exec(file)?.[1];
  if (!name || name === 'zh' || name === 'join') continue;
  for (const [key, texts] of Object.entries<Texts>(
    await import(/* @vite-ignore */ `./${name}.ts`),
  )) {
    if (key.endsWith('Texts')) tables[`${key} of ${file}`] = texts;
  }
}

/**
 * All texts of the game by key. They come from every export in this folder whose name ends in
 * "Texts". "&0", "&1" and so on stand for values that the game fills in.
 */
export const zh = joinTexts(tables);
