/*
 * Draws the furniture and decoration of a living room as strings of SVG. The functions keep no
 * state between calls: each derives its measures from the given position or box and joins its
 * shapes from back to front, since SVG paints later shapes over earlier ones. `shelf`, `shelfY`
 * and `books` belong together: the first draws the case, the second tells where its boards are,
 * and the result can serve as the `foot` of the third.
 */
import { colors } from '../palette';
import {
  type Box,
  blurred,
  box,
  clipped,
  disc,
  inset,
  line,
  oval,
  rounded,
  shape,
  shortNumber,
} from '../svg';
import {
  contactShadow,
  crease,
  cushionPath,
  mixColors,
  ovalPath,
  roundedPath,
  softBox,
  softShape,
  type Tone,
  tones,
} from './soft';

/** Draws a round woven rug. Its border has a colour of its own. */
export function rug(
  x: number,
  y: number,
  rx: number,
  ry: number,
  border: Tone,
  heart: Tone,
): string {
  // Inner rings are a little flatter than the share alone would make them: at 0.5 the height is
  // 0.44 of `ry`, at 1 it is the full `ry`. Below a share of about 0.11 it would turn negative.
  const ring = (share: number, color: string) =>
    oval(x, y, rx * share, ry * (share - (1 - share) * 0.12), color);
  // Places `count` copies evenly on an ellipse and hands each its angle in radians, which the
  // fringe needs to point outwards.
  const around = (
    share: number,
    count: number,
    draw: (px: number, py: number, turn: number) => string,
  ) =>
    Array.from({ length: count }, (_, index) => {
      // The half step keeps copies off the axis at angle 0: 18 dots start at 10° and follow every
      // 20°.
      const turn = ((index + 0.5) * 2 * Math.PI) / count;
      return draw(x + rx * share * Math.cos(turn), y + ry * share * Math.sin(turn), turn);
    }).join('');
  const thick = 9;
  // The fringe comes before the edge and the surface, which cover its inner ends. The edge is the
  // same oval, moved down by `thick`. From there the filled rings go from large to small, because
  // each one covers the middle of those before it.
  return [
    blurred(7, 0.34, oval(x, y + thick + 6, rx, ry, '#5B2A50')),
    // The fringe.
    around(1.012, 150, (px, py, turn) =>
      line(
        `M${shortNumber(px)} ${shortNumber(py + 6)}l${shortNumber(8 * Math.cos(turn))} ${shortNumber(5 + 5 * Math.sin(turn))}`,
        '#FFF8EC',
        4,
      ),
    ),
    oval(x, y + thick, rx, ry, mixColors(border.base, border.deep, 0.65)),
    ring(1, '#FFFDF6'),
    ring(0.955, border.base),
    around(0.875, 36, (px, py) => oval(px, py, 8, 4.6, colors.white, { opacity: 0.95 })),
    ring(0.79, '#FFF6E6'),
    ring(0.755, mixColors(border.light, colors.white, 0.35)),
    ring(0.73, '#FFF9EE'),
    ring(0.6, heart.base),
    ring(0.55, mixColors(heart.light, colors.white, 0.2)),
    around(0.5, 18, (px, py) => oval(px, py, 6, 3.6, heart.base)),
    ring(0.42, '#FFF9EE'),
    // Thin rings that make the rug look woven.
    ...[0.68, 0.5, 0.34, 0.24, 0.14].map(
      (share) =>
        `<ellipse cx="${x}" cy="${y}" rx="${shortNumber(rx * share)}" ry="${shortNumber(ry * share)}" fill="none" stroke="#A56A70" stroke-width="2" opacity=".12"/>`,
    ),
    clipped(
      ovalPath(x, y, rx, ry),
      blurred(16, 0.5, oval(x - rx * 0.34, y - ry * 0.5, rx * 0.55, ry * 0.34, '#FFF6D6')),
    ),
  ].join('');
}

