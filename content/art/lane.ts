/*
 * Builds the parts of a street scene as strings of SVG. The functions share no state and use no
 * random numbers, so the same arguments give the same drawing. Callers join the strings, and later
 * ones cover earlier ones: sky first, then hills, paving and houses. Houses and trees take the y
 * coordinate of their foot, while bunting and clouds hang from the position they get.
 */
import { awningCloth } from './awning';
import { leaf } from './cell';
import { blossom } from './effects';
import { colors, type RoleName } from './palette';
import {
  at,
  box,
  clipped,
  disc,
  group,
  icon,
  line,
  oval,
  polygon,
  radial,
  rounded,
  shape,
  shortNumber,
  vertical,
} from './svg';

/**
 * Draws the sky over the lane. This file also draws the lane's other parts, and `backdrop.ts`
 * combines them.
 */
export function sky(width: number, height: number): string {
  // The last two stops are equal, so the colour stays constant below 55 percent. A `height` beyond
  // the visible part stretches the blue further down.
  const air = vertical([
    [0, '#8FD3EE'],
    [0.3, '#C9EBEF'],
    [0.55, '#FFE9CB'],
    [1, '#FFE9CB'],
  ]);
  const sun = radial([
    [0, '#FFF7D6', 0.95],
    [0.4, '#FFF3C4', 0.5],
    [1, '#FFF7D6', 0],
  ]);
  return rounded(box(0, 0, width, height), 0, air) + disc(width * 0.14, 110, width * 0.56, sun);
}

export function cloud(x: number, y: number, scale: number, opacity: number): string {
  // One outline serves twice. The white copy covers the tinted one except for a strip 5 units deep
  // along the bottom. The flat base lies 40 units below the origin, so `y` 84 at scale 0.8 puts it
  // at 116.
  const shadow = 'M0 40a26 26 0 0 1 8-50 42 42 0 0 1 78-8 30 30 0 0 1 44 26 20 20 0 0 1-4 32z';
  return group(
    { opacity },
    at(x, y + 5 * scale, shape(shadow, '#E3E4F4'), 0, scale),
    at(x, y, shape(shadow, colors.white), 0, scale),
  );
}

export function hills(width: number, horizon: number): string {
  // Both hills end 10 below the horizon, so that no gap shows where the ground drawn later begins.
  const far = `M0 ${horizon - 90}Q${width * 0.25} ${horizon - 210} ${width * 0.52} ${horizon - 110}T${width} ${horizon - 150}V${horizon + 10}H0Z`;
  const near = `M0 ${horizon - 40}Q${width * 0.2} ${horizon - 120} ${width * 0.45} ${horizon - 50}T${width} ${horizon - 70}V${horizon + 10}H0Z`;
  return shape(far, '#B7E3CB') + shape(near, '#9BD5B0');
}

/** Draws rows of cobblestones that get larger towards the viewer. */
export function cobbles(width: number, horizon: number, height: number): string {
  const ground = vertical([
    [0, '#F6DEC6'],
    [1, '#DDB3B0'],
  ]);
  const stones: string[] = [];
  let row = 0;
  // `y` advances by the old `high` before `high` grows, so rows touch without overlapping. Heights
  // go 16, 18.08, 20.43 and so on, and stay at 44 from the tenth row.
  for (let y = horizon + 6, high = 16; y < height; y += high, high = Math.min(high * 1.13, 44)) {
    const wide = high * 2.1;
    // Even rows have a joint at the middle of the width, and odd rows have a stone centred there.
    // For width 672, row 1 has stones 37.97 wide and starts at -24.7, so its tenth stone spans 317
    // to 355, round 336. The start is below 0, which leaves no gap at the left.
    const start = ((width / 2) % wide) - wide * (row % 2 ? 1.5 : 1);
    for (let x = start, column = 0; x < width + wide; x += wide, column++) {
      // Steps of 5 modulo 7 reach each remainder once in seven stones, so exactly two of seven
      // neighbours are darker. The row's square shifts the pattern.
      const color = (row * row * 3 + column * 5) % 7 > 1 ? '#FBE6D0' : '#F3D6C3';
      stones.push(rounded(box(x + 3, y + 2, wide - 6, high - 5), high * 0.38, color));
    }
    row++;
  }
  // `height` is the y coordinate of the lower edge, not an extent. Clipping removes the stones
  // that overshoot the sides and the bottom.
  return (
    rounded(box(0, horizon, width, height - horizon), 0, ground) +
    clipped(`M0 ${horizon}H${width}V${height}H0Z`, group({ opacity: 0.5 }, ...stones))
  );
}

