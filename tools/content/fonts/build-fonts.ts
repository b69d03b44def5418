import { Threads } from '../../run/threads';
import { cached, keyOf } from '../cache';
import { type Face, openHan, openLatin, thinnest } from './faces';
import type { GlyphJob } from './glyph-thread';
import type { Outline } from './outline';
import type { FaceJob, Glyph } from './write-thread';

export interface BuiltFont {
  readonly family: string;
  /** A WOFF2 file. */
  readonly bytes: Uint8Array;
  /** Characters that the faces are made from don't have; the system's font shows them. */
  readonly missing: string;
}

/** Raised when the same characters give other fonts than before. */
const version = 2;

/** As wide as a Chinese character, though Baloo 2 has some of them too. */
const wide = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／';

const threads = new Threads<readonly GlyphJob[], Outline[][]>(
  new URL('./glyph-thread.ts', import.meta.url),
);
const writers = new Threads<FaceJob, Uint8Array>(new URL('./write-thread.ts', import.meta.url));

/** A face with these characters only. */
export async function buildFace(face: Face, characters: readonly string[]): Promise<BuiltFont> {
  const latin = openLatin(face);
  const isLatin = (character: string) =>
    !wide.includes(character) && latin.charToGlyphIndex(character) > 0;
  const han = await hanGlyphs(
    face,
    characters.filter((character) => !isLatin(character)),
  );
  const missing = characters.filter((character) => han.get(character) === null).join('');

  const key = keyOf(version, JSON.stringify(face), characters.join(''));
  const bytes = await cached(`fonts/${key}.woff2`, () =>
    writers.run({
      face,
      latin: characters.filter(isLatin),
      han: [...han].flatMap(([character, glyph]) => (glyph ? { character, ...glyph } : [])),
    }),
  );
  return { family: face.family, bytes, missing };
}

/** Rounding takes a few milliseconds each, so it is cached in groups: a new character costs only its own. */
async function hanGlyphs(
  face: Face,
  characters: readonly string[],
): Promise<Map<string, Glyph | null>> {
  const groups = new Map<number, string[]>();
  for (const character of characters) {
    const range = character.codePointAt(0)! >> 7;
    groups.set(range, [...(groups.get(range) ?? []), character]);
  }
  const drawn = await Promise.all(
    Array.from(groups.values(), async (group) => {
      const key = keyOf(version, JSON.stringify(face), group.join(''));
      const text = await cached(`fonts/${key}.json`, async () =>
        Buffer.from(JSON.stringify(await roundGlyphs(face, group))),
      );
      const glyphs = JSON.parse(Buffer.from(text).toString()) as (Glyph | null)[];
      return group.map((character, index) => [character, glyphs[index]!] as const);
    }),
  );
  return new Map(drawn.flat());
}

/** Nothing in place of a character that the fonts don't have. */
async function roundGlyphs(face: Face, characters: readonly string[]): Promise<(Glyph | null)[]> {
  const [thin, heavy] = [openHan(thinnest), openHan(face.weight)];
  const known = characters.filter((character) => thin.charToGlyphIndex(character) > 0);
  const outlines = await threads.run(
    known.map((character) => ({
      thin: thin.charToGlyph(character).path.commands,
      heavy: heavy.charToGlyph(character).path.commands,
    })),
  );
  return characters.map((character) => {
    const index = known.indexOf(character);
    if (index < 0) return null;
    const { advanceWidth = 1000 } = thin.charToGlyph(character);
    return { advance: advanceWidth, outlines: outlines[index]! };
  });
}
