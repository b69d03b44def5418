/*
 * Builds SVG strings for a window, the cloth that hangs round it and the light it throws on the
 * floor. The two views are drawn in a 280 × 300 space; `windowFrame` takes one of them as `view`,
 * stretches it to the opening and clips it there, because the views run past their own edges. The
 * other functions stand alone, and nothing is shared but imports. Later parts of a string cover
 * earlier ones, so a blurred shadow comes before the piece that throws it.
 */
import { house, sky, tree } from '../lane';
import { colors } from '../palette';
import {
  at,
  type Box,
  blurred,
  box,
  clipped,
  disc,
  inset,
  line,
  shape,
  shortNumber,
  vertical,
} from '../svg';
import { crease, glow, mixColors, roundedPath, softBox, softShape, type Tone, tones } from './soft';

/**
 * Draws the lane in late sun, as seen through a window. It is drawn for 280 × 300 and stretched
 * with the window.
 */
export function sunsetView(): string {
  // The land runs from -10 to 300 across and down to 308, so no gap shows at the edges of the
  // view.
  const near = 'M-10 214q70-46 150-20t160-16v130H-10Z';
  return [
    at(0, 0, sky(280, 300)),
    disc(64, 66, 108, '#FFF3C0', { opacity: 0.5 }),
    disc(64, 66, 30, '#FFF9DC'),
    shape('M-10 196q90-66 170-30t130-20v160H-10Z', '#BFE6CC'),
    shape(near, '#98D3AC'),
    house(262, {
      x: 142,
      width: 62,
      height: 78,
      wall: '#FFE6CF',
      roof: '#EC9380',
      windows: 1,
      door: false,
    }),
    house(266, {
      x: 212,
      width: 76,
      height: 104,
      wall: '#F6E0EE',
      roof: '#B992CC',
      windows: 1,
      door: false,
    }),
    tree(56, 268, 104),
    shape('M-10 262h300v50H-10Z', '#F4D8BC'),
  ].join('');
}

/**
 * Draws the lane at night. It keeps to 280 × 300 because `windowFrame` divides by those numbers.
 */
export function nightView(): string {
  const air = vertical([
    [0, '#4B4C9E'],
    [0.6, '#8A78C8'],
    [1, '#E2A9C9'],
  ]);
  const stars = [
    [40, 40, 2.6],
    [96, 24, 1.8],
    [132, 76, 2.2],
    [236, 110, 2.4],
    [250, 34, 1.8],
    [28, 122, 1.8],
    [74, 96, 1.6],
    [160, 30, 1.6],
  ] as const;
  // Both arcs bulge to the same side, which leaves a crescent. Its tips are 70.7 apart, so the
  // inner radius of 36 only just spans them; below 35.4 a renderer would enlarge the arc.
  const moon = 'M196 38a42 42 0 1 0 34 62a36 36 0 0 1-34-62Z';
  return [
    shape('M0 0h280v300H0Z', air),
    ...stars.map(([x, y, r]) => disc(x, y, r, '#FFF6D8')),
    disc(196, 74, 84, '#FFE9B0', { opacity: 0.16 }),
    shape(moon, '#FFEDB4') + line(moon, '#FFEDB4', 4),
    shape('M-10 206q80-52 160-18t140-22v140H-10Z', '#5F5CA6'),
    house(268, {
      x: 30,
      width: 74,
      height: 74,
      wall: '#7E74B8',
      roof: '#4E4787',
      windows: 1,
      door: false,
    }),
    house(270, {
      x: 178,
      width: 84,
      height: 96,
      wall: '#8C7CBC',
      roof: '#574C90',
      windows: 1,
      door: false,
    }),
    shape('M-10 260h300v50H-10Z', '#6C62A6'),
  ].join('');
}

/**
 * Draws a window with a view behind its panes. `pane` is the opening. The frame is 22 wide, and the
 * sill lies below it.
 */
