/*
 * Paints a riverscape as one SVG string from back to front, so later shapes cover earlier ones.
 * Heights and positions are fixed in room units, and `area` decides how much of the scene is
 * covered. The hills end at x 1020, so an area that reaches further right would show a gap there.
 */
import { cloud } from '../lane';
import { colors } from '../palette';
import { at, type Box, box, disc, line, oval, rounded, shape, vertical } from '../svg';
import { cycle, scallopedOvalPath, times, withOpacity } from './drawing';
import { grassTufts, skyDownTo } from './outdoors';
import { evenlySpacedXs } from './shell';
import { glow, tones } from './soft';

const farBank = 680;
const nearBank = 1216;

const water = vertical([
  [0, '#FFE0C4'],
  [0.22, '#A9DDE6'],
  [1, '#5DB4DA'],
]);
const meadow = vertical([
  [0, '#B9E29A'],
  [1, '#84C68A'],
]);

/** Draws a house with white walls, under dark eaves that curl up at their ends. */
function riverHouse(x: number, height: number): string {
  // With a height of 64, the walls begin at -64 and the eaves reach down to -56, so no gap shows
  // between them. The windows end 42 below the top of the walls, so a house must be taller than
  // that.
  const roof = `M-62 ${-height - 4}q14 4 22-22h80q8 26 22 22q-4 12-16 12h-92q-12 0-16-12Z`;
  return at(
    x,
    farBank,
    [
      rounded(box(-46, -height, 92, height), 0, '#FFF3EA'),
      rounded(box(24, -height, 22, height), 0, '#F0D9DC'),
      shape(roof, '#9A8FBC'),
      rounded(box(-30, 22 - height, 16, 20), 4, '#FFD98A'),
      rounded(box(0, 22 - height, 16, 20), 4, '#FFD98A'),
    ].join(''),
  );
}

/**
 * Draws a bank that reaches into the river from one side, so that the bridge has something to stand
 * on.
 */
const spit = (tip: number, end: number): string => {
  // `T` mirrors the control point at the tip, which keeps the curve smooth there. `end` may lie on
  // either side of `tip`: the two calls leave open water between x 230 and 640.
  const outline = `M${end} 716H${(tip + end) / 2}Q${tip} 730 ${tip} 786T${(tip + end) / 2} 826H${end}Z`;
  return at(0, 12, shape(outline, '#D9C3BE')) + shape(outline, meadow);
};

/** Draws the river at the end of the lane, at sunset. It takes the place of wall and floor. */
export function river(area: Box): string {
  const { x, width } = area;
  const foot = area.y + area.height;
  const shore = `M-300 ${nearBank}${'q90-26 180 0t180 0'.repeat(4)}V${foot}H-300Z`;
  const ripples = times(12, (row) =>
    evenlySpacedXs(area, 190)
      .map((left) =>
        line(
          `M${left + ((row * 71) % 170) - 85} ${farBank + 24 + row * 44 + (Math.abs(left) % 17)}h${26 + row * 3}`,
          colors.white,
          4,
        ),
      )
      .join(''),
  );
  // A house's height depends on its x, not on its index in the list: 375 gives 3 and 499 gives 4.
  // A larger or smaller area therefore shows the same houses.
  return [
    skyDownTo(area, farBank, [
      [0, '#A8CFF2'],
      [0.45, '#FFD9D6'],
      [1, '#FFE2A6'],
    ]),
    glow(400, 476, 260),
    disc(400, 476, 58, '#FFF8DC'),
    cloud(250, 230, 0.9, 0.75),
    cloud(610, 440, 0.8, 0.7),
    cloud(830, 250, 1.1, 0.7),
    shape(`M-300 590${'q110-110 220-20t220-10'.repeat(3)}V${farBank}H-300Z`, '#DDC3DE'),
    ...evenlySpacedXs(area, 124).map((left) =>
      shape(scallopedOvalPath(left + 62, farBank - 36, 40, 36, 8), '#A9D3B4'),
    ),
    ...evenlySpacedXs(box(x - 62, 0, width + 124, 0), 124).map((left) =>
      riverHouse(left, cycle([64, 88, 72], Math.round(left / 124))),
    ),
    rounded(box(x, farBank, width, foot - farBank), 0, water),
    rounded(box(x, farBank - 4, width, 14), 0, tones.stone.base),
    withOpacity(0.4, ripples),
    withOpacity(
      0.6,
      times(5, (row) => oval(420 + (row % 2) * 14, 706 + row * 20, 64 - row * 9, 4, '#FFF8DC')),
    ),
    spit(230, -300),
    spit(640, 1050),
    at(0, -20, shape(shore, colors.white, { opacity: 0.45 })),
    at(0, -10, shape(shore, '#F6DFBA')),
    at(0, 10, shape(shore, meadow)),
    grassTufts(area, nearBank + 50, tones.pine.base),
  ].join('');
}
