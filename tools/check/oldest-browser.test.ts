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
])('finds what the oldest browser lacks in the script %s: %j', (script, newer) => {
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
])('finds what the oldest browser lacks in the style sheet %s: %j', (sheet, newer) => {
  expect(findUnsupportedStyles(sheet)).toEqual(newer);
});
