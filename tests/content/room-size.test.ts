/*
 * Adds up the stored files of each room's bundles and compares the sum with one limit.
 */
import { readdirSync, statSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { rooms } from '../../content/tables/rooms';
import { platformContentFolder } from '../../tools/content/paths';
import { readBuildSettings } from '../../tools/content/settings';
import { currentBundleFolders } from '../../tools/content/write-bundles';

/**
 * The largest size of a room in bytes, as stored. A content server may send files without
 * compression.
 */
const LARGEST_ROOM = 600_000;

const current = currentBundleFolders();
/**
 * Keeps only files that lie directly in a current bundle's folder.
 */
const files = readdirSync(platformContentFolder(readBuildSettings()), {
  recursive: true,
  withFileTypes: true,
}).filter((file) => file.isFile() && current.has(basename(file.parentPath)));

test.each(rooms)('all bundles of the room $group together stay under 600 kB', ({ id }) => {
  // The underscore ends the id, so room 1 doesn't also match the folders of room 12.
  const sizes = files
    .filter(({ parentPath }) => parentPath.includes(`room${id}_`))
    .map(({ parentPath, name }) => statSync(`${parentPath}/${name}`).size);
  // No match means that nothing was measured, and `reduce` without a start value would throw.
  expect(sizes).not.toEqual([]);
  expect(sizes.reduce((sum, size) => sum + size)).toBeLessThan(LARGEST_ROOM);
});
