import type { PathCommand } from 'opentype.js';
import { borderOf, flatten, grow, inkOf, type Outline, outlinesOf } from './outline';

export interface GlyphJob {
  readonly thin: readonly PathCommand[];
  /** Tells how much ink the result has. */
  readonly heavy: readonly PathCommand[];
}

export const roundGlyphs = (jobs: readonly GlyphJob[]): Outline[][] => jobs.map(roundGlyph);

/** The thin strokes grow evenly, so their ends become round. */
function roundGlyph({ thin, heavy }: GlyphJob): Outline[] {
  const bones = flatten(thin);
  if (bones.length === 0) return [];
  const wanted = inkOf(flatten(heavy));
  // A border that moves out by one unit adds about its own length of ink.
  let units = (wanted - inkOf(bones)) / borderOf(bones);
  for (let round = 0; round < 2; round++) {
    const grown = grow(bones, units, 12);
    units += (wanted - inkOf(grown)) / borderOf(grown);
  }
  return outlinesOf(grow(bones, units, 20));
}
