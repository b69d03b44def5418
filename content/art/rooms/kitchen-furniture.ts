/*
 * Turns boxes and anchor points into strings of SVG for the stove, the dresser, the fridge and the
 * smaller things that stand or stick on them. The larger drawings collect their shapes in a list
 * and join it; SVG paints in that order, so a later entry covers an earlier one and the order of a
 * list is its layering. Nothing is kept between calls. Positions are mostly fixed offsets from the
 * given box mixed with shares of its size, so a very small box would turn some inner sizes
 * negative. `dresserShelfY` repeats the geometry of `dresser`, and the two have to change
 * together.
 */
import { softStar } from '../effects';
import { colors } from '../palette';
import {
  at,
  type Box,
  blurred,
  box,
  clipped,
  disc,
  group,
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
  mixColors,
  ovalPath,
  roundedPath,
  shiftTone,
  softBox,
  softShape,
  type Tone,
  tones,
} from './soft';

/**
 * The blurred disc comes first and sits 1 to the right and 4 lower, so that only its edge shows
 * below the knob as a shadow.
 */
const knob = (x: number, y: number, radius: number, color: Tone): string =>
  blurred(2, 0.4, disc(x + 1, y + 4, radius, '#4B2149')) +
  softShape(ovalPath(x, y, radius, radius), color, { reach: 6, shine: 0.9 });

/** Draws a cupboard door with a recessed panel and a knob. */
export function door(area: Box, color: Tone, knobX: number, knobY = area.height / 2): string {
  // One path serves as the fill and as the clip. The two blurred outlines are shifted in opposite
  // directions and cut off at that path, which leaves a dark inner edge at the upper left and a
  // bright one at the lower right: the panel looks sunk in.
  const panel = roundedPath(inset(area, 13), 8);
  // `knobX` and `knobY` count from the corner of `area`, not from the origin of the room. Without
  // `knobY` the knob sits at half the height.
  return [
    softBox(area, 10, color, { reach: 7, shine: 0.6, shade: 0.3 }),
    shape(panel, mixColors(color.base, color.deep, 0.12)),
    clipped(
      panel,
      blurred(2.5, 0.4, line(panel, color.deep, 7, { transform: 'translate(2 3)' })),
      blurred(2, 0.5, line(panel, colors.white, 4, { transform: 'translate(-2 -3)' })),
    ),
    knob(area.x + knobX, area.y + knobY, 7, tones.brass),
  ].join('');
}

/**
 * Draws a stove with an oven below and two burners on top. Its worktop lies on the upper edge of
 * `area`.
 */
