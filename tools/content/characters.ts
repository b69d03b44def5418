import { readdirSync } from 'node:fs';
import { firstHour } from './fonts/first-hour';
import { projectFolder } from './paths';
import { readWithoutComments } from './without-comments';

/** Numbers, counters and what players type need them. */
const ascii = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)).join('');
const signs = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／·×¥°';

/**
 * The files of content/texts/ that tell what is the matter: they come with the first hour's characters, as
 * those can't be fetched once the network is lost.
 */
const warningFiles = ['common-messages', 'server'].map(
  (name) => `${projectFolder}/content/texts/${name}.ts`,
);
/** All other characters are spread over so many: a new one has only its own shard made anew. */
const OTHER_SHARDS = 6;

const known = new Map<string, readonly string[]>();
let all = '';

/** They are taken from the sources themselves: whatever a text is put together from, its characters stand there. */
export function allCharacters(): string {
  all ||= [...new Set(ascii + signs + nonAsciiCharactersOf(['content', 'src'].flatMap(sourcesIn)))]
    .sort()
    .join('');
  return all;
}

/**
 * All characters that the game can show, in the shards of a face: those of the first screens, of the first
 * lessons and of the first hour, and the rest. A label fetches what it needs and isn't there yet.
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