/** Draws a low, round table. `y` is the middle of its top. */
export function roundTable(
  x: number,
  y: number,
  width: number,
  height: number,
  wood: Tone,
): string {
  // The top is four times as wide as it is deep: a width of 200 gives radii of 100 and 25.
  const [rx, ry] = [width / 2, width * 0.125];
  // `from` is how far below `y` the leg starts, and the length makes up for it, so all legs end
  // `height` below `y`. `lean` moves the lower end sideways. The leg narrows from 18 to 12.
  const leg = (share: number, lean: number, from: number) =>
    softShape(
      `M${shortNumber(x + rx * share - 9)} ${shortNumber(y + from)}h18l${lean} ${height - from}q-6 5-12 0Z`,
      { ...wood, light: wood.base, base: mixColors(wood.base, wood.deep, 0.4) },
      { reach: 7 },
    );
  const top = ovalPath(x, y, rx, ry);
  // The legs start behind the rim, which is painted after them and hides their upper ends. The top
  // then covers the rim's straight upper edge.
  return [
    contactShadow(x, y + height, width * 0.98, width * 0.2),
    leg(0.06, 0, 12),
    leg(-0.7, -12, 10),
    leg(0.7, 12, 10),
    softShape(
      `M${x - rx} ${y}v13a${rx} ${shortNumber(ry)} 0 0 0 ${width} 0v-13Z`,
      { ...wood, light: wood.base, base: mixColors(wood.base, wood.deep, 0.45) },
      { reach: 8, shine: 0.2 },
    ),
    softShape(top, wood, { reach: 8, shine: 0.7, shade: 0.2 }),
    clipped(
      top,
      ...[0.25, 0.5, 0.78].map(
        (share) =>
          `<ellipse cx="${shortNumber(x + rx * 0.2)}" cy="${shortNumber(y + 3)}" rx="${shortNumber(rx * share)}" ry="${shortNumber(ry * share)}" fill="none" stroke="${wood.deep}" stroke-width="2.5" opacity=".16"/>`,
      ),
      blurred(8, 0.5, oval(x - rx * 0.4, y - ry * 0.42, rx * 0.4, ry * 0.34, colors.white)),
    ),
  ].join('');
}

/** Draws a lit floor lamp. `foot` is the y coordinate of its lower edge. */
export function floorLamp(x: number, foot: number, height: number, shade: Tone): string {
  // The lampshade and the base have fixed sizes, and only the pole takes up `height`. The pole is
  // `height - 110` long, so the lamp has to be higher than that: 300 leaves 190.
  const top = foot - height;
  // Widens from 72 at the top to about 140 below and is 105 high.
  const hood = `M${x - 36} ${top}h72q8 0 11 9l23 84q3 12-9 12h-122q-12 0-9-12l23-84q3-9 11-9Z`;
  // The pole begins at `top + 96`, inside the hood, and ends in the base. The hood is painted over
  // the pole and over the pale oval, so only the oval's lower half shows as light.
  return [
    contactShadow(x, foot - 2, 116, 24),
    softShape(ovalPath(x, foot - 10, 40, 13), tones.brass, { reach: 7 }),
    softBox(box(x - 5.5, top + 96, 11, height - 110), 5, tones.brass, { reach: 5 }),
    // The light below the lampshade.
    oval(x, top + 104, 60, 9, '#FFF4C0'),
    softShape(hood, shade, { reach: 15, shine: 0.8, shade: 0.3 }),
    clipped(
      hood,
      blurred(14, 0.75, oval(x, top + 74, 30, 42, '#FFFBE0')),
      ...[-44, -22, 0, 22, 44].map((at) =>
        line(
          `M${shortNumber(x + at * 0.55)} ${top}L${shortNumber(x + at * 1.2)} ${top + 106}`,
          shade.deep,
          2.5,
          { opacity: 0.16 },
        ),
      ),
      line(`M${x - 70} ${top + 98}h140`, colors.white, 7, { opacity: 0.55 }),
      line(`M${x - 50} ${top + 5}h100`, colors.white, 6, { opacity: 0.5 }),
    ),
  ].join('');
}

