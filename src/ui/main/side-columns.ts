import { type Point, type Size, stage } from '../../engine';

/** The columns of entrance buttons at the two edges of the room. */
export const sideColumns = {
  cell: { width: 120, height: 130 },
  /** How many buttons of a column are in sight. */
  get visibleRows(): number {
    return stage.size.height >= 1500 ? 4 : 3;
  },
};

const STATUS_BAR = 108;
/** Above the first button of a column. */
const COLUMN_HEAD = 92;
const GAP = 8;

/** Moves what stands on this point of the world down or inwards, should the status bar or a full column hide it. */
export function keepClearOfButtons(point: Point, { width, height }: Size): Point {
  const { cell, visibleRows } = sideColumns;
  const top = stage.size.height - stage.safeArea.top - STATUS_BAR;
  const y = Math.min(point.y, top - height);
  // The last place holds one button more, or the count of the others.
  if (y + height < top - COLUMN_HEAD - (visibleRows + 1) * cell.height) return { x: point.x, y };
  const margin = cell.width + GAP + width / 2;
  return { x: Math.min(Math.max(point.x, margin), stage.size.width - margin), y };
}
