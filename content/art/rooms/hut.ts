/*
 * Builds SVG strings for a beach hut, a cord of lit bulbs and a wind chime, whose shells can also
 * be drawn alone. Each function works out its geometry from the position it gets and joins the
 * pieces from back to front, since later ones cover earlier ones.
 */
import { colors } from '../palette';
import {
  at,
  type Box,
  blurred,
  box,
  clipped,
  disc,
  line,
  radial,
  rounded,
  shape,
  shortNumber,
} from '../svg';
import {
  contactShadow,
  glow,
  ovalPath,
  roundedPath,
  softBox,
  softShape,
  type Tone,
  tones,
} from './soft';

/** Draws a wooden hut with a verandah and a roof of palm straw. */
export function hut(area: Box): string {
  const { x, y, width, height } = area;
  const foot = y + height;
  const middle = x + width / 2;
  // Ends at 0.34 + 0.54 = 0.88 of the height, level with the posts, which start at 0.36 and run
  // for 0.52.
  const wall = box(x + 26, y + height * 0.34, width - 52, height * 0.54);
  const wallPath = roundedPath(wall, 8);
  const deck = box(x + 4, foot - 52, width - 8, 26);
  // The ridge is a fixed 68 wide, while the eaves follow the width and stick out 12 on both sides.
  const roof = `M${middle - 34} ${y}h68q12 0 19 10L${x + width + 12} ${y + height * 0.38}q6 16-12 16H${x}q-18 0-12-16L${middle - 53} ${y + 10}q7-10 19-10Z`;
  // Seven lines at eighths of the height divide the wall into eight planks, with no line on an
  // edge.
  const planks = Array.from({ length: 7 }, (_, index) =>
    line(
      `M${wall.x} ${shortNumber(wall.y + ((index + 1) * wall.height) / 8)}h${wall.width}`,
      tones.oak.deep,
      3,
      { opacity: 0.3 },
    ),
  );
  // Spreads the straws like a fan: the same share picks a point on the 88 wide ridge and one on
  // the much wider eaves. The half step keeps both ends symmetric.
  const straw = Array.from({ length: 34 }, (_, index) => {
    const share = (index + 0.5) / 34;
    const from = middle - 44 + 88 * share;
    const to = x - 6 + (width + 12) * share;
    return line(
      `M${shortNumber(from)} ${y + 4}L${shortNumber(to)} ${shortNumber(y + height * 0.4)}`,
      index % 2 ? '#B9783F' : '#FFE7A6',
      3.5,
      { opacity: 0.4 },
    );
  });
  const doorBox = box(middle - 78, wall.y + 44, 78, wall.height - 42);
  // Door and window keep their size whatever the area is. The sill ends at `middle` + 26 - 8 + 90
  // = 108 to the right, so the hut has to be at least 268 wide for it to stay on the wall.
  const shutter = box(middle + 26, wall.y + 58, 74, 68);
  const post = (left: number) =>
    softBox(box(left, y + height * 0.36, 16, height * 0.52), 6, tones.oak, { reach: 6 });
  // The roof and its shadow come near the end because they hide the tops of wall and posts. The
  // shadow is the roof's own shape, moved 14 down and blurred. Of the two steps, the lower is 12
  // wider and starts 6 further left, which keeps both centred on the door.
  return [
    contactShadow(middle, foot, width * 1.1, 52),
    ...[0.1, 0.5, 0.9].map((share) =>
      softBox(box(x + width * share - 10, foot - 34, 20, 34), 5, tones.walnut, { reach: 6 }),
    ),
    softShape(wallPath, { light: '#FFE9CF', base: '#F6CFA4', deep: '#A8674A' }, { reach: 10 }),
    clipped(
      wallPath,
      ...planks,
      blurred(10, 0.42, rounded(box(wall.x, wall.y, wall.width, 40), 0, '#5B2A40')),
    ),
    softBox(doorBox, [38, 38, 4, 4], tones.jade, { reach: 9 }),
    line(
      `M${doorBox.x + 26} ${doorBox.y + 22}V${doorBox.y + doorBox.height}M${doorBox.x + 52} ${doorBox.y + 22}V${doorBox.y + doorBox.height}`,
      tones.jade.deep,
      3,
      { opacity: 0.35 },
    ),
    disc(doorBox.x + 64, doorBox.y + doorBox.height * 0.56, 5.5, tones.honey.base),
    softBox(shutter, 10, tones.white, { reach: 6 }),
    rounded(box(shutter.x + 9, shutter.y + 9, 56, 50), 6, '#FFE59C'),
    clipped(
      roundedPath(box(shutter.x + 9, shutter.y + 9, 56, 50), 6),
      glow(shutter.x + 37, shutter.y + 38, 44),
    ),
    line(
      `M${shutter.x + 37} ${shutter.y + 8}v52M${shutter.x + 9} ${shutter.y + 34}h56`,
      colors.white,
      6,
    ),
    softBox(box(shutter.x - 8, shutter.y + 66, 90, 17), 6, tones.oak, { reach: 5 }),
    ...[0, 1, 2, 3, 4].map((index) =>
      disc(shutter.x + 3 + index * 17, shutter.y + 63, 9, index % 2 ? '#FF9DAE' : '#7CCB8E'),
    ),
    post(x + 12),
    post(x + width - 28),
    softBox(deck, 9, tones.oak, { reach: 8, shine: 0.8 }),
    ...[0, 1].map((step) =>
      softBox(
        box(doorBox.x - 8 - step * 6, foot - 28 + step * 17, 94 + step * 12, 15),
        6,
        tones.oak,
        { reach: 5 },
      ),
    ),
    blurred(8, 0.34, shape(roof, '#4B2140', { transform: 'translate(0 14)' })),
    softShape(
      roof,
      { light: '#FFE09A', base: '#EDB463', deep: '#A3613A' },
      { reach: 15, shine: 0.8 },
    ),
    clipped(roof, ...straw),
  ].join('');
}

