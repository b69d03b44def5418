import { colors } from './palette';
import type { Picture } from './picture';
import { clipped, disc, icon, polygon, radial, shape, vertical } from './svg';

/** Size of the scene at the top of a wide window, inside the window's rim. */
export const offerSceneSize = { width: 666, height: 340 } as const;

const { width, height } = offerSceneSize;
export const sceneOutline = `M0 ${height - 6}V33Q0 0 33 0H${width - 33}Q${width} 0 ${width} 33V${height - 6}Z`;
const sun = { x: width / 2, y: 205 };

/** Background of an offer's scene. It is white, so that it can be tinted in the offer's colour. */
export const offerGround: Picture = {
  ...offerSceneSize,
  svg: shape(
    sceneOutline,
    vertical([
      [0, '#E2D6F0'],
      [0.7, colors.white],
    ]),
  ),
};

function ray(index: number, count: number): string {
  const corner = (share: number): [number, number] => {
    const angle = ((index + share) / count) * 2 * Math.PI;
    return [sun.x + 420 * Math.cos(angle), sun.y + 420 * Math.sin(angle)];
  };
  return polygon([[sun.x, sun.y], corner(0), corner(0.5)]);
}

const fading = (opacity: number) =>
  radial([
    [0, '#FFF9E0', opacity],
    [0.45, '#FFF9E0', opacity * 0.5],
    [1, '#FFF9E0', 0],
  ]);

const spark = (x: number, y: number, r: number): string =>
  shape(
    `M${x} ${y - r}Q${x} ${y} ${x + r} ${y}Q${x} ${y} ${x} ${y + r}Q${x} ${y} ${x - r} ${y}Q${x} ${y} ${x} ${y - r}Z`,
    colors.white,
    { opacity: 0.85 },
  );

/** Rays and sparks over `offerGround`. */
export const offerLight: Picture = {
  ...offerSceneSize,
  svg: clipped(
    sceneOutline,
    shape(Array.from({ length: 18 }, (_, index) => ray(index, 18)).join(''), fading(0.5)),
    disc(sun.x, sun.y, 230, fading(0.8)),
    spark(46, 70, 16),
    spark(110, 36, 9),
    spark(190, 96, 11),
    spark(486, 84, 10),
    spark(620, 120, 15),
    spark(632, 226, 9),
    spark(30, 190, 9),
  ),
};

const CLOUDS = 64;
const puffs = (lift: number, shift: number, color: string, opacity: number): string =>
  [44, 34, 40, 30, 36, 30, 38, 32, 42, 36, 46]
    .map((r, index) => disc(index * 66 + shift, 30 + r - lift - r / 4, r + 6, color, { opacity }))
    .join('');

/** Cream clouds at the lower edge of the scene, in front of its figures. */
export const offerClouds: Picture = {
  width,
  height: CLOUDS,
  svg: clipped(
    `M0 0H${width}V${CLOUDS}H0Z`,
    puffs(9, 30, colors.white, 0.45),
    puffs(-2, 0, '#FFF9EC', 1),
    shape(`M0 46H${width}V${CLOUDS}H0Z`, '#FFF9EC'),
  ),
};

/**
 * Makes a large picture of an icon, for a scene's main figure. The kit's own icons are only 96
 * wide, and would look blurred at this size.
 */
export const largeIcon = (name: string, size: number): Picture => ({
  width: size,
  height: size,
  svg: icon(name, size / 2, size / 2, size),
});