export function windowFrame(pane: Box, view: string, frame: Tone = tones.white): string {
  const { x, y, width, height } = pane;
  const hole = roundedPath(pane, 10);
  // The casing reaches 16 below the pane and the sill covers 8 to 34 below it, so the casing's
  // lower edge stays hidden.
  const casing = inset(pane, -22, -22, -22, -16);
  // The crossbar sits at 42% of the height, which makes the upper panes shorter. In a pane 300
  // high it covers 120 to 132.
  const bars = [box(x + width / 2 - 6, y, 12, height), box(x, y + height * 0.42 - 6, width, 12)];
  const sill = box(x - 40, y + height + 8, width + 80, 26);
  // The shadows of both bars are drawn before either bar, so neither bar is darkened by the
  // other's shadow. The sill comes last, to cover the foot of the casing.
  return [
    blurred(9, 0.3, shape(roundedPath(inset(casing, 2, 16, 2, -18), 18), '#5B3A62')),
    softBox(casing, 18, frame, { reach: 10, shade: 0.3 }),
    shape(roundedPath(inset(pane, -4), 13), mixColors(frame.base, frame.deep, 0.5)),
    clipped(
      hole,
      at(x, y, view, 0, height / 300, width / 280),
      // The wall is thick, so its upper and left edges throw shade on the glass.
      crease(`M${x - 4} ${y + height}V${y - 2}H${x + width + 4}`, 16, 0.34, '#4B3A72'),
      shape(
        `M${x + width * 0.02} ${y + height}L${x + width * 0.46} ${y}h${width * 0.13}L${x + width * 0.16} ${y + height}Z`,
        colors.white,
        { opacity: 0.26 },
      ),
      shape(
        `M${x + width * 0.24} ${y + height}L${x + width * 0.68} ${y}h${width * 0.05}L${x + width * 0.29} ${y + height}Z`,
        colors.white,
        { opacity: 0.2 },
      ),
    ),
    ...bars.map((bar) =>
      shape(roundedPath({ ...bar, x: bar.x + 3, y: bar.y + 4 }, 2), '#4B3A72', { opacity: 0.2 }),
    ),
    ...bars.map((bar) => softBox(bar, 3, frame, { reach: 4, shade: 0.3 })),
    blurred(6, 0.26, shape(roundedPath(inset(sill, 8, 16, 8, -16), 10), '#5B3A62')),
    softBox(sill, 11, frame, { reach: 8, shade: 0.4 }),
  ].join('');
}

/**
 * Draws a curtain that is gathered halfway down. `x`, `y` is its upper left corner, or the upper
 * right one if `side` is -1, which mirrors it.
 */
export function curtain(x: number, y: number, height: number, color: Tone, side: 1 | -1): string {
  // The outline, the folds and the band all use this height, so they must move together. A curtain
  // 400 high is gathered at 240.
  const waist = height * 0.6;
  const wide = 96;
  // The cloth narrows from 96 at the top to 40 at the waist and widens to about 67 at the foot. In
  // the hem, each `T` mirrors the control point before it, so the edge swings down, up and down
  // again.
  const body =
    `M-8 0H${wide}C${wide - 2} ${height * 0.34} ${wide * 0.72} ${height * 0.5} 40 ${shortNumber(waist)}` +
    `C${wide * 0.62} ${shortNumber(height * 0.74)} ${wide * 0.72} ${shortNumber(height * 0.9)} ${wide * 0.7} ${height}` +
    `Q${wide * 0.56} ${height + 7} ${wide * 0.42} ${height}T${wide * 0.14} ${height}T-10 ${height - 1}Z`;
  // Fold positions shrink towards the waist by `top * 0.36 + 3`: 74 becomes about 29.6, inside the
  // 40 of the cloth. Both ends overshoot the cloth and are clipped.
  const fold = (top: number, foot: number) =>
    `M${top} -4C${top} ${height * 0.34} ${shortNumber(top * 0.5 + 4)} ${height * 0.5} ${shortNumber(top * 0.36 + 3)} ${shortNumber(waist)}` +
    `S${foot} ${shortNumber(height * 0.86)} ${foot} ${height + 8}`;
  const folds = [
    [10, 6],
    [30, 22],
    [52, 39],
    [74, 54],
  ] as const;
  const band = box(-12, waist - 12, 58, 24);
  const drawn = [
    blurred(7, 0.26, shape(body, '#5B3A62', { transform: 'translate(6 10)' })),
    softShape(body, color, { reach: 12, shade: 0.3, shine: 0.4 }),
    clipped(
      body,
      ...folds.map(([top, foot]) => crease(fold(top, foot), 9, 0.42, color.deep)),
      ...folds.map(([top, foot]) => crease(fold(top + 10, foot + 7), 6, 0.6, color.light)),
      // Gathered cloth is darkest right above and below the band.
      crease(`M-10 ${waist + 8}H60`, 22, 0.4, color.deep),
    ),
    softBox(band, 12, tones.white, { reach: 7, shade: 0.4 }),
  ].join('');
  // Everything above is drawn from 0, 0, so mirroring needs no second path. The shadow is mirrored
  // too and falls to the left when `side` is -1.
  return at(x, y, drawn, 0, 1, side);
}

