import { type Point, type Size, stage } from '../../engine';

/** The columns of entrance buttons at the left and right edges of the room. */
export const sideColumns = {
  cell: { width: 120, height: 130 },
  /** Number of buttons in each column that are visible at once. */
  get visibleRows(): number {
    return stage.size.height >= 1500 ? 4 : 3;
  },
};

const STATUS_BAR = 108;
/** Space above the first button of a column. */
const COLUMN_HEAD = 92;
const GAP = 8;

/**
 * Returns the position where a node of this size can be placed near `point`, in world coordinates.
 * It is lower if the status bar would cover the node, and closer to the middle of the screen if a
 * full column of buttons would.
 */
export function positionClearOfButtons(point: Point, { width, height }: Size): Point {
  const { cell, visibleRows } = sideColumns;
  const top = stage.size.height - stage.safeArea.top - STATUS_BAR;
  const y = Math.min(point.y, top - height);
  // Below its visible rows, a full column has one more place: for another button, or for the number
  // of hidden ones.
  if (y + height < top - COLUMN_HEAD - (visibleRows + 1) * cell.height) return { x: point.x, y };
  const margin = cell.width + GAP + width / 2;
  return { x: Math.min(Math.max(point.x, margin), stage.size.width - margin), y };
}
