/*
 * Replays builds in a temporary folder and checks which files remain; each build lists a shared
 * file and one of its own.
 */
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { recordBuildAndPruneOld } from './earlier-builds';

test('the files of the latest twenty builds stay, and a repeated build counts once', () => {
  const folder = mkdtempSync(join(tmpdir(), 'builds-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const build = (version: number): string[] => {
    const names = ['unchanged', `view_${version}`];
    for (const name of names) writeFileSync(join(folder, name), '');
    recordBuildAndPruneOld(folder, names);
    return readdirSync(folder);
  };
  for (let version = 1; version <= 20; version++) build(version);
  // Build 20 equals the newest entry, so it replaces that entry and build 1 stays twentieth. Build
  // 21 then pushes build 1 out.
  expect(build(20)).toContain('view_1');
  expect(build(21)).not.toContain('view_1');
  expect(build(21)).toEqual(expect.arrayContaining(['unchanged', 'view_2', 'view_21']));
});
