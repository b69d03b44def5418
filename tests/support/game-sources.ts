import { readdirSync, readFileSync } from 'node:fs';

/** Returns the contents of all source files of the game and its prefabs, without their tests. */
export const readGameSources = (): string[] =>
  ['src', 'content/assets', 'content/kit'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
      .map((name) => readFileSync(`${folder}/${name}`, 'utf8')),
  );
