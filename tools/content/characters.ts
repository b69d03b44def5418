import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { projectFolder } from './paths';

/** Numbers, counters and what players type need them. */
const ascii = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)).join('');
const signs = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／·×¥°';

/**
 * The files of content/texts/ whose characters are loaded ahead: for the first screens, and for the
 * main screen with its guides. This only spares waiting; a label fetches any other character that it
 * needs.
 */
const ahead = [
  ['kit', 'dialogs', 'loading', 'login', 'server', 'story'],
  ['main', 'status', 'board', 'board-tips', 'orders', 'rooms', 'activities']
    // Their titles stand below the entrances.
    .concat('../art/entrance-looks', '../tables/guides'),
];
/** All other characters are spread over so many: a new one has only its own shard made anew. */
const OTHER_SHARDS = 6;

let shards: readonly string[] | null = null;

/**
 * All characters that the game can show, in the shards of a font. They are taken from the sources
 * themselves: whatever a text is put together from, its characters stand there.
 */
export function characterShards(): readonly string[] {
  shards ??= divide();
  return shards;
}

function divide(): string[] {
  const taken = new Set<string>();
  const take = (text: string): string[] => {
    const fresh = [...new Set(text)].filter((character) => !taken.has(character)).sort();
    for (const character of fresh) taken.add(character);
    return fresh;
  };
  const early = ahead.map((names, index) => {
    const files = names.map((name) => `${projectFolder}/content/texts/${name}.ts`);
    return take((index === 0 ? ascii + signs : '') + beyondAscii(files.filter(existsSync)));
  });
  const rest = take(beyondAscii(['content', 'src'].flatMap(sourcesIn)));
  const others = Array.from({ length: OTHER_SHARDS }, (_, index) =>
    rest.filter((character) => character.codePointAt(0)! % OTHER_SHARDS === index),
  );
  return [...early, ...others].map((characters) => characters.join(''));
}

const sourcesIn = (folder: string): string[] =>
  readdirSync(`${projectFolder}/${folder}`, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => `${projectFolder}/${folder}/${name}`);

const beyondAscii = (files: readonly string[]): string =>
  files.map((file) => readFileSync(file, 'utf8').replace(/[\0-\x7f]+/g, '')).join('');
