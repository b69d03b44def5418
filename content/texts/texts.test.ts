import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { gameConfig } from '../tables/game-config';
import { joinTexts } from './join';
import { zh } from './zh';

const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !(folder === 'content' && /^texts\b/.test(name)))
    .map((name) => readFileSync(`${folder}/${name}`, 'utf8'));

const client = filesIn('src');
/** All code and prefabs that could refer to a text by its key. */
const code = [...client, ...filesIn('server'), ...filesIn('content')];
const words = new Set(code.flatMap((file) => file.match(/\w+/g) ?? []));
/** Patterns for keys that the code composes, such as `story_${page}`. */
const composed = code
  .flatMap((file) => [...file.matchAll(/`(\w*)\$\{[^{}`]+\}(\w*)`/g)])
  .filter(([, start = '', end = '']) => start.length + end.length > 2)
  .map(([, start, end]) => new RegExp(`^${start}\\w+${end}$`));

test('the game shows every text somewhere', () => {
  const inTables = new Set(JSON.stringify(gameConfig).match(/\w+/g));
  const isShown = (key: string): boolean =>
    words.has(key) || inTables.has(key) || composed.some((form) => form.test(key));
  expect(Object.keys(zh).filter((key) => !isShown(key))).toEqual([]);
});

test('every text that the code names is there', () => {
  const named = [...words].filter((word) => /^(UI|TC|tishi|tips|ui)_\w+$/.test(word));
  const lookUp = /\b(?:getLabel|getStringForKey|tip|TipsManager\.instance\.show)\(\s*'(\w+)'/g;
  const asked = client.flatMap((file) => [...file.matchAll(lookUp)].map(([, key = '']) => key));
  expect([...named, ...asked].filter((key) => !(key in zh))).toEqual([]);
});

test('two texts for one key are refused with both their places', () => {
  expect(() => joinTexts({ one: { ok: 'a' }, two: { ok: 'b' } })).toThrow(
    'The text "ok" is defined in one and again in two',
  );
});
