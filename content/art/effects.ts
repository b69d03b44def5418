import { shade } from './light';
import { colors } from './palette';
import type { Picture } from './picture';
import { at, box, disc, line, oval, polygon, radial, rounded, shape, vertical } from './svg';

/*
 * Parts of bursts, glows and confetti. They are white, so that each can be tinted in any colour.
 */

const star = (x: number, y: number, radius: number) =>
  polygon(
    Array.from({ length: 10 }, (_, index) => {
      const turn = (index * Math.PI) / 5 - Math.PI / 2;
      const reach = index % 2 ? radius * 0.5 : radius;
      return [x + reach * Math.cos(turn), y + reach * Math.sin(turn)];
    }),
  );

/** Draws a star with five rounded points. */
export function softStar(x: number, y: number, radius: number, color: string): string {
  const path = star(x, y, radius * 0.86);
  return shape(path, color) + line(path, color, radius * 0.26);
}

/** Draws a star with four sharp points, 20 wide at scale 1. */
export function spark(x: number, y: number, scale = 1, color: string = colors.white): string {
  return at(
    x,
    y,
    shape('M0-10C1-2 2-1 10 0 2 1 1 2 0 10-1 2-2 1-10 0-2-1-1-2 0-10Z', color),
    0,
    scale,
  );
}

/** Draws a flower with four round petals, like the osmanthus that gave the lane its name. */
export function blossom(x: number, y: number, scale: number, petal: string, heart: string): string {
  const petals = [0, 90, 180, 270].map((turn) => at(0, 0, oval(0, -7, 5.4, 7, petal), turn));
  return at(x, y, petals.join('') + disc(0, 0, 3.6, heart), 0, scale);
}

const faded = radial([
  [0, colors.white],
  [0.25, colors.white, 0.72],
  [0.6, colors.white, 0.2],
  [1, colors.white, 0],
]);

const ringLight = radial([
  [0, colors.white, 0],
  [0.66, colors.white, 0],
  [0.86, colors.white],
  [0.92, colors.white],
  [1, colors.white, 0],
]);

const fadingBeam = vertical([
  [0, colors.white, 0],
  [0.35, colors.white, 0.3],
  [1, colors.white, 0.85],
]);

const beam = (turn: number, width: number, reach: number) =>
  at(0, 0, shape(`M${-width} 0L0 ${-reach}L${width} 0Z`, colors.white), turn);

export const effects = {
  spark: picture(48, spark(24, 24, 2.4)),
  star: picture(56, softStar(28, 28.5, 27, colors.white)),
  dot: picture(24, disc(12, 12, 12, colors.white)),
  ring: picture(160, disc(80, 80, 80, ringLight)),
  burst: picture(
    160,
    disc(80, 80, 52, faded) +
      at(
        80,
        80,
        Array.from({ length: 8 }, (_, index) => beam(index * 45, 7, index % 2 ? 54 : 78)).join(''),
      ),
  ),
  petal: picture(
    32,
    at(
      16,
      16,
      [0, 90, 180, 270].map((turn) => at(0, 0, oval(0, -8, 6, 8, colors.white), turn)).join(''),
      20,
    ),
  ),
  ribbon: { width: 18, height: 28, svg: rounded(box(0, 0, 18, 28), 6, colors.white) },
} as const satisfies Record<string, Picture>;

export const glow = picture(160, disc(80, 80, 80, faded));

/**
 * Beams that turn behind a reward. Full-screen celebrations enlarge them, which softens their
 * edges.
 */
export const rays = picture(
  420,
  Array.from({ length: 16 }, (_, index) =>
    at(210, 210, shape('M0 0L-20-210H20Z', fadingBeam), index * 22.5),
  ).join(''),
);

/** Shadow below things that stand on the ground. */
export const ovalShadow: Picture = { width: 100, height: 28, svg: oval(50, 14, 50, 14, shade) };

export const whiteSquare: Picture = {
  width: 8,
  height: 8,
  slice: [2, 2, 2, 2],
  svg: rounded(box(0, 0, 8, 8), 0, colors.white),
};

function picture(size: number, svg: string): Picture {
  return { width: size, height: size, svg };
}
