import opentype, { type Font } from 'opentype.js';
import subsetFont from 'subset-font';
import { kept, keyOf } from '../pictures/kept';
import { Threads } from '../pictures/threads';
import { type Face, faces, openHan, openLatin, thinnest } from './faces';
import type { GlyphJob } from './glyph-thread';
import type { Outline } from './outline';

export interface BuiltFont {
  readonly family: string;
  /** A WOFF2 file. */
  readonly bytes: Uint8Array;
  /** Characters that the faces are made from don't have; the system's font shows them. */
  readonly missing: string;
}

/** Raised when the same characters give other fonts than before. */
const version = 1;

/** Always there: numbers, counters and what players type need them. */
const ascii = Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)).join('');
/** As wide as a Chinese character, though Baloo 2 has some of them too. */
const wide = '，。！？：；、（）《》“”‘’…—～【】「」％＋－／';

const threads = new Threads<readonly GlyphJob[], Outline[][]>(
  new URL('./glyph-thread.ts', import.meta.url),
);

interface Glyph {
  readonly advance: number;
  readonly outlines: readonly Outline[];
}

/** The game's faces with these characters, ASCII and the common signs. */
export function buildFonts(characters: string): Promise<BuiltFont[]> {
  const all = [...new Set(`${ascii}${wide}·×¥°${characters}`)]
    .filter((character) => character >= ' ')
    .sort();
  return Promise.all(faces.map((face) => buildFace(face, all)));
}

async function buildFace(face: Face, characters: readonly string[]): Promise<BuiltFont> {
  const latin = openLatin(face);
  const isLatin = (character: string) =>
    !wide.includes(character) && latin.charToGlyphIndex(character) > 0;
  const han = await hanGlyphs(
    face,
    characters.filter((character) => !isLatin(character)),
  );
  const missing = characters.filter((character) => han.get(character) === null).join('');

  const key = keyOf(version, JSON.stringify(face), characters.join(''));
  const bytes = await kept(`fonts/${key}.woff2`, async () => {
    const glyphs = characters.flatMap((character) => {
      if (isLatin(character)) return latinGlyph(latin, character, face.latinScale);
      const glyph = han.get(character);
      return glyph ? hanGlyph(glyph, character) : [];
    });
    return subsetFont(write(face.family, glyphs), characters.join(''), { targetFormat: 'woff2' });
  });
  return { family: face.family, bytes, missing };
}

/** Rounding takes a few milliseconds each, so it is kept in groups: a new character costs only its own. */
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
      const text = await kept(`fonts/${key}.json`, async () =>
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

function hanGlyph({ advance, outlines }: Glyph, character: string): opentype.Glyph {
  const path = new opentype.Path();
  for (const outline of outlines) {
    path.moveTo(outline[0]!, outline[1]!);
    for (let at = 2; at < outline.length; at += 2) path.lineTo(outline[at]!, outline[at + 1]!);
    path.close();
  }
  return glyphOf(character, advance, path);
}

/** Lifted a little, so that digits stand in the middle of Chinese characters. */
const lift = 8;

function latinGlyph(latin: Font, character: string, scale: number): opentype.Glyph {
  const { path, advanceWidth = 500 } = latin.charToGlyph(character);
  const larger = new opentype.Path();
  const x = (value: number) => Math.round(value * scale);
  const y = (value: number) => Math.round(value * scale + lift);
  for (const part of path.commands) {
    if (part.type === 'M') larger.moveTo(x(part.x), y(part.y));
    if (part.type === 'L') larger.lineTo(x(part.x), y(part.y));
    if (part.type === 'Q') larger.quadraticCurveTo(x(part.x1), y(part.y1), x(part.x), y(part.y));
    if (part.type === 'C') {
      const { x1, y1, x2, y2 } = part;
      larger.bezierCurveTo(x(x1), y(y1), x(x2), y(y2), x(part.x), y(part.y));
    }
    if (part.type === 'Z') larger.close();
  }
  return glyphOf(character, x(advanceWidth), larger);
}

function glyphOf(character: string, advanceWidth: number, path: opentype.Path): opentype.Glyph {
  const unicode = character.codePointAt(0)!;
  return new opentype.Glyph({ name: `u${unicode.toString(16)}`, unicode, advanceWidth, path });
}

const license = 'SIL Open Font License 1.1';

function write(familyName: string, glyphs: readonly opentype.Glyph[]): Buffer {
  const none = new opentype.Glyph({
    name: '.notdef',
    advanceWidth: 500,
    path: new opentype.Path(),
  });
  const font = new opentype.Font({
    familyName,
    styleName: 'Regular',
    unitsPerEm: 1000,
    ascender: 900,
    descender: -200,
    copyright: `Derived from Noto Sans SC and Baloo 2, ${license}`,
    license,
    glyphs: [none, ...glyphs],
  });
  return Buffer.from(font.toArrayBuffer());
}
