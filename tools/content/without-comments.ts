import { readFileSync } from 'node:fs';
import { parseSync } from 'vite';

/**
 * Returns the code of a TypeScript file without its comments, so that a changed comment doesn't
 * rebuild any asset.
 */
export function readWithoutComments(file: string): string {
  const text = readFileSync(file, 'utf8');
  const { comments } = parseSync(file, text);
  return comments.reduceRight(
    (code, { start, end }) => code.slice(0, start) + code.slice(end),
    text,
  );
}
