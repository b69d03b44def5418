import type { PathCommand } from 'opentype.js';
import { areaOf, growPolygons, type Outline, perimeterOf, toOutlines, toPolygons } from './outline';

export interface GlyphJob {
  readonly thin: readonly PathCommand[];
  /**
   * The same character in a bolder weight. The result must have the same amount of ink as this one.
   */
  readonly heavy: readonly PathCommand[];
}

export const roundGlyphs = (jobs: readonly GlyphJob[]): Outline[][] => jobs.map(roundGlyph);

/** Thickens the thin strokes evenly, which makes their ends round. */
function roundGlyph({ thin, heavy }: GlyphJob): Outline[] {
  const bones = toPolygons(thin);
  if (bones.length === 0) return [];
  const wanted = areaOf(toPolygons(heavy));
  // An outline that moves outwards by one unit adds about its own length in ink.
  let units = (wanted - areaOf(bones)) / perimeterOf(bones);
  for (let round = 0; round < 2; round++) {
    const grown = growPolygons(bones, units, 12);
    units += (wanted - areaOf(grown)) / perimeterOf(grown);
  }
  return toOutlines(growPolygons(bones, units, 20));
}