/** Draws a short strip of gathered cloth along the top of a window. */
export function valance(x: number, y: number, width: number, height: number, color: Tone): string {
  const waves = 7;
  const wide = width / waves;
  // The scallops run from right to left and together go back by the full width, so `Z` closes
  // along the left edge. A control point 24 down makes each one hang 12 below `height`.
  const hem = `q${shortNumber(-wide / 2)} 24 ${shortNumber(-wide)} 0`.repeat(waves);
  const path = `M${x} ${y}h${width}v${height}${hem}Z`;
  // There is a fold at every half wave except the outer ends. With a width of 350 they lie at 25,
  // 50, 75 and so on: even indexes are the light middles of scallops, odd ones the dark joints
  // between them.
  const folds = Array.from({ length: waves * 2 - 1 }, (_, index) => x + (wide * (index + 1)) / 2);
  return [
    blurred(6, 0.3, shape(path, '#5B3A62', { transform: 'translate(2 9)' })),
    softShape(path, color, { reach: 11, shade: 0.3, shine: 0.5 }),
    clipped(
      path,
      ...folds.map((at, index) =>
        crease(
          `M${shortNumber(at)} ${y + 6}V${y + height + 12}`,
          8,
          index % 2 ? 0.4 : 0.5,
          index % 2 ? color.deep : color.light,
        ),
      ),
      line(`M${x} ${y + height - 9}h${width}`, colors.white, 6, { opacity: 0.6 }),
    ),
    softBox(box(x - 8, y - 7, width + 16, 15), 7, tones.oak, { reach: 6 }),
  ].join('');
}

/**
 * Draws a rod from 8 above `y` to 7 below it. The knobs reach 19 beyond each end, so leave room
 * for them.
 */
export function curtainRod(x: number, y: number, width: number): string {
  const rod = box(x, y - 8, width, 15);
  // Two half circles are needed, as one arc cannot end where it starts. `at` is a position here
  // and hides the imported function.
  const knob = (at: number) =>
    softShape(`M${at - 15} ${y}a15 15 0 1 1 30 0a15 15 0 1 1-30 0Z`, tones.oak, { reach: 8 });
  return [
    blurred(5, 0.28, shape(roundedPath({ ...rod, y: y + 6 }, 7), '#5B3A62')),
    softBox(rod, 7, tones.oak, { reach: 6 }),
    knob(x - 4),
    knob(x + width + 4),
  ].join('');
}

/**
 * Draws the sunlight that falls on the floor through a window of four panes. The sun is at the
 * left.
 */
export function sunOnFloor(x: number, y: number, width: number, height: number): string {
  const lean = height * 0.7;
  const pane = (column: number, row: number) => {
    // Each pane takes 46% and the next starts at 54%, which leaves 8% for the shadow of the bar.
    // The second row is moved by the same share of `lean`, so its slanted edges continue those of
    // the first.
    const left = x + column * width * 0.54 + row * lean * 0.54;
    const top = y + row * height * 0.54;
    return `M${shortNumber(left)} ${shortNumber(top)}h${shortNumber(width * 0.46)}l${shortNumber(lean * 0.46)} ${shortNumber(height * 0.46)}h${shortNumber(-width * 0.46)}Z`;
  };
  // One path holds all four panes, so they are filled and blurred as a single shape.
  const panes = [pane(0, 0), pane(1, 0), pane(0, 1), pane(1, 1)].join('');
  return (
    blurred(3, 0.55, shape(panes, '#FFF2BE')) +
    glow(x + width * 0.7, y + height / 2, width * 0.8, 0.3)
  );
}
