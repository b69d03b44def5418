import type { FontData } from '../../../src/engine/assets/format';
import { usedCharacters } from '../characters';
import { type BuiltFont, buildFonts } from '../fonts/build-fonts';
import type { Maker } from './made';

/** All faces come from one run. */
let built: Promise<BuiltFont[]> | null = null;

export const make: Maker<string> = async (family) => {
  built ??= buildFonts(usedCharacters());
  const font = (await built).find((face) => face.family === family);
  if (!font) throw new Error(`there is no face "${family}"`);
  const data: FontData = { family };
  return { data, files: [{ ending: '.woff2', bytes: font.bytes }] };
};