/**
 * Draws an open bookcase with four shelves, or with `floors`. `area` is its case; `shelfY` returns
 * the y coordinates of the shelves.
 */
export function shelf(area: Box, wood: Tone, floors = 4): string {
  const { x, y, width, height } = area;
  const inside = inset(area, 14, 16, 14, 18);
  // The margins of 16 above and 18 below return in `shelfY` as 16 and 34. With a height of 434 and
  // four floors, each floor is 100 high, and `shelfY` gives `y + 105` for the top one, just above
  // its board at `y + 106`.
  const high = inside.height / floors;
  return [
    contactShadow(x + width / 2, y + height + 2, width * 1.28, 36),
    softBox(area, 18, wood, { reach: 13, shine: 0.7 }),
    ...Array.from({ length: floors }, (_, floor) => {
      // The 9 left free below the hole make room for the board, which is drawn after it and
      // overlaps it slightly.
      const hole = box(inside.x, inside.y + floor * high, inside.width, high - 9);
      const path = roundedPath(hole, 8);
      return [
        shape(path, mixColors(wood.base, wood.deep, 0.82)),
        clipped(
          path,
          crease(
            `M${hole.x - 2} ${hole.y + hole.height}V${hole.y}H${hole.x + hole.width}`,
            26,
            0.55,
            '#3A1834',
          ),
          rounded(
            box(hole.x, hole.y + hole.height - 7, hole.width, 8),
            0,
            mixColors(wood.base, wood.deep, 0.35),
          ),
        ),
        softBox(box(inside.x - 3, hole.y + hole.height - 1, inside.width + 6, 11), 5, wood, {
          reach: 5,
        }),
      ].join('');
    }),
  ].join('');
}

/** Returns the y coordinate on which things stand on a shelf. Shelf 0 is the top one. */
export const shelfY = ({ y, height }: Box, floor: number, floors = 4): number =>
  y + 16 + ((height - 34) / floors) * (floor + 1) - 11;

/**
 * Rows of books refer to these by index, so a new order would recolour them.
 */
const bindings = [tones.rose, tones.sky, tones.honey, tones.jade, tones.grape, tones.coral];

/** Draws upright books from `x` to the right. Each entry of `row` is `[binding, width, height]`. */
export function books(
  x: number,
  foot: number,
  row: readonly (readonly [number, number, number])[],
): string {
  // Moves on with each book, so the entries have to be handled from left to right. From x = 100,
  // books 20 and 24 wide start at 100 and 121, and a third would start at 146.
  let left = x;
  return row
    .map(([binding, width, height]) => {
      // A number past the end starts again: 7 gives the second binding. `binding` has to be a
      // whole number and not negative, as the `!` only silences the type check.
      const color = bindings[binding % bindings.length]!;
      const spine = box(left, foot - height, width, height);
      left += width + 1;
      return [
        softBox(spine, [5, 5, 2, 2], color, { reach: 5, shade: 0.5 }),
        rounded(box(spine.x, spine.y + height * 0.2, width, 4), 0, '#FFF3D0', { opacity: 0.9 }),
        rounded(box(spine.x, spine.y + height * 0.74, width, 4), 0, '#FFF3D0', { opacity: 0.9 }),
      ].join('');
    })
    .join('');
}

