import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { gameConfig } from '../tables/game-config';
import { joinTexts } from './join';
import { zh } from './zh';

/** All words of the code and of the prefabs, where a text can be asked for. */
const words = new Set(
  ['src', 'server', 'content'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.ts') && !(folder === 'content' && /^texts\b/.test(name)))
      .flatMap((name) => readFileSync(`${folder}/${name}`, 'utf8').match(/\w+/g) ?? []),
  ),
);

test('every text is shown somewhere', () => {
  const inTables = new Set(JSON.stringify(gameConfig).match(/\w+/g));
  expect(Object.keys(zh).filter((key) => !words.has(key) && !inTables.has(key))).toEqual([]);
});

test('every text that the code names is there', () => {
  const named = [...words].filter((word) => /^(UI|TC|tishi|tips|ui)_\w+$/.test(word));
  expect(named.filter((key) => !(key in zh))).toEqual([]);
});

test('two texts for one key are refused with both their places', () => {
  expect(() => joinTexts({ one: { ok: 'a' }, two: { ok: 'b' } })).toThrow(
    '"ok" stands in one and in two',
  );
});