export interface House {
  readonly x: number;
  readonly width: number;
  /**
   * Height of the wall alone. The roof adds 30 percent: a wall of 250 on base 440 starts at 190,
   * and its roof peaks at 115.
   */
  readonly height: number;
  readonly wall: string;
  readonly roof: string;
  /**
   * Number of windows in each storey. Walls higher than 340 have two storeys.
   */
  readonly windows: number;
  readonly door?: boolean;
  /** Colour of the awning over the house's front. Only shops have one. */
  readonly shop?: RoleName;
}

export function house(base: number, options: House): string {
  const { x, width, height, wall, roof, windows, door = true, shop } = options;
  const top = base - height;
  const peak = height * 0.3;
  const middle = x + width / 2;
  const eaves = `M${x - 14} ${top + 4}L${middle} ${top - peak}L${x + width + 14} ${top + 4}Z`;
  // The order matters: the roof hides the chimney's lower end and overlaps the wall's top by 4.
  const parts = [
    rounded(box(x + width * 0.72, top - peak * 0.86, 22, peak * 0.8), 3, wall) +
      rounded(box(x + width * 0.72 - 4, top - peak * 0.9, 30, 9), 4, roof),
    rounded(box(x, top, width, height), 4, wall),
    rounded(box(x, top, width, 20), 0, colors.ink, { opacity: 0.09 }),
    rounded(box(x + width * 0.76, top, width * 0.24, height), 0, colors.ink, { opacity: 0.05 }),
    shape(eaves, roof) + line(eaves, roof, 8),
    shape(`M${x - 14} ${top + 4}L${middle} ${top - peak}l7 5L${x + 8} ${top + 4}Z`, colors.white, {
      opacity: 0.26,
    }),
    disc(middle, top - peak * 0.36, peak * 0.15, colors.white, { opacity: 0.8 }),
    disc(middle, top - peak * 0.36, peak * 0.1, '#FFE9A8'),
  ];
  const pane = Math.min(46, (width / (windows + 1.2)) * 0.62);
  // Shares of the wall's height, measured up from the base to the windows' upper edges.
  const storeys = height > 340 ? [0.82, 0.55] : [0.72];
  for (const storey of storeys) {
    for (let index = 1; index <= windows; index++) {
      parts.push(litWindow(x + (width * index) / (windows + 1), base - height * storey, pane));
    }
  }
  if (door) parts.push(frontDoor(middle, base, width * 0.26, height * 0.3, roof));
  // The awning must follow the door, because it hangs over the door's arch. With base 440, width
  // 190 and height 215, the arch spans 350.8 to 375.5 and the awning's box 349.7 to 379.8.
  if (shop) {
    const front = box(x + 4, base - height * 0.42, width - 8, height * 0.14);
    parts.push(awningCloth(front, { stripes: 5, role: shop }));
  }
  return parts.join('');
}

function litWindow(x: number, y: number, width: number): string {
  const height = width * 1.2;
  const glass = box(x - width / 2, y, width, height);
  return [
    rounded(box(glass.x - 4, y - 4, width + 8, height + 8), 10, colors.white, { opacity: 0.9 }),
    rounded(glass, 7, '#FFE9A8'),
    line(
      `M${shortNumber(x)} ${y}v${height}M${glass.x} ${y + height * 0.46}h${width}`,
      colors.white,
      4,
    ),
    // A flower box below the window.
    rounded(box(glass.x - 5, y + height + 3, width + 10, 9), 4, '#C98B5E'),
    ...[-0.36, -0.12, 0.12, 0.36].map((part, index) =>
      disc(x + width * part, y + height + 1, 5, index % 2 ? '#FF9DAE' : '#7CCB8E'),
    ),
  ].join('');
}