/** Draws a picture on the wall. `inside` is drawn for 100 × 100 and stretched to the frame. */
export function framedPicture(area: Box, wood: Tone, inside: string): string {
  // The frame takes 13 and the white margin another 6, so the picture starts 19 from each edge. An
  // area of 238 × 138 shows it at 200 × 100, twice as wide as drawn but no higher.
  const sheet = inset(area, 13);
  const view = inset(sheet, 6);
  return [
    blurred(6, 0.34, shape(roundedPath(inset(area, 3, 10, 3, -12), 10), '#5B3A62')),
    softBox(area, 10, wood, { reach: 8, shine: 0.8 }),
    rounded(sheet, 4, '#FFFCF2'),
    clipped(
      roundedPath(view, 3),
      `<g transform="translate(${shortNumber(view.x)} ${shortNumber(view.y)}) scale(${shortNumber(view.width / 100)} ${shortNumber(view.height / 100)})">${inside}</g>`,
      crease(`M${view.x} ${view.y + view.height}V${view.y}H${view.x + view.width}`, 7, 0.3),
    ),
  ].join('');
}

/**
 * Made for the 100 × 100 of `framedPicture`. The hills run past the edges, and the clip there cuts
 * them off.
 */
export const hillsPicture = [
  rounded(box(0, 0, 100, 100), 0, '#BFE9F6'),
  disc(30, 30, 15, '#FFD65C'),
  shape('M-5 70Q26 32 60 66T110 56V105H-5Z', '#8FD3A0'),
  shape('M-5 88Q40 54 110 84V105H-5Z', '#5DB681'),
].join('');

/** Draws a low armchair with round arms. `area` doesn't include its feet. */
export function armchair(area: Box, color: Tone): string {
  const { x, y, width, height } = area;
  const foot = y + height;
  // Most widths derive from this one. At a width of 200 an arm is 48 wide, which leaves 104
  // between the arms.
  const arm = width * 0.24;
  const middle = x + width / 2;
  const back = box(x + arm * 0.45, y, width - arm * 0.9, height * 0.8);
  // Wider than the space between the arms: at a width of 200 it measures about 123 and reaches
  // nearly 10 behind each arm, so no gap opens beside the cushion.
  const seat = box(x + arm * 0.8, y + height * 0.52, width - arm * 1.6, height * 0.24);
  const front = box(x + arm * 0.6, y + height * 0.7, width - arm * 1.2, height * 0.28);
  // `left` is the arm's left edge, so the right arm is called with `x + width - arm`.
  const side = (left: number) =>
    softBox(
      box(left, y + height * 0.38, arm, height * 0.62),
      [arm * 0.5, arm * 0.5, 20, 20],
      color,
      {
        reach: 14,
        shade: 0.5,
        shine: 0.75,
      },
    );
  const pad = cushionPath(box(x + arm * 0.9, y + 18, width - arm * 1.8, height * 0.5), 0.05);
  const foots = [x + arm * 0.7, x + width - arm * 0.7];
  // The back and its pad come first, then the front, then the seat cushion, which overlaps the
  // front's upper edge. The arms come last and hide the ends of all these. The feet start 8 above
  // the lower edge, behind the body, and stick out below `area`.
  return [
    contactShadow(middle, foot + 14, width * 1.16, 42),
    ...foots.map((at) =>
      softShape(`M${shortNumber(at - 9)} ${foot - 8}h18l-3 26q-6 5-12 0Z`, tones.walnut, {
        reach: 6,
      }),
    ),
    softBox(back, [width * 0.3, width * 0.3, 20, 20], color, { reach: 15, shine: 0.8 }),
    softShape(pad, color, { reach: 18, shade: 0.36, shine: 0.6 }),
    ...[-0.16, 0.16].map((share) =>
      disc(middle + width * share, y + height * 0.28, 4.5, color.deep, { opacity: 0.5 }),
    ),
    softBox(front, 14, color, { reach: 11, shade: 0.5, shine: 0.2 }),
    crease(`M${x + arm} ${seat.y + seat.height}H${x + width - arm}`, 14, 0.45, color.deep),
    softShape(cushionPath(seat, 0.06), color, { reach: 15, shade: 0.5, shine: 0.85 }),
    crease(`M${x + arm + 3} ${y + height * 0.48}V${foot - 14}`, 10, 0.32, color.deep),
    side(x),
    side(x + width - arm),
  ].join('');
}
