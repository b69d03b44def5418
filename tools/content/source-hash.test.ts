/*
 * Checks that a hash follows imported values through several files but ignores imported types.
 * Each hash is taken from a small set of sources written to a temporary folder.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { sourceHash } from './source-hash';

/** A source that takes a value from one file, and only types from another. */
function hashOf(value: string, types: string): string {
  // `sourceHash` remembers modules by their path, so reusing a folder would return the hash of the
  // old text.
  const folder = mkdtempSync(join(tmpdir(), 'sources-'));
  // "view.ts" and "part.ts" lead to each other, so following them must also end in a cycle.
  const files = {
    'view.ts': `import type {\n  Size,\n} from './types';\nimport {\n  size,\n} from './part';\nsize;`,
    'part.ts': `export { size } from './value';\nexport * from './view';`,
    'value.ts': value,
    'types.ts': types,
  };
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text);
  const hash = sourceHash(join(folder, 'view.ts'));
  rmSync(folder, { recursive: true });
  return hash;
}

test('a source is another one when something that it imports has changed, types aside', () => {
  const first = hashOf('export const size = 1;', 'export type Size = 1;');
  expect(hashOf('export const size = 1;', 'export type Size = 2;')).toBe(first);
  expect(hashOf('export const size = 2;', 'export type Size = 1;')).not.toBe(first);
});
