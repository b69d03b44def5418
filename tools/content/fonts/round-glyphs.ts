import type { PathCommand } from 'opentype.js';
import { areaOf, growPolygons, type Outline, perimeterOf, toOutlines, toPolygons } from './outline';

export interface GlyphJob {
  readonly thin: readonly PathCommand[];
  /** Tells how much ink the result has. */
  readonly heavy: readonly PathCommand[];
}

export const roundGlyphs = (jobs: readonly GlyphJob[]): Outline[][] => jobs.map(roundGlyph);

/** The thin strokes grow evenly, so their ends become round. */
function roundGlyph({ thin, heavy }: GlyphJob): Outline[] {
  const bones = toPolygons(thin);
  if (bones.length === 0) return [];
  const wanted = areaOf(toPolygons(heavy));
  // A border that moves out by one unit adds about its own length of ink.
  let units = (wanted - areaOf(bones)) / perimeterOf(bones);
  for (let round = 0; round < 2; round++) {
    const grown = growPolygons(bones, units, 12);
    units += (wanted - areaOf(grown)) / perimeterOf(grown);
  }
  return toOutlines(growPolygons(bones, units, 20));
}
