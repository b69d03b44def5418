import { readdirSync } from 'node:fs';
import { firstHour } from './fonts/first-hour';
import { projectFolder } from './paths';
import { readWithoutComments } from './without-comments';

/** ASCII characters, for numbers, counters and text that players type. */
const ascii = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)).join('');
const signs = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／·×¥°';

/**
 * Files with the messages about problems, such as a lost connection. Their characters are loaded
 * together with those of the first hour, because they can't be fetched once the connection is lost.
 */
const warningFiles = ['common-messages', 'server'].map(
  (name) => `${projectFolder}/content/texts/${name}.ts`,
);
/**
 * Number of shards for the characters that players don't need early. With several shards, a new
 * character changes only one of them.
 */
const OTHER_SHARDS = 6;

const known = new Map<string, readonly string[]>();
let all = '';

/**
 * Returns all characters that the code of content/ and src/ contains, and common signs. The code
 * contains the characters of every text, even if the game puts the text together from parts.
 */
export function allCharacters(): string {
  all ||= [...new Set(ascii + signs + nonAsciiCharactersOf(['content', 'src'].flatMap(sourcesIn)))]
    .sort()
    .join('');
  return all;
}

/**
 * Returns all characters that the game can show, divided into shards. Each shard becomes a font
 * file, which is loaded when a label needs it. The first three contain the characters of the first
 * screens, of the first lessons and of the rest of the first hour.
 */
export function characterShards(family: string): readonly string[] {
  const shards = known.get(family) ?? divideIntoShards(firstHour[family] ?? []);
  known.set(family, shards);
  return shards;
}

function divideIntoShards([screens = '', lessons = '', hour = '']: readonly string[]): string[] {
  const left = new Set(allCharacters());
  const take = (text: string): string[] =>
    [...new Set(text)].filter((character) => left.delete(character)).sort();
  const early = [ascii + signs + screens, lessons, hour + nonAsciiCharactersOf(warningFiles)].map(
    take,
  );
  const rest = [...left];
  const others = Array.from({ length: OTHER_SHARDS }, (_, index) =>
    rest.filter((character) => character.codePointAt(0)! % OTHER_SHARDS === index),
  );
  return [...early, ...others].map((characters) => characters.join(''));
}

const sourcesIn = (folder: string): string[] =>
  readdirSync(`${projectFolder}/${folder}`, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => `${projectFolder}/${folder}/${name}`);

const nonAsciiCharactersOf = (files: readonly string[]): string =>
  files.map((file) => readWithoutComments(file).replace(/[\0-\x7f]+/g, '')).join('');
