/*
 * Searches the sources for decorators that name a class, and checks that `classNamed` finds each
 * name once the modules imported here have loaded.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { classNamed } from '../engine';
import './launch';
import './test-tools';

const source = `${import.meta.dirname}/..`;
/**
 * The decorator must start its line, with the name in single quotes.
 */
const named = /^@(?:registered|main|controller|viewController)\('(\w+)'\)/gm;

test('the game knows every class that is looked up by its name', () => {
  // Collected first, so one failure lists them all.
  const missing: string[] = [];
  for (const file of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts')) continue;
    for (const [, name = ''] of readFileSync(`${source}/${file}`, 'utf8').matchAll(named)) {
      if (!classNamed(name)) missing.push(`${name} of ${file}: import it in src/app/classes.ts`);
    }
  }
  expect(missing).toEqual([]);
});
