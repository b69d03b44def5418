import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import opentype, { type Font } from 'opentype.js';

/**
 * A font of the game. Its Chinese characters are the thinnest weight of Noto Sans SC, thickened
 * with round ends until they have as much ink as `weight`. Latin letters, digits and signs are
 * taken from Baloo 2 and slightly enlarged.
 */
export interface Face {
  readonly family: string;
  readonly weight: 700 | 900;
  readonly latin: 700 | 800;
  readonly latinScale: number;
}

export const faces: readonly Face[] = [
  /** For titles, buttons, names and numbers. */
  { family: 'Lane Round', weight: 900, latin: 800, latinScale: 1.12 },
  /** For sentences. */
  { family: 'Lane Text', weight: 700, latin: 700, latinScale: 1.1 },
];

export const thinnestWeight = 200;

const opened = new Map<string, Font>();

export function openChineseFont(weight: number): Font {
  return openFont(
    `@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-${weight}-normal.woff`,
  );
}

export function openLatinFont({ latin }: Face): Font {
  return openFont(`@fontsource/baloo-2/files/baloo-2-latin-${latin}-normal.woff`);
}

function openFont(file: string): Font {
  const known = opened.get(file);
  if (known) return known;
  const bytes = readFileSync(fileURLToPath(import.meta.resolve(file)));
  const font = opentype.parse(
    bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.length),
  );
  opened.set(file, font);
  return font;
}