/** Draws lit bulbs on a cord. */
export function lightString(
  x: number,
  y: number,
  width: number,
  sag: number,
  bulbs: number,
): string {
  const lit = [tones.honey, tones.rose, tones.sky, tones.jade, tones.grape];
  return [
    line(`M${x} ${y}Q${x + width / 2} ${y + sag * 2} ${x + width} ${y}`, '#7A4B5E', 4),
    ...Array.from({ length: bulbs }, (_, index) => {
      // Half steps keep bulbs away from the ends: five bulbs sit at 0.1, 0.3, 0.5, 0.7 and 0.9.
      const share = (index + 0.5) / bulbs;
      // Follows the cord's curve exactly. Its control point lies `sag` * 2 down, so the depth at a
      // share is 4 * `sag` * share * (1 - share): with a sag of 20 that is 15 at a quarter and 20
      // in the middle.
      const [left, top] = [x + width * share, y + sag * 4 * share * (1 - share)];
      const color = lit[index % lit.length]!;
      // The halo lies behind the bulb, and the bulb covers the lower part of its socket.
      return [
        disc(left, top + 15, 25, radialOf(color.light), { opacity: 0.9 }),
        rounded(box(left - 5, top - 2, 10, 9), 3, '#7A4B5E'),
        softShape(ovalPath(left, top + 15, 10, 12), color, { reach: 7, shine: 1, shade: 0.2 }),
      ].join('');
    }),
  ].join('');
}

/**
 * Only the opacity changes between the stops, so the halo fades out without shifting to another
 * colour.
 */
const radialOf = (color: string) =>
  radial([
    [0, color, 0.8],
    [0.5, color, 0.3],
    [1, color, 0],
  ]);

/** Draws a fan-shaped shell. `y` is its upper edge. */
export function scallopShell(x: number, y: number, color: Tone, turn = 0, scale = 1): string {
  // Drawn around the point where the ribs meet, so turn and scale leave that point at `x`, `y`.
  const fan = [
    softShape('M0-3C13-1 15 15 8 21H-8C-15 15-13-1 0-3Z', color, { reach: 6, shine: 0.9 }),
    line('M0 2V17M-3 4L-7 16M3 4L7 16', color.deep, 2, { opacity: 0.4 }),
  ];
  return at(x, y, fan.join(''), turn, scale);
}

/** Draws shells on threads below a ring, which hangs from `x`, `y`. */
export function windChime(x: number, y: number): string {
  // The lengths and colours below are matched to these by index, so another thread needs an entry
  // in both lists.
  const threads = [-24, -8, 8, 24];
  return [
    line(
      `M${x} ${y}v16M${x} ${y + 14}L${x - 26} ${y + 30}M${x} ${y + 14}L${x + 26} ${y + 30}`,
      '#FFF3D8',
      3,
    ),
    softShape(ovalPath(x, y + 31, 31, 8), tones.oak, { reach: 5 }),
    ...threads.map((dx, index) => {
      const long = [34, 50, 44, 30][index]!;
      const color = [tones.rose, tones.cream, tones.sky, tones.grape][index]!;
      // The thread ends at `y` + 34 + `long` + 4, which is 2 below this point, so the shell drawn
      // over it hides the join.
      const top = y + 36 + long;
      return [
        line(`M${x + dx} ${y + 34}v${long + 4}`, '#FFF3D8', 2.5),
        scallopShell(x + dx, top, color),
      ].join('');
    }),
  ].join('');
}