export function stove(area: Box, color: Tone): string {
  // The body keeps to the width of `area`, but the worktop sticks out by 10 on either side and the
  // feet end 8 below the lower edge. A caller that reserves space for the drawing has to add both:
  // a box of 300 × 216 needs 320 × 224.
  const { x, y, width, height } = area;
  const top = box(x - 10, y, width + 20, 30);
  const panel = box(x, y + 26, width, 48);
  // The oven starts 88 below the worktop's upper edge and ends 34 above the lower edge of `area`,
  // hence 122. A height of 216 leaves 94 for it, and a height of 122 or less leaves nothing.
  const oven = box(x + 26, y + 88, width - 52, height - 122);
  const glass = inset(oven, 24, 34, 24, 20);
  const glassPath = roundedPath(glass, 12);
  // Draws a burner at a share of the stove's width. In a stove at x = 222 that is 300 wide, 0.27
  // gives 303 and 0.73 gives 441; a pan or pot has to be placed at these values to stand on the
  // fire.
  const fire = (share: number) => {
    const middle = x + width * share;
    return [
      softShape(
        ovalPath(middle, y + 5, 58, 12),
        { light: '#8F7F93', base: '#5F4C66', deep: '#2E1C38' },
        { reach: 5 },
      ),
      oval(middle, y + 4, 40, 7, '#FF9A4D', { opacity: 0.85 }),
      oval(middle, y + 4, 24, 4, '#46364F'),
    ].join('');
  };
  // The feet come before the body, which hides their upper 12. The worktop follows the front with
  // its shadow, and the burners come last because they lie on the worktop.
  return [
    contactShadow(x + width / 2, y + height + 4, width * 1.16, 44),
    ...[x + 26, x + width - 26].map((foot) =>
      softBox(box(foot - 13, y + height - 12, 26, 20), 6, tones.walnut, { reach: 6 }),
    ),
    softBox(inset(area, 0, 14, 0, 0), 18, color, { reach: 14, shade: 0.4 }),
    rounded(inset(panel, 8, 0), 8, mixColors(color.base, color.deep, 0.1)),
    ...[0.1, 0.23, 0.77, 0.9].map((share) => {
      // Two knobs keep to the left and two to the right, so that the stretch from 0.37 to 0.63 of
      // the width stays free for the display. The short line on each knob is its pointer.
      const middle = x + width * share;
      return (
        knob(middle, y + 51, 13, tones.white) +
        line(`M${shortNumber(middle)} ${y + 43}v7`, color.deep, 3.5)
      );
    }),
    softBox(
      box(x + width * 0.37, y + 39, width * 0.26, 25),
      8,
      { light: '#6F8E8E', base: '#3F5E66', deep: '#1F3440' },
      { reach: 5, shine: 0.2 },
    ),
    line(`M${x + width * 0.42} ${y + 51}h10m8 0h10m8 0h10`, '#A9F5D5', 5),
    softBox(oven, 16, color, { reach: 8, shade: 0.35 }),
    softBox(box(oven.x + 26, oven.y + 11, oven.width - 52, 13), 6, tones.brass, {
      reach: 5,
      shine: 0.9,
    }),
    shape(roundedPath(inset(glass, -5), 16), mixColors(color.base, color.deep, 0.5)),
    shape(glassPath, '#6E3A35'),
    clipped(
      glassPath,
      blurred(
        12,
        0.95,
        oval(
          glass.x + glass.width / 2,
          glass.y + glass.height,
          glass.width * 0.5,
          glass.height * 0.75,
          '#FFB347',
        ),
      ),
      // Something that is baking, behind the glass of the oven.
      softShape(
        `M${shortNumber(glass.x + glass.width * 0.28)} ${glass.y + glass.height - 12}q0-34 ${shortNumber(glass.width * 0.22)}-34t${shortNumber(glass.width * 0.22)} 34Z`,
        tones.honey,
        { reach: 9 },
      ),
      line(`M${glass.x} ${glass.y + glass.height - 10}h${glass.width}`, '#4B2A33', 4),
      shape(
        `M${glass.x + 14} ${glass.y + glass.height}l46-${glass.height}h26l-46 ${glass.height}Z`,
        colors.white,
        { opacity: 0.2 },
      ),
      crease(
        `M${glass.x} ${glass.y + glass.height}V${glass.y}H${glass.x + glass.width}`,
        12,
        0.6,
        '#2B1022',
      ),
    ),
    blurred(4, 0.3, rounded(box(x, y + 28, width, 10), 4, '#4B2149')),
    softBox(top, 12, tones.white, { reach: 9, shade: 0.4 }),
    fire(0.27),
    fire(0.73),
  ].join('');
}

/** Draws a pan with a fried egg. `x`, `y` is the middle of the pan's rim. */
export function fryingPan(x: number, y: number): string {
  // The handle is drawn before the body, which covers the joint. It reaches about 107 to the left
  // of `x` while the pan itself reaches only 61 to the right, so the drawing isn't centred on `x`.
  const iron: Tone = { light: '#8C7C96', base: '#54425E', deep: '#281833' };
  return [
    blurred(3, 0.4, oval(x, y + 16, 52, 8, '#281833')),
    softShape(`M${x - 52} ${y - 2}h-46q-9 0-9 7t9 7h48Z`, tones.oak, { reach: 5 }),
    softShape(`M${x - 60} ${y}c2 26 20 24 60 24s58 2 60-24Z`, iron, { reach: 9, shine: 0.4 }),
    softShape(ovalPath(x, y, 61, 15), iron, { reach: 5, shine: 0.7 }),
    oval(x, y + 1, 52, 11, '#3B2A46'),
    softShape(`M${x - 36} ${y + 1}c2-10 18-7 28-8s36-4 42 5-12 10-26 10-46 4-44-7Z`, tones.white, {
      reach: 4,
      shade: 0.2,
    }),
    softShape(ovalPath(x + 2, y - 3, 13, 8), tones.honey, { reach: 5, shine: 0.9 }),
    line(`M${x - 4} ${y - 7}q4-2 7-1`, colors.white, 3),
  ].join('');
}

