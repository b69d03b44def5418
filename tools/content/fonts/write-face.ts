import opentype, { type Font } from 'opentype.js';
import subsetFont from 'subset-font';
import { type Face, openLatinFont } from './faces';
import type { Outline } from './outline';

export interface Glyph {
  readonly character: string;
  readonly advance: number;
  readonly outlines: readonly Outline[];
}

export interface FaceJob {
  readonly face: Face;
  /** Characters that are taken from the Latin font. */
  readonly latin: readonly string[];
  readonly han: readonly Glyph[];
}

/** Returns a WOFF2 file. The same characters always give the same bytes. */
export async function writeFace({ face, latin, han }: FaceJob): Promise<Uint8Array> {
  const font = openLatinFont(face);
  const glyphs = [
    ...latin.map((character) => latinGlyph(font, character, face.latinScale)),
    ...han.map(hanGlyph),
  ];
  const characters = [...latin, ...han.map(({ character }) => character)].join('');
  return subsetFont(encodeFont(face.family, glyphs), characters, { targetFormat: 'woff2' });
}

function hanGlyph({ character, advance, outlines }: Glyph): opentype.Glyph {
  const path = new opentype.Path();
  for (const outline of outlines) {
    path.moveTo(outline[0]!, outline[1]!);
    for (let at = 2; at < outline.length; at += 2) path.lineTo(outline[at]!, outline[at + 1]!);
    path.close();
  }
  return glyphOf(character, advance, path);
}

/**
 * Font units by which Latin characters are raised, so that digits are centred next to Chinese
 * characters.
 */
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

function encodeFont(familyName: string, glyphs: readonly opentype.Glyph[]): Buffer {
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
  const tables = font.toTables();
  // The font package writes the current time into the file and has no option to prevent that.
  // Without a fixed time, every build would give a different file.
  const head = tables.fields.find(({ name }) => name === 'head table')!.value;
  head.created = 0;
  head.modified = 0;
  return Buffer.from(tables.encode());
}
