import { type Graphics, Matrix, type Texture } from 'pixi.js';

export type FillType = 'horizontal' | 'vertical' | 'radial';

/** Describes which part of a picture is shown; see the same properties of `Sprite`. */
export interface Part {
  readonly fillType: FillType;
  readonly fillStart: number;
  readonly fillRange: number;
}

interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const clamp = (value: number): number => Math.min(Math.max(value, 0), 1);

/**
 * Draws a part of a picture as if the whole picture were stretched to `width` and `height`. The y
 * axis points down.
 */
export function drawPicturePart(
  graphics: Graphics,
  texture: Texture,
  width: number,
  height: number,
  part: Part,
): void {
  graphics.clear();
  const { orig, frame, trim } = texture;
  const left = (trim?.x ?? 0) / orig.width;
  const top = (trim?.y ?? 0) / orig.height;
  const right = left + frame.width / orig.width;
  const bottom = top + frame.height / orig.height;
  const points = partOutline(part, { left, top, right, bottom });
  if (points.length < 6 || width <= 0 || height <= 0) return;
  for (let i = 0; i < points.length; i += 2) {
    (points[i] as number) *= width;
    (points[i + 1] as number) *= height;
  }
  const stretchX = width / orig.width;
  const stretchY = height / orig.height;
  const matrix = new Matrix(stretchX, 0, 0, stretchY, left * width, top * height);
  graphics.poly(points).fill({ texture, matrix, textureSpace: 'global' });
}

/**
 * Returns the corners of the part as x, y, x, y …, in fractions of the node's width and height.
 * `box` is the area in which the picture has pixels. It can extend beyond the node's edges. The
 * pixels beyond an edge are shown as soon as the part reaches that edge.
 */
function partOutline({ fillType, fillStart, fillRange }: Part, box: Box): number[] {
  if (fillType === 'radial') return wedgeOutline(fillStart, fillRange, box);
  const from = clamp(Math.min(fillStart, fillStart + fillRange));
  const to = clamp(Math.max(fillStart, fillStart + fillRange));
  let { left, top, right, bottom } = box;
  if (fillType === 'horizontal') {
    if (from > 0) left = Math.max(left, from);
    if (to < 1) right = Math.min(right, to);
  } else {
    if (to < 1) top = Math.max(top, 1 - to);
    if (from > 0) bottom = Math.min(bottom, 1 - from);
  }
  if (left >= right || top >= bottom) return [];
  return [left, top, right, top, right, bottom, left, bottom];
}

/**
 * Returns the outline of a wedge: the middle, the two points where the wedge meets the box's edge,
 * and the box's corners between them.
 */
function wedgeOutline(start: number, range: number, box: Box): number[] {
  const turn = Math.min(Math.abs(range), 1);
  if (turn === 0) return [];
  const { left, top, right, bottom } = box;
  if (turn === 1) return [left, top, right, top, right, bottom, left, bottom];
  const middle = {
    x: Math.min(Math.max(0.5, left), right),
    y: Math.min(Math.max(0.5, top), bottom),
  };
  const first = range < 0 ? start - turn : start;
  const corners = [right, top, left, top, left, bottom, right, bottom];
  const between: { turn: number; x: number; y: number }[] = [];
  for (let i = 0; i < corners.length; i += 2) {
    const x = corners[i] as number;
    const y = corners[i + 1] as number;
    const angle = Math.atan2(middle.y - y, x - middle.x) / (2 * Math.PI);
    const offset = (((angle - first) % 1) + 1) % 1;
    if (offset > 0 && offset < turn) between.push({ turn: offset, x, y });
  }
  between.sort((a, b) => a.turn - b.turn);

  const edge = (angle: number): [number, number] => {
    const x = Math.cos(angle * 2 * Math.PI);
    const y = -Math.sin(angle * 2 * Math.PI);
    const toSide = x === 0 ? Number.POSITIVE_INFINITY : ((x > 0 ? right : left) - middle.x) / x;
    const toEnd = y === 0 ? Number.POSITIVE_INFINITY : ((y > 0 ? bottom : top) - middle.y) / y;
    const way = Math.min(toSide, toEnd);
    return [middle.x + x * way, middle.y + y * way];
  };
  return [
    middle.x,
    middle.y,
    ...edge(first),
    ...between.flatMap(({ x, y }) => [x, y]),
    ...edge(first + turn),
  ];
}
