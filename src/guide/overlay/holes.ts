import type { Node, Rect } from '../../engine';
import { RectMerge, rectAround, type TutorialTargets } from '../tutorial-defines';

/** A hole in the overlay that shows a target. The position is relative to the overlay. */
export interface Hole extends Rect {
  readonly isRound: boolean;
}

/** Space between a target and the edge of its hole. */
const MARGIN = 4;
/**
 * Rectangles that overlap by no more than this area only touch at their corners, so each gets its
 * own hole.
 */
const SMALL_OVERLAP = 600;

/** Returns the holes for these targets. Rectangles that overlap share a hole. */
export function createHoles(targets: TutorialTargets, merge: RectMerge, space: Node): Hole[] {
  const rects: Rect[] = [];
  for (const rect of targets.stencilRects.map(withMargin)) {
    const index =
      merge === RectMerge.Union
        ? 0
        : rects.findIndex((one) => overlapArea(one, rect) > SMALL_OVERLAP);
    const other = rects[index];
    if (other) rects[index] = boundingRect(other, rect);
    else rects.push(rect);
  }
  const local = (rect: Rect, isRound: boolean) => ({ ...rect, ...space.toLocal(rect), isRound });
  return [
    ...rects.map((rect) => local(rect, false)),
    ...targets.stencilCircles.map(({ center, radius }) =>
      local(rectAround(center, 2 * radius), true),
    ),
  ];
}

/** Smaller changes don't count as a movement, because many targets pulse or bob. */
const STILL = 6;
const sides = ['x', 'y', 'width', 'height'] as const;

export const isSameHoles = (a: readonly Hole[], b: readonly Hole[]): boolean =>
  a.length === b.length &&
  a.every((hole, index) =>
    sides.every((side) => Math.abs(hole[side] - (b[index] as Hole)[side]) < STILL),
  );

export function overlapArea(a: Rect, b: Rect): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return Math.max(width, 0) * Math.max(height, 0);
}

export function boundingRect(a: Rect, b: Rect): Rect {
  const [x, y] = [Math.min(a.x, b.x), Math.min(a.y, b.y)];
  const width = Math.max(a.x + a.width, b.x + b.width) - x;
  return { x, y, width, height: Math.max(a.y + a.height, b.y + b.height) - y };
}

const withMargin = ({ x, y, width, height }: Rect): Rect => ({
  x: x - MARGIN,
  y: y - MARGIN,
  width: width + 2 * MARGIN,
  height: height + 2 * MARGIN,
});