/** Draws an enamel pot with dots. `foot` is the y coordinate of its lower edge. */
export function soupPot(x: number, foot: number, color: Tone): string {
  // The size of the pot is fixed, and everything hangs from `top`. The knob of the lid rises 35
  // above it, so the whole pot is about 113 high over `foot`.
  const top = foot - 78;
  const body = `M${x - 62} ${top}h124v56q0 24-26 24h-72q-26 0-26-24Z`;
  const ear = (side: 1 | -1) =>
    line(
      `M${x + side * 60} ${top + 20}q${side * 24}-3 ${side * 22} 13t-${side === 1 ? '' : '-'}22 12`,
      color.deep,
      10,
    );
  // The ears go behind the body. The dots alternate between two heights, 34 and 52 below `top`,
  // and are clipped to the body. The rim then covers the body's straight upper edge, and the lid
  // lies on the rim.
  return [
    blurred(3, 0.4, oval(x, foot, 60, 8, '#281833')),
    ear(-1),
    ear(1),
    softShape(body, color, { reach: 14, shine: 0.8, shade: 0.45 }),
    clipped(
      body,
      ...[-44, -15, 15, 44].map((dx, index) =>
        disc(x + dx, top + (index % 2 ? 52 : 34), 6.5, colors.white, { opacity: 0.85 }),
      ),
    ),
    softShape(ovalPath(x, top, 66, 14), color, { reach: 6, shine: 0.8 }),
    // The lid.
    softShape(`M${x - 58} ${top - 3}c4-26 112-26 116 0 0 9-116 9-116 0Z`, tones.white, {
      reach: 8,
      shade: 0.4,
    }),
    knob(x, top - 26, 9, color),
  ].join('');
}

/** Draws steam above a pot. The rooms animate it, so that it rises and fades. */
export const steamWisp = (x: number, foot: number): string =>
  blurred(3.5, 0.75, line(`M${x} ${foot}q-14-16 0-32t0-32`, colors.white, 11));

/**
 * Draws a dresser with doors below and open shelves above. `dresserShelfY` returns the y
 * coordinates of the shelves.
 */
export function dresser(area: Box, color: Tone): string {
  // The upper part is drawn down to 0.7 of the height although the lower part begins at 0.56. The
  // overlap lies behind the lower part, so no gap can show between them.
  const { x, y, width, height } = area;
  const lower = box(x - 8, y + height * 0.56, width + 16, height * 0.44);
  // The opening starts 22 below the top and ends 8 above the lower part. `dresserShelfY` uses the
  // same 22, 0.56 and 30.
  const hole = box(x + 13, y + 22, width - 26, height * 0.56 - 30);
  const holePath = roundedPath(hole, 10);
  // Both doors share what is left after margins of 14 at the sides and a gap of 8 between them.
  // With a dresser 158 wide, the lower part is 174 wide and each door 69: 14 + 69 + 8 + 69 + 14 =
  // 174.
  const half = (lower.width - 36) / 2;
  // The shelf board follows the clipped opening, because it is 4 wider on either side and would
  // lose its ends inside the clip. The doors get their knobs at `half - 14` and at 14, so the
  // knobs meet in the middle. The oak worktop comes last and covers the upper edge of the lower
  // part.
  return [
    contactShadow(x + width / 2, y + height + 4, width * 1.3, 38),
    ...[lower.x + 20, lower.x + lower.width - 20].map((foot) =>
      softBox(box(foot - 11, y + height - 10, 22, 18), 6, tones.walnut, { reach: 6 }),
    ),
    softBox(box(x, y, width, height * 0.7), 16, color, { reach: 12 }),
    softBox(box(x - 9, y - 6, width + 18, 22), 10, color, { reach: 8 }),
    shape(holePath, mixColors(color.base, color.deep, 0.72)),
    clipped(
      holePath,
      // Boards at the back of the shelves.
      ...[0.25, 0.5, 0.75].map((share) =>
        line(
          `M${shortNumber(hole.x + hole.width * share)} ${hole.y}v${hole.height}`,
          color.deep,
          3,
          {
            opacity: 0.5,
          },
        ),
      ),
      crease(
        `M${hole.x} ${hole.y + hole.height}V${hole.y}H${hole.x + hole.width}`,
        28,
        0.5,
        '#1E2A44',
      ),
    ),
    softBox(box(hole.x - 4, hole.y + hole.height / 2 - 4, hole.width + 8, 11), 5, color, {
      reach: 5,
    }),
    softBox(lower, 16, color, { reach: 12, shade: 0.45 }),
    door(box(lower.x + 14, lower.y + 32, half, lower.height - 50), color, half - 14),
    door(box(lower.x + 22 + half, lower.y + 32, half, lower.height - 50), color, 14),
    blurred(4, 0.3, rounded(box(lower.x, lower.y + 16, lower.width, 9), 4, '#4B2149')),
    softBox(box(lower.x - 8, lower.y - 4, lower.width + 16, 24), 9, tones.oak, {
      reach: 8,
      shine: 0.8,
    }),
  ].join('');
}

