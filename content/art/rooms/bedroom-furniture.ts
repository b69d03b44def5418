/*
 * Draws the furniture and small things of a bedroom, each as a string of SVG markup. The functions
 * share no state: each derives its inner boxes from the area or point it gets, then joins its
 * layers from back to front, so the order of the entries decides what hides what. Many joints rely
 * on this, with legs, posts and edges running on underneath a part that is painted later. Most
 * margins are fixed numbers rather than shares of the area, so a much smaller or larger area can
 * pull the parts away from each other.
 */
import { softStar } from '../effects';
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
import { door } from './kitchen-furniture';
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

/** Draws a bed from the side, with its head end at the right. `area` is the whole bed. */
export function bed(area: Box, wood: Tone): string {
  const { x, y, width, height } = area;
  const right = x + width;
  const foot = y + height;
  const top = y + height * 0.4;
  // Both end boards stop 12 above the floor. The legs are 26 high and painted first, so their
  // upper 14 units vanish behind the boards and 12 remain visible.
  const head = box(right - 70, y, 70, height - 12);
  const end = box(x, y + height * 0.3, 54, height * 0.7 - 12);
  // The sheet ends at 76% of the height and the rail starts 76 above the foot, so they meet only
  // up to a height of about 316. At 296 they overlap by some 5 units; a taller bed would show a
  // gap.
  const sheet = box(x + 30, top, width - 70, height * 0.36);
  const rail = box(x + 24, foot - 76, width - 60, 46);
  // The pillow reaches 20 below the top of the sheet and 14 over the headboard, so it seems to
  // rest on the one and lean on the other.
  const pillow = cushionPath(box(right - 208, top - 54, 152, 74), 0.07);
  const leg = (left: number) => softBox(box(left, foot - 26, 26, 26), 7, wood, { reach: 7 });
  // The headboard comes before the sheet, which laps 30 over it. The board at the foot comes last
  // and hides the left ends of sheet and rail.
  return [
    contactShadow(x + width / 2, foot - 2, width * 1.08, 50),
    leg(x + 10),
    leg(right - 40),
    softShape(roundedPath(head, [30, 34, 14, 14]), wood, { reach: 13, shine: 0.8 }),
    softBox(
      inset(head, 14, 20, 14, 92),
      14,
      { ...wood, light: wood.base, base: mixColors(wood.base, wood.deep, 0.2) },
      { reach: 7, shine: 0.2 },
    ),
    softBox(sheet, [22, 10, 14, 14], tones.white, { reach: 15, shade: 0.4 }),
    // The seam round the mattress.
    line(
      `M${sheet.x + 12} ${sheet.y + sheet.height * 0.5}H${sheet.x + sheet.width - 8}`,
      '#C9B2D8',
      3,
      { opacity: 0.7 },
    ),
    blurred(5, 0.35, shape(pillow, '#6B4A86', { transform: 'translate(-2 8)' })),
    softShape(pillow, tones.white, { reach: 17, shade: 0.36, shine: 1 }),
    crease(
      `M${right - 150} ${top - 14}Q${right - 120} ${top - 4} ${right - 96} ${top - 18}`,
      6,
      0.4,
      '#B9A0CC',
    ),
    softBox(rail, 12, wood, { reach: 10, shine: 0.7 }),
    blurred(4, 0.35, rounded(box(rail.x, rail.y - 4, rail.width, 9), 4, '#4B2149')),
    softShape(roundedPath(end, [26, 20, 14, 14]), wood, { reach: 12, shine: 0.8 }),
  ].join('');
}

/**
 * There are as many tones as columns in the quilt, so no tone occurs twice in a row of patches.
 */
const patches = [tones.rose, tones.sky, tones.honey, tones.grape, tones.jade, tones.coral];

