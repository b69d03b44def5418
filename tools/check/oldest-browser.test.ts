import { expect, test } from 'vitest';
import { findUnsupportedCode, findUnsupportedStyles } from './oldest-browser';

test.each([
  ['items.map(read).includes(crypto.getRandomValues(bytes))', []],
  ['items.toSorted()', ['.toSorted']],
  ['Array.prototype.toSorted = sort; items.toSorted()', []],
  ['Object.groupBy(items, kind)', ['Object.groupBy']],
  ['class Row { groupBy() {} } row.groupBy(kind)', []],
  ['AbortSignal.timeout(5); Promise.any(all)', ['AbortSignal.timeout']],
  ['new CompressionStream(kind); crypto.randomUUID()', ['CompressionStream', '.randomUUID']],
  ['const { a: ML = b } = parts; new ML()', []],
  ['/(?<!a)b/.test(text)', ['/(?<!a)b/']],
])('%s uses what is newer: %j', (script, newer) => {
  expect(findUnsupportedCode([script])).toEqual(newer);
});

test.each([
  ['a:hover{color:red;inset:0;width:min(1vw,2vh)}', []],
  ['a{height:100dvh}', ['0dvh']],
  [
    '@supports (height:1dvh){a{height:100dvh}}b{width:5cqw;container-type:size}',
    ['container-type', '5cqw'],
  ],
  ['@layer a{b:has(c){color:red}}', ['has', 'layer']],
])('%s styles with what is newer: %j', (sheet, newer) => {
  expect(findUnsupportedStyles(sheet)).toEqual(newer);
});
