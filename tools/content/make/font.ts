/*
 * Builds one WOFF2 file for each shard of a font family's characters. `Promise.all` keeps the
 * order, so the file at a position holds the characters of the shard at that position.
 */
import type { FontData } from '../../../src/engine/assets/format';
import { characterShards } from '../characters';
import { buildFace } from '../fonts/build-fonts';
import { faces } from '../fonts/faces';
import type { Maker } from './made';

export const make: Maker<string> = async (family) => {
  const face = faces.find((one) => one.family === family);
  if (!face)
    throw new Error(`there is no font face "${family}". tools/content/fonts/faces.ts lists them`);
  const shards = characterShards(family);
  const fonts = await Promise.all(shards.map((characters) => buildFace(face, [...characters])));
  const data: FontData = { family, shards };
  return { data, files: fonts.map((bytes) => ({ ending: '.woff2', bytes })) };
};