/** Draws a patchwork quilt that lies over the foot end of the bed and hangs down at the front. */
export function quilt(area: Box): string {
  const { x, y, width, height } = area;
  const waves = 6;
  const wide = width / waves;
  // The hem is drawn from right to left, because the outline has just come down the right side. A
  // width of 276 gives six scallops of 46, which lead back to `x`. Each dips 9 below the area,
  // half of its control point's 18.
  const hem = `q${shortNumber(-wide / 2)} 18 ${shortNumber(-wide)} 0`.repeat(waves);
  const path = `M${x} ${y + 26}Q${x + 2} ${y} ${x + 30} ${y - 2}H${x + width - 22}Q${x + width} ${y} ${x + width} ${y + 24}V${y + height}${hem}Z`;
  const side = width / 6;
  // The extra 20 makes up for the rows starting 4 above `y` and for the scallops that dip below
  // the area. At 276 by 130 a patch measures 46, and 150 / 46 rounds up to 4 rows.
  const rows = Math.ceil((height + 20) / side);
  const squares: string[] = [];
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < 6; column++) {
      // Each row starts two tones further on, so a patch differs from the one below it. Row 1
      // starts with honey, and after three rows the order repeats.
      const color = patches[(row * 2 + column) % patches.length]!;
      const patch = box(x + column * side, y - 4 + row * side, side, side);
      const [middleX, middleY] = [patch.x + side / 2, patch.y + side / 2];
      // Stars, dots and plain patches take turns along the row and move one column to the left
      // with each row, which gives diagonals.
      const mark =
        (row + column) % 3 === 0
          ? softStar(middleX, middleY, side * 0.2, colors.white)
          : (row + column) % 3 === 1
            ? disc(middleX, middleY, side * 0.11, colors.white)
            : '';
      squares.push(rounded(patch, 0, mixColors(color.base, color.light, 0.45)), mark);
    }
  }
  // Only the inner borders get a seam: five between six columns, and one fewer than there are
  // rows. The first count must change together with the number of columns.
  const seams = [
    ...Array.from(
      { length: 5 },
      (_, index) => `M${shortNumber(x + side * (index + 1))} ${y - 4}v${height + 30}`,
    ),
    ...Array.from(
      { length: rows - 1 },
      (_, index) => `M${x} ${shortNumber(y - 4 + side * (index + 1))}h${width}`,
    ),
  ];
  // The patches and seams are plain rectangles and lines that overshoot the quilt, and the clip
  // gives them its outline. The last two strokes follow that outline, moved a little: the dark one
  // up and left, so that it shades the right and bottom edges, the light one the other way, so
  // that it brightens the left and top.
  return [
    blurred(6, 0.35, shape(path, '#4B2A66', { transform: 'translate(0 8)' })),
    softShape(path, tones.rose),
    clipped(
      path,
      ...squares,
      ...seams.map((seam) =>
        line(seam, colors.white, 3, { opacity: 0.75, 'stroke-dasharray': '7 7' }),
      ),
      // The light edge where the quilt bends over the mattress.
      blurred(9, 0.5, rounded(box(x - 10, y - 8, width + 20, 20), 10, colors.white)),
      blurred(10, 0.4, rounded(box(x - 10, y + height - 8, width + 20, 40), 10, '#5B2A66')),
      ...[0.2, 0.46, 0.74].map((share) =>
        crease(
          `M${shortNumber(x + width * share)} ${y + 50}V${y + height + 14}`,
          12,
          0.28,
          '#5B2A66',
        ),
      ),
      blurred(5, 0.4, line(path, '#5B2A66', 9, { transform: 'translate(-4 -4)' })),
      blurred(4, 0.7, line(path, colors.white, 9, { transform: 'translate(3 4)' })),
    ),
  ].join('');
}

/** Draws a wardrobe that is open at the top, with a rail for clothes, and has two drawers below. */
export function wardrobe(area: Box, color: Tone, inside: Tone): string {
  const { x, y, width, height } = area;
  const hole = box(x + 17, y + 34, width - 34, height * 0.6);
  const holePath = roundedPath(hole, [22, 22, 8, 8]);
  // Two drawers of 50 with a step of 56 end at 60% of the height plus 154. The wardrobe must
  // therefore be at least 385 high, or the lower drawer sticks out at the bottom. At 416 about 12
  // units are left.
  const drawers = [0, 1].map((row) =>
    box(x + 15, hole.y + hole.height + 14 + row * 56, width - 30, 50),
  );
  // The rail is painted after the clipped inside of the opening, so clothes have to be added on
  // top of this markup. The strip at the bottom of the opening is the shelf on which things can
  // stand.
  return [
    contactShadow(x + width / 2, y + height + 4, width * 1.26, 40),
    ...[x + 24, x + width - 24].map((foot) =>
      softBox(box(foot - 12, y + height - 10, 24, 18), 6, tones.oak, { reach: 6 }),
    ),
    softBox(area, [30, 30, 16, 16], color, { reach: 14 }),
    softBox(box(x - 8, y - 4, width + 16, 24), 11, color, { reach: 8 }),
    shape(holePath, mixColors(inside.base, inside.deep, 0.5)),
    clipped(
      holePath,
      ...[0.2, 0.4, 0.6, 0.8].map((share) =>
        line(
          `M${shortNumber(hole.x + hole.width * share)} ${hole.y}v${hole.height}`,
          inside.deep,
          3,
          {
            opacity: 0.35,
          },
        ),
      ),
      crease(
        `M${hole.x} ${hole.y + hole.height}V${hole.y}H${hole.x + hole.width}`,
        30,
        0.5,
        '#3A2350',
      ),
      rounded(box(hole.x, hole.y + hole.height - 10, hole.width, 12), 0, inside.base),
    ),
    softBox(box(hole.x - 2, hole.y + 26, hole.width + 4, 9), 4, tones.brass, {
      reach: 4,
      shine: 1,
    }),
    ...drawers.map((drawer) => door(drawer, color, drawer.width / 2)),
  ].join('');
}