/**
 * Floor 0 is the middle board, floor 1 the bottom of the opening and floor 2 the worktop.
 */
export const dresserShelfY = ({ y, height }: Box, floor: 0 | 1 | 2): number => {
  const top = y + 22;
  // The height of the opening in `dresser`. For a box with y = 622 and height 396 it is 191.76,
  // which puts floor 0 at about 734.9, just above the board that starts at 735.9, and floor 1 at
  // about 833.8.
  const high = height * 0.56 - 30;
  return floor === 2 ? y + height * 0.56 - 2 : top + (high * (floor + 1)) / 2 - (floor ? 2 : 5);
};

/**
 * Draws a fridge with a small door above a large one. Its feet end 10 below `area`.
 */
export function fridge(area: Box, color: Tone): string {
  const { x, y, width, height } = area;
  const upper = box(x + 8, y + 8, width - 16, height * 0.32);
  // The lower door takes the rest of the height: after a gap of 7 it ends 11 above the lower edge
  // of `area`, however high the upper door is. For a height of 392 the doors are about 125 and 241
  // high.
  const lower = box(x + 8, upper.y + upper.height + 7, width - 16, height - upper.height - 26);
  // `top` and `high` are the upper edge and the length. The upper handle ends 16 above the gap
  // between the doors and the lower one starts 18 below it, so they stay next to each other when
  // the fridge changes its height.
  const handle = (top: number, high: number) =>
    blurred(2, 0.4, rounded(box(x + 27, top + 4, 13, high), 6, color.deep)) +
    softBox(box(x + 24, top, 13, high), 6, tones.white, { reach: 6, shade: 0.6, shine: 1 });
  return [
    contactShadow(x + width / 2, y + height + 6, width * 1.26, 42),
    ...[x + 30, x + width - 30].map((foot) =>
      softBox(box(foot - 13, y + height - 8, 26, 18), 6, tones.walnut, { reach: 5 }),
    ),
    softBox(area, [44, 44, 22, 22], shiftTone(color, 0.2), { reach: 12 }),
    softBox(upper, [38, 38, 14, 14], color, { reach: 16, shine: 0.85, shade: 0.36 }),
    softBox(lower, [14, 14, 20, 20], color, { reach: 16, shine: 0.85, shade: 0.36 }),
    handle(upper.y + upper.height - 68, 52),
    handle(lower.y + 18, 76),
    line(`M${x + width - 56} ${upper.y + 24}h26`, colors.white, 7, { opacity: 0.8 }),
  ].join('');
}