function frontDoor(x: number, base: number, width: number, height: number, color: string): string {
  // `by` insets the outline, and a negative value widens it, so -5 gives an even frame round the
  // door. The arch comes on top of `height`: 64.5 with width 49.4 makes 89.2 in all.
  const arch = (by: number) =>
    `M${shortNumber(x - width / 2 + by)} ${base}v${shortNumber(-height)}a${shortNumber(width / 2 - by)} ${shortNumber(width / 2 - by)} 0 0 1 ${shortNumber(width - 2 * by)} 0v${shortNumber(height)}z`;
  return (
    shape(arch(-5), colors.white, { opacity: 0.85 }) +
    shape(arch(0), color, { opacity: 0.9 }) +
    disc(x + width * 0.28, base - height * 0.5, 3.5, '#FFE9A8')
  );
}

export function tree(x: number, base: number, size: number): string {
  return (
    oval(x, base - 2, size * 0.36, size * 0.05, colors.ink, { opacity: 0.14 }) +
    icon('deciduous-tree', x, base - size / 2, size)
  );
}

/** Little flags on a cord from side to side. */
export function bunting(width: number, y: number, tints: readonly string[]): string {
  // A parabola that is 0 at both ends and sags by 25.3 in the middle. Cord and flags both use it,
  // which keeps the flags on the cord.
  const height = (part: number) => y + 46 * 4 * part * (1 - part) * 0.55;
  const count = 13;
  const cord = Array.from({ length: 25 }, (_, index) => {
    const part = index / 24;
    return `${index ? 'L' : 'M'}${shortNumber(width * part)} ${shortNumber(height(part))}`;
  });
  const flags = Array.from({ length: count }, (_, index) => {
    const part = (index + 0.5) / count;
    // Colours repeat when there are fewer than 13. `tints` needs at least one.
    const tint = tints[index % tints.length]!;
    const flag = polygon([
      [-15, 0],
      [15, 0],
      [0, 30],
    ]);
    const shine = shape('M-13 1h10l-1 20z', colors.white, { opacity: 0.35 });
    return at(width * part, height(part), shape(flag, tint) + line(flag, tint, 5) + shine);
  });
  return line(cord.join(''), colors.white, 4, { opacity: 0.8 }) + flags.join('');
}

/**
 * Draws a branch of osmanthus, the tree that gave the lane its name. It grows from 0, 0 to the
 * right.
 */
export function branch(): string {
  // The wood starts at -20, -14, so place the branch near an edge that hides its cut end.
  const wood = (path: string, width: number) => line(path, '#8A5A44', width);
  const leaves = [
    [28, 8, 34],
    [66, 26, 150],
    [100, 18, 20],
    [140, 34, 165],
    [176, 22, 40],
    [214, 30, 88],
    [58, 62, 200],
    [86, 96, 120],
    [118, 108, 205],
    [150, 138, 150],
    [16, 40, 190],
    [200, 18, 10],
  ] as const;
  const blossoms = [
    [20, 24],
    [46, 10],
    [84, 36],
    [108, 32],
    [132, 22],
    [160, 36],
    [186, 14],
    [64, 50],
    [92, 76],
    [124, 104],
    [52, 34],
  ] as const;
  // Remainders of the index vary the sizes, and `x * 3` turns each blossom differently.
  return [
    wood('M-20-14Q70 26 216 22', 11),
    wood('M40 10Q84 60 140 130', 7),
    ...leaves.map(([x, y, turn], index) =>
      leaf(x, y, 1.9 + (index % 3) * 0.25, turn, index % 4 === 0),
    ),
    ...blossoms.map(([x, y], index) =>
      at(x, y, blossom(0, 0, 1.15 + (index % 3) * 0.16, '#FFC445', '#FFEFB7'), x * 3),
    ),
  ].join('');
}
