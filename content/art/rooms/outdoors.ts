import { colors } from '../palette';
import {
  at,
  type Box,
  box,
  clipped,
  line,
  oval,
  rounded,
  type Stop,
  shape,
  vertical,
} from '../svg';
import { ball, type Drawing, drawing, slab, times, withOpacity } from './drawing';
import { evenlySpacedXs, floorLine, wallShadeOnFloor } from './shell';
import { glow, mixColors, ovalPath, roundedPath, type Tone, tones } from './soft';

/* Sky, walls, roofs and ground of the rooms that are outdoors. */

/**
 * The y coordinate at which the gradient of a room's sky begins. Above it, the sky has a single
 * colour, so that screens of all heights show the same gradient.
 */
const zenith = 140;

export const skyDownTo = (area: Box, horizon: number, stops: readonly [Stop, ...Stop[]]): string =>
  rounded(area, 0, stops[0][1]) +
  rounded(box(area.x, zenith, area.width, horizon - zenith), 0, vertical(stops));

/** Draws round tiles in rows, seen from the front. `y` is the ridge of the roof. */
export function tiledRoof({ x, y, width, height }: Box, color: Tone): string {
  const paint = vertical([
    [0, color.base],
    [1, mixColors(color.base, color.deep, 0.55)],
  ]);
  const shade = vertical([
    [0, '#5B2A50', 0.34],
    [1, '#5B2A50', 0],
  ]);
  const foot = y + height;
  const ribs = evenlySpacedXs(box(x + 12, y, width - 24, height), 34).map(
    (left) =>
      line(`M${left} ${y + 10}V${foot}`, color.base, 19) +
      line(`M${left - 4} ${y + 10}V${foot}`, color.light, 5, { opacity: 0.7 }) +
      oval(left, foot + 1, 12, 12, mixColors(color.base, color.deep, 0.5)) +
      oval(left - 1, foot, 9, 9, color.light) +
      oval(left - 1, foot, 4, 4, color.base),
  );
  return [
    rounded(box(x + 6, foot, width - 12, 50), 0, shade),
    rounded(box(x, y, width, height), 8, paint),
    ...ribs,
    slab([x - 6, y - 6, width + 12, 20], 9, color),
  ].join('');
}

/** Draws a plastered wall, through which a few bricks show, on a base of stones. */
export function plasterWall(area: Box, top: number, upper: string, lower: string): string {
  const paint = vertical([
    [0, upper],
    [1, lower],
  ]);
  const bricks = evenlySpacedXs(area, 150).map((x, index) => {
    const y = top + 70 + ((Math.abs(x) * 7) % (floorLine - top - 200));
    const brick = (left: number, down: number) =>
      rounded(box(x + left, y + down, 44, 18), 6, colors.white);
    return brick(0, 0) + brick(index % 2 ? 24 : -24, 23) + brick(48, 0);
  });
  const stones = evenlySpacedXs(box(area.x - 70, 0, area.width + 70, 0), 70).map(
    (x) =>
      rounded(box(x + 2, floorLine - 66, 66, 30), 8, tones.stone.light) +
      rounded(
        box(x + 37, floorLine - 32, 66, 30),
        8,
        mixColors(tones.stone.light, tones.stone.base, 0.5),
      ),
  );
  return [
    rounded(box(area.x, top, area.width, floorLine - top), 0, paint),
    withOpacity(0.4, ...bricks),
    rounded(box(area.x, floorLine - 70, area.width, 70), 0, tones.stone.base),
    ...stones,
  ].join('');
}

/** Draws rows of stones that get larger towards the viewer. */
export function cobbledGround(area: Box, color: Tone): string {
  const foot = area.y + area.height;
  const stones: string[] = [];
  for (let y = floorLine, high = 22, row = 0; y < foot; y += high, high *= 1.1, row++) {
    const wide = high * 2.3;
    for (const x of evenlySpacedXs(box(area.x - 2 * wide, 0, area.width + 2 * wide, 0), wide)) {
      const stone = box(x + (row % 2) * wide * 0.5 + 2, y + 2, wide - 5, high - 5);
      const tint = (Math.abs(Math.round(x / wide)) * 5 + row * row) % 4;
      stones.push(
        rounded({ ...stone, y: y + 5 }, high * 0.4, color.deep, { opacity: 0.22 }),
        rounded(stone, high * 0.4, mixColors(color.light, color.base, tint * 0.22)),
      );
    }
  }
  return (
    rounded(box(area.x, floorLine, area.width, foot - floorLine), 0, color.base) +
    stones.join('') +
    wallShadeOnFloor(area)
  );
}

/** Draws tufts of grass all over the area below `top`. */
export const grassTufts = (area: Box, top: number, color: string): string =>
  withOpacity(
    0.45,
    times(Math.ceil((area.y + area.height - top) / 56), (row) =>
      evenlySpacedXs(area, 130)
        .map((x) =>
          line(
            `M${x + ((row * 53) % 110) - 55} ${top + row * 56 + (Math.abs(x * 3) % 31)}m-7-9l4 9m3-14v14m8-10l-4 10`,
            color,
            3,
          ),
        )
        .join(''),
    ),
  );

/** A lit paper lantern that hangs on a cord of this length. */
export const paperLantern = (cord: number, color: Tone = tones.red): Drawing =>
  drawing(
    [-40, 0, 80, cord + 108],
    line(`M0 0V${cord + 80}`, tones.brass.deep, 3),
    at(
      0,
      cord + 36,
      [
        glow(0, 0, 74, 0.8),
        slab([-16, -38, 32, 76], 5, tones.brass),
        ball(0, 0, 38, 31, color),
        clipped(
          ovalPath(0, 0, 38, 31),
          glow(0, 2, 32),
          line(`${ovalPath(0, 0, 25, 32)}${ovalPath(0, 0, 9, 32)}`, color.deep, 2, {
            opacity: 0.35,
          }),
        ),
        shape(roundedPath(box(-6, 46, 12, 26), [6, 6, 2, 2]), color.base),
        oval(0, 45, 5, 5, tones.brass.base),
      ].join(''),
    ),
  );
