/*
 * Collects the picture names that the sources pass to `sharePictureUrl` as quoted text, adds one
 * picture for each room, and lists those without a file in the share folder.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { chapters } from '../../content/tables/rooms';
import { projectFolder, shareFolder } from '../../tools/content/paths';

test('every picture that a shared message uses has been built', () => {
  const sources = readdirSync(`${projectFolder}/src`, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts'))
    .map((file) => readFileSync(`${projectFolder}/src/${file}`, 'utf8'));
  const named = [...sources.join().matchAll(/sharePictureUrl\('(.+?)'\)/g)].map(([, name]) => name);
  const rooms = chapters.flatMap((chapter) => chapter.rooms.map((id) => `room/${id}.png`));
  // Without this check, a pattern that matches nothing would let the test pass.
  expect(named).not.toEqual([]);
  expect([...named, ...rooms].filter((name) => !existsSync(`${shareFolder}/${name}`))).toEqual([]);
});