/** Adds a hanger to a garment. `x`, `y` is the hanger's place on the rail. */
export function onHanger(x: number, y: number, garment: string): string {
  // The hook ends at `x`, `y` + 13, exactly where the two shoulders meet. The garment is painted
  // last and isn't moved, so the caller must already have placed it below the hanger.
  return [
    line(`M${x} ${y}q8-9 4 2t-4 11`, '#B98A52', 3.5),
    line(`M${x - 24} ${y + 26}L${x} ${y + 13}L${x + 24} ${y + 26}`, '#B98A52', 5),
    garment,
  ].join('');
}

/** Draws a nightstand with two drawers and short legs. */
export function nightstand(area: Box, color: Tone): string {
  const { x, y, width, height } = area;
  // The 44 is made up of 30 above the drawers, 4 between them and 10 below. A height of 150 gives
  // drawers of 53, and the lower one ends at `y` + 140.
  const high = (height - 44) / 2;
  // The legs reach about 20 below `area`, so the caller has to leave room for them under the box.
  return [
    contactShadow(x + width / 2, y + height + 14, width * 1.28, 34),
    ...[x + 20, x + width - 20].map((foot) =>
      softShape(`M${foot - 9} ${y + height - 6}h18l-4 24q-5 5-10 0Z`, tones.oak, { reach: 6 }),
    ),
    softBox(inset(area, 0, 10, 0, 0), 16, color, { reach: 11 }),
    ...[0, 1].map((row) =>
      door(box(x + 12, y + 30 + row * (high + 4), width - 24, high), color, (width - 24) / 2),
    ),
    blurred(3, 0.3, rounded(box(x, y + 18, width, 8), 4, '#4B2149')),
    softBox(box(x - 8, y, width + 16, 22), 10, tones.oak, { reach: 8, shine: 0.8 }),
  ].join('');
}

/** Draws a small, lit lamp in the shape of a mushroom. */
export function nightLight(x: number, foot: number, color: Tone): string {
  const cap = `M${x - 40} ${foot - 42}c0-54 80-54 80 0 0 10-80 10-80 0Z`;
  // The pale oval lies behind the cap but reaches a few units lower, so a rim of light shows under
  // it. The spots are clipped to the cap.
  return [
    contactShadow(x, foot, 56, 12),
    softShape(`M${x - 15} ${foot - 40}h30l4 34q0 7-19 7t-19-7Z`, tones.cream, { reach: 8 }),
    oval(x, foot - 37, 34, 6, '#FFF3BE'),
    softShape(cap, color, { reach: 12, shine: 0.9, shade: 0.3 }),
    clipped(
      cap,
      blurred(9, 0.7, oval(x, foot - 50, 24, 22, '#FFF6D0')),
      disc(x - 17, foot - 62, 6, colors.white, { opacity: 0.9 }),
      disc(x + 7, foot - 70, 5, colors.white, { opacity: 0.9 }),
      disc(x + 23, foot - 52, 6.5, colors.white, { opacity: 0.9 }),
      disc(x - 3, foot - 48, 4, colors.white, { opacity: 0.9 }),
    ),
  ].join('');
}

/**
 * Draws a dressing table with a round mirror. `areaBelowMirror` is the table without the mirror,
 * which reaches 190 above it.
 */
