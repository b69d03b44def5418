import { type Point, type Size, stage } from '../../engine';

/** The columns of entrance buttons at the two edges of the room. */
export const sideColumns = {
  cell: { width: 120, height: 130 },
  /** How many buttons of a column are in sight. */
  get places(): number {
    return stage.size.height >= 1500 ? 4 : 3;
  },
};

/** The status bar and a column's head above its buttons. */
const ABOVE_BUTTONS = 108 + 92;
const GAP = 8;

/** Moves what stands on this point of the world inwards, should a full column hide it. */
export function keepClearOfColumns({ x, y }: Point, { width, height }: Size): Point {
  const { cell, places } = sideColumns;
  const top = stage.size.height - stage.safeArea.top;
  // The last place holds one button more, or the count of the others.
  if (y + height < top - ABOVE_BUTTONS - (places + 1) * cell.height) return { x, y };
  const margin = cell.width + GAP + width / 2;
  return { x: Math.min(Math.max(x, margin), stage.size.width - margin), y };
}