/** Draws notes and magnets on a fridge. `x`, `y` is the middle of its lower door. */
export function magnets(x: number, y: number): string {
  // Takes the look first and the position afterwards. The paper and `inside` are drawn around 0,
  // 0, so that `at` can turn them together before they are moved.
  const note = (color: string, turn: number, inside: string) => (px: number, py: number) =>
    at(
      px,
      py,
      blurred(2, 0.35, rounded(box(-23, -20, 46, 50), 4, '#2B3A66')) +
        rounded(box(-23, -25, 46, 50), 4, color) +
        inside,
      turn,
    );
  const heart = 'M0 12C-18 0-16-13-8-13-3-13 0-9 0-7 0-9 3-13 8-13 16-13 18 0 0 12Z';
  const child = group(
    {},
    disc(-6, -8, 6, '#FFC64A'),
    line('M-14 14q6-12 14-2 6-14 14 2', '#5DB681', 5),
  );
  // Each round magnet comes after its note and sits at the note's upper edge, 27 or 26 above the
  // note's own position. A note that moves has to take its magnet along, since the positions are
  // written separately.
  return [
    note('#FFF7DE', -7, child)(x - 26, y - 50),
    note('#FFE1E8', 8, line('M-13-8h26M-13 1h26M-13 10h14', '#E78BA3', 3.5))(x + 34, y - 12),
    at(
      x - 26,
      y - 77,
      disc(0, 2, 8, '#3A2350', { opacity: 0.3 }) +
        softShape(ovalPath(0, 0, 8, 8), tones.rose, { reach: 5 }),
    ),
    at(
      x + 34,
      y - 38,
      disc(0, 2, 8, '#3A2350', { opacity: 0.3 }) +
        softShape(ovalPath(0, 0, 8, 8), tones.jade, { reach: 5 }),
    ),
    at(x - 24, y + 32, softShape(heart, tones.rose, { reach: 6, shine: 0.9 }), -12, 1.25),
    at(x + 28, y + 58, softStar(0, 0, 19, '#FFB52E') + softStar(-1, -2, 11, '#FFE08A')),
    at(
      x - 18,
      y + 82,
      softShape('M-16 4a16 11 0 0 1 32 0q0 7-16 7t-16-7Z', tones.jade, { reach: 5 }) +
        disc(8, 1, 2.4, '#2F2440'),
    ),
  ].join('');
}

/**
 * Draws square tiles between the worktop and the wall. Most are white, the others have the given
 * colour.
 */
export function wallTiles(area: Box, color: string): string {
  const size = 52;
  const parts: string[] = [];
  // The rows are stretched or squeezed to fill the height exactly: 208 gives 4 rows of 52, and 180
  // gives 3 rows of 60. Below a height of 26 there are no rows, and only the background is drawn.
  const rows = Math.round(area.height / size);
  const high = area.height / rows;
  // Columns count from x = 375 and not from the left edge, so tiles and tints keep their places
  // when `area` gets wider. Columns to the left are negative. Only whole tiles are drawn: from x =
  // 0 the first column is -7, which starts at 11.
  const first = Math.ceil((area.x - 375) / size);
  for (let column = first; 375 + (column + 1) * size <= area.x + area.width; column++) {
    for (let row = 0; row < rows; row++) {
      const tile = box(375 + column * size + 2, area.y + row * high + 2, size - 4, high - 4);
      // Tints one column in seven, at another place in each row: column 1 in row 0 (105) and
      // column 6 in row 1 (133). It works for negative columns too: column -1 in row 1 gives 98.
      const tinted = (column * 5 + row * 3 + 100) % 7 === 0;
      parts.push(
        rounded(tile, 7, tinted ? color : '#FFFDF7'),
        line(`M${tile.x + 8} ${shortNumber(tile.y + 7)}h${tile.width * 0.5}`, colors.white, 4, {
          opacity: 0.9,
        }),
        line(
          `M${tile.x + 8} ${shortNumber(tile.y + tile.height - 3)}h${tile.width - 16}`,
          '#C9A9A0',
          3,
          {
            opacity: 0.28,
          },
        ),
      );
    }
  }
  // The background comes first and shows as joints 4 wide, because each tile is 2 smaller on every
  // side.
  return rounded(area, 0, '#EBD9CB') + parts.join('');
}