export function dressingTable(areaBelowMirror: Box, color: Tone): string {
  const { x, y, width, height } = areaBelowMirror;
  const middle = x + width / 2;
  // With the frame's radius of 88 this puts the top of the frame 190 above the table. The frame
  // ends 14 above the table top, and the brass post bridges that gap.
  const glassY = y - 102;
  const glass = ovalPath(middle, glassY, 66, 74);
  // The curved tip ends about 1 unit below the area, at the level of the floor shadow.
  const leg = (at: number) =>
    softShape(`M${at - 10} ${y + 60}h20l-4 ${height - 62}q-6 6-12 0Z`, color, { reach: 7 });
  // Leaves 12 at both outer sides and 8 in the middle. For a width of 188 the drawers run from `x`
  // + 12 to 90 and from `x` + 98 to 176.
  const drawer = (side: 0 | 1) => box(x + 12 + side * (width / 2 - 8), y + 28, width / 2 - 16, 44);
  return [
    contactShadow(middle, y + height + 2, width * 1.16, 34),
    softBox(box(middle - 11, y - 40, 22, 46), 6, tones.brass, { reach: 6 }),
    blurred(
      6,
      0.3,
      shape(ovalPath(middle, glassY, 78, 86), '#5B3A62', { transform: 'translate(0 9)' }),
    ),
    softShape(ovalPath(middle, glassY, 80, 88), color, { reach: 10, shine: 0.9 }),
    shape(glass, '#C7E4F6'),
    clipped(
      glass,
      blurred(14, 0.9, oval(middle - 20, glassY - 34, 58, 40, '#F3FBFF')),
      blurred(12, 0.5, oval(middle + 20, glassY + 54, 66, 30, '#B79BDA')),
      shape(
        `M${middle - 60} ${glassY + 70}L${middle + 10} ${glassY - 80}h24L${middle - 30} ${glassY + 80}Z`,
        colors.white,
        { opacity: 0.5 },
      ),
      blurred(3, 0.4, line(glass, '#5B5A96', 7, { transform: 'translate(2 3)' })),
    ),
    softStar(middle, glassY - 88, 17, '#FFC54D'),
    leg(x + 20),
    leg(x + width - 20),
    softBox(inset(areaBelowMirror, 4, 12, 4, height - 84), 14, color, { reach: 10 }),
    door(drawer(0), color, drawer(0).width / 2),
    door(drawer(1), color, drawer(1).width / 2),
    blurred(3, 0.3, rounded(box(x, y + 18, width, 8), 4, '#4B2149')),
    softBox(box(x - 8, y, width + 16, 22), 10, tones.white, { reach: 8, shade: 0.4 }),
  ].join('');
}

/** Draws a stool of thick cloth. `y` is the middle of its top. */
export function pouf(x: number, y: number, color: Tone): string {
  const body = `M${x - 50} ${y}v34q0 22 50 22t50-22v-34Z`;
  // The oval top comes after the body and covers its straight upper edge as well as the upper ends
  // of the creases.
  return [
    contactShadow(x, y + 54, 120, 24),
    softShape(body, color, { reach: 13, shade: 0.45 }),
    clipped(
      body,
      ...[-30, -10, 10, 30].map((dx) =>
        crease(`M${x + dx} ${y + 12}V${y + 56}`, 6, 0.4, color.deep),
      ),
    ),
    softShape(ovalPath(x, y, 51, 17), color, { reach: 10, shine: 0.9, shade: 0.25 }),
    disc(x, y - 1, 5, color.deep, { opacity: 0.5 }),
  ].join('');
}

/** Draws cloth stars on a cord between two nails. */
export function starGarland(x: number, y: number, width: number): string {
  // This is the same curve as the cord below: a control point 92 down gives a sag of 46 in the
  // middle. Change both together, or the stars leave the cord. The first star, at a share of 0.1,
  // finds the cord at about `y` + 16.6 and hangs 17 lower.
  const sag = (share: number) => y + 46 * 4 * share * (1 - share);
  const colorOf = ['#FF9DAE', '#FFC54D', '#8AD6FF', '#C6ABFF', '#6BE3BB'];
  const stars = colorOf.map((color, index) => {
    const share = (index + 0.5) / colorOf.length;
    const [at, height] = [x + width * share, sag(share) + 17];
    // Four stars make one: a blurred shadow, a darker and slightly larger one as a rim, the colour
    // itself and a small highlight.
    return [
      blurred(3, 0.3, softStar(at + 2, height + 7, 19, '#5B3A82')),
      softStar(at, height, 20, mixColors(color, '#5B2A66', 0.16)),
      softStar(at, height - 1.5, 18, color),
      softStar(at - 1, height - 4, 10, mixColors(color, '#FFFFFF', 0.4)),
    ].join('');
  });
  return [
    line(`M${x} ${y}Q${x + width / 2} ${y + 92} ${x + width} ${y}`, colors.white, 4),
    disc(x, y, 6, '#D99B68'),
    disc(x + width, y, 6, '#D99B68'),
    ...stars,
  ].join('');
}
