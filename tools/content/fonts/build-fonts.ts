import { inWorker } from '../../run/workers';
import { cached, cacheKey } from '../cache';
import { hashCodeFolder } from '../code-hash';
import { type Face, openChineseFont, openLatinFont, thinnestWeight } from './faces';
import type { roundGlyphs } from './round-glyphs';
import type { Glyph, writeFace } from './write-face';

/**
 * Signs that must be as wide as a Chinese character. They are never taken from Baloo 2, although it
 * has some of them.
 */
const fullWidthSigns = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／';

const roundInWorker = inWorker<typeof roundGlyphs>(
  new URL('./round-glyphs.ts', import.meta.url),
  'roundGlyphs',
);
const writeInWorker = inWorker<typeof writeFace>(
  new URL('./write-face.ts', import.meta.url),
  'writeFace',
);

/**
 * Returns a WOFF2 file of the face with these characters. Characters that its source fonts lack are
 * left out, and devices show them in a font of their own.
 */
export function buildFace(face: Face, characters: readonly string[]): Promise<Uint8Array> {
  const key = cacheKey(hashCodeFolder('fonts'), JSON.stringify(face), characters.join(''));
  return cached(`fonts/${key}.woff2`, async () => {
    const latin = openLatinFont(face);
    const isLatin = (character: string) =>
      !fullWidthSigns.includes(character) && latin.charToGlyphIndex(character) > 0;
    const others = characters.filter((character) => !isLatin(character));
    return writeInWorker({
      face,
      latin: characters.filter(isLatin),
      han: await chineseGlyphs(face, others),
    });
  });
}

/**
 * Returns the glyphs of those characters that the Chinese font has. Rounding a glyph takes a few
 * milliseconds, so the glyphs are cached in groups, and a new character changes only its own group.
 */
async function chineseGlyphs(face: Face, characters: readonly string[]): Promise<Glyph[]> {
  const groups = new Map<number, string[]>();
  for (const character of characters) {
    const range = character.codePointAt(0)! >> 7;
    groups.set(range, [...(groups.get(range) ?? []), character]);
  }
  const drawn = await Promise.all(
    Array.from(groups.values(), async (group) => {
      const key = cacheKey(hashCodeFolder('fonts'), JSON.stringify(face), group.join(''));
      const text = await cached(`fonts/${key}.json`, async () =>
        Buffer.from(JSON.stringify(await drawGlyphs(face, group))),
      );
      return JSON.parse(Buffer.from(text).toString()) as Glyph[];
    }),
  );
  return drawn.flat();
}

async function drawGlyphs(face: Face, characters: readonly string[]): Promise<Glyph[]> {
  const [thin, heavy] = [openChineseFont(thinnestWeight), openChineseFont(face.weight)];
  const known = characters.filter((character) => thin.charToGlyphIndex(character) > 0);
  const outlines = await roundInWorker(
    known.map((character) => ({
      thin: thin.charToGlyph(character).path.commands,
      heavy: heavy.charToGlyph(character).path.commands,
    })),
  );
  return known.map((character, index) => {
    const { advanceWidth = 1000 } = thin.charToGlyph(character);
    return { character, advance: advanceWidth, outlines: outlines[index]! };
  });
}
