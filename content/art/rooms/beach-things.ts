import { cloud } from '../lane';
import { colors } from '../palette';
import {
  at,
  type Box,
  blurred,
  box,
  clipped,
  disc,
  line,
  oval,
  radial,
  rounded,
  shape,
  short,
  vertical,
} from '../svg';
import { coconut, palmLeaf } from './flowers';
import {
  block,
  crease,
  glow,
  ground,
  mixed,
  ovalPath,
  roundedPath,
  soft,
  type Tone,
  tones,
} from './soft';

export const sand: Tone = { light: '#FFF3D6', base: '#F9DFAE', deep: '#C98F5E' };
const leafy: Tone = { light: '#B8EB8E', base: '#5FC07B', deep: '#24785B' };

/** Where sea and sky meet, and where the sand begins. */
const horizon = 640;
const shore = 812;

const air = vertical([
  [0, '#7FCBEF'],
  [0.55, '#BDEBF4'],
  [1, '#FFF0D2'],
]);
const water = vertical([
  [0, '#8FE0E6'],
  [0.5, '#4FC3DA'],
  [1, '#8DE6DC'],
]);
const sunGlow = radial([
  [0, '#FFFBE3'],
  [0.2, '#FFF4C4', 0.9],
  [0.5, '#FFF0C0', 0.35],
  [1, '#FFF0C0', 0],
]);

/** Sky, sea and sand in place of wall and floor. */
export function beach({ x, y, width, height }: Box): string {
  const foot = y + height;
  const right = x + width;
  const wave = (base: number, high: number, long: number) => {
    const count = Math.ceil(width / long) + 1;
    return `M${x - long} ${base}${`q${long / 4} ${-high} ${long / 2} 0t${long / 2} 0`.repeat(count + 1)}`;
  };
  const glints = Array.from({ length: 26 }, (_, index) => {
    const share = (index * 0.618) % 1;
    const down = horizon + 16 + ((index * 37) % 130);
    const long = 16 + (down - horizon) * 0.3;
    const left = x + 20 + (width - 90) * share;
    return line(
      `M${short(left)} ${down}h${short(long)}`,
      colors.white,
      3 + (down - horizon) * 0.02,
      { opacity: 0.55 },
    );
  });
  const dunes = Array.from({ length: 40 }, (_, index) => {
    const down = shore + 70 + (((index * 83) % 100) / 100) * (foot - shore - 110);
    const left = x + 10 + (width - 60) * ((index * 0.618) % 1);
    return index % 3
      ? disc(left, down, 2.5 + (index % 4), sand.deep, { opacity: 0.22 })
      : line(`M${short(left)} ${short(down)}q14-7 30 0`, sand.deep, 3, { opacity: 0.2 });
  });
  const edge = `M${x} ${shore + 16}Q${x + width * 0.2} ${shore - 26} ${x + width * 0.42} ${shore + 14}T${x + width * 0.8} ${shore + 6}T${right} ${shore + 12}V${foot}H${x}Z`;
  const beachSand = vertical([
    [0, '#EBC892'],
    [0.1, sand.base],
    [1, '#FFEBC4'],
  ]);
  return [
    rounded(box(x, y, width, horizon - y), 0, air),
    disc(170, 330, 330, sunGlow),
    disc(170, 330, 44, '#FFFDF0'),
    ...[
      [430, 300, 1.3, 0.9],
      [-150, 470, 1, 0.8],
      [640, 470, 0.8, 0.75],
      [250, 120, 1.1, 0.7],
      [840, 250, 1.2, 0.8],
    ].flatMap(([left = 0, top = 0, scale = 1, opacity = 1]) =>
      left > x && left + 140 * scale < right && top - 60 > y
        ? [cloud(left, top, scale, opacity)]
        : [],
    ),
    // An island far off.
    shape(`M${450} ${horizon + 4}q50-62 104-40t80 10 90 30Z`, '#9FD8C4'),
    shape(`M${500} ${horizon + 4}q40-34 84-20t110 20Z`, '#7FC7AC'),
    rounded(box(x, horizon, width, shore - horizon + 40), 0, water),
    rounded(box(x, horizon, width, 5), 0, colors.white, { opacity: 0.55 }),
    ...glints,
    shape(edge, '#C9F3EC', { transform: 'translate(0 -26)', opacity: 0.6 }),
    shape(edge, colors.white, { transform: 'translate(0 -12)', opacity: 0.95 }),
    shape(edge, beachSand),
    clipped(edge, crease(wave(shore + 26, 10, 180), 16, 0.35, '#B98458'), ...dunes),
  ].join('');
}

/** Striped, on a pole that leans a little. `x`, `foot` is where it stands. */
export function parasol(x: number, foot: number, height: number, color: Tone): string {
  const top = foot - height;
  const half = 158;
  const dome = `M${x - half} ${top + 112}C${x - half + 10} ${top + 20} ${x - 60} ${top} ${x} ${top}S${x + half - 10} ${top + 20} ${x + half} ${top + 112}`;
  const wide = (half * 2) / 6;
  const hem = `q${short(-wide / 2)} 22 ${short(-wide)} 0`.repeat(6);
  const cloth = `${dome}${hem}Z`;
  const stripe = (from: number, to: number) =>
    `M${x} ${top - 4}Q${short(x + (from * half) / 1.5)} ${top + 30} ${short(x + from * half)} ${top + 140}H${short(x + to * half)}Q${short(x + (to * half) / 1.5)} ${top + 30} ${x} ${top - 4}Z`;
  return [
    ground(x + 10, foot, 300, 44),
    block(box(x - 7, top + 10, 14, height - 8), 6, tones.oak, { reach: 6 }),
    soft(`M${x - 34} ${foot + 6}q8-24 34-24t34 24Z`, sand, { reach: 7, shade: 0.3 }),
    blurred(8, 0.26, shape(cloth, '#4B2A66', { transform: 'translate(4 14)' })),
    soft(cloth, color),
    clipped(
      cloth,
      ...[-1, -1 / 3, 1 / 3].map((from) => shape(stripe(from, from + 1 / 3), '#FFFAF0')),
      ...[-2 / 3, -1 / 3, 0, 1 / 3, 2 / 3].map((share) =>
        line(
          `M${x} ${top}Q${short(x + (share * half) / 1.5)} ${top + 30} ${short(x + share * half)} ${top + 130}`,
          color.deep,
          3,
          { opacity: 0.25 },
        ),
      ),
      blurred(12, 0.42, line(cloth, color.deep, 26, { transform: 'translate(-12 -8)' })),
      blurred(6, 0.75, line(cloth, colors.white, 14, { transform: 'translate(5 6)' })),
    ),
    disc(x, top - 3, 10, color.deep),
    disc(x - 1, top - 5, 9, tones.honey.base),
    disc(x - 4, top - 8, 3, colors.white, { opacity: 0.9 }),
  ].join('');
}

/** Cloth on a wooden frame, seen from its side; the head at the left. */
export function deckChair(x: number, foot: number, color: Tone): string {
  const p = (dx: number, up: number) => `${x + dx} ${foot - up}`;
  const path =
    `M${p(-128, 146)}Q${p(-120, 162)} ${p(-104, 150)}C${p(-72, 88)} ${p(-40, 68)} ${p(10, 64)}` +
    `S${p(90, 74)} ${p(124, 88)}Q${p(142, 84)} ${p(134, 66)}C${p(96, 38)} ${p(50, 24)} ${p(4, 24)}` +
    `S${p(-104, 60)} ${p(-128, 146)}Z`;
  const bar = (fromX: number, fromY: number, toX: number, toY: number) =>
    line(`M${x + fromX} ${foot + fromY}L${x + toX} ${foot + toY}`, tones.oak.deep, 15) +
    line(`M${x + fromX} ${foot + fromY - 1}L${x + toX} ${foot + toY - 1}`, tones.oak.base, 11) +
    line(
      `M${x + fromX - 2} ${foot + fromY - 3}L${x + toX - 2} ${foot + toY - 3}`,
      tones.oak.light,
      3,
    );
  return [
    ground(x, foot + 2, 300, 40),
    bar(-120, -142, 66, 0),
    bar(128, -70, -70, 0),
    soft(path, color, { reach: 10, shine: 0.8 }),
    clipped(
      path,
      ...[-96, -58, -20, 18, 56, 94, 132].map((dx) =>
        line(`M${x + dx} ${foot - 170}l-22 150`, '#FFFAF0', 13, { opacity: 0.85 }),
      ),
    ),
    bar(-60, -62, 92, -62),
    soft(ovalPath(x - 104, foot - 134, 26, 17), tones.white, { reach: 7, shade: 0.4 }),
  ].join('');
}

/** Stuck in the sand. */
export function surfboard(x: number, foot: number, height: number, color: Tone): string {
  const top = foot - height;
  const board = `M${x} ${top}C${x + 44} ${top + 50} ${x + 50} ${top + height * 0.6} ${x + 32} ${foot}H${x - 32}C${x - 50} ${top + height * 0.6} ${x - 44} ${top + 50} ${x} ${top}Z`;
  return at(
    0,
    0,
    [
      ground(x + 8, foot + 2, 130, 26),
      soft(board, color, { reach: 13, shine: 0.9 }),
      clipped(
        board,
        rounded(box(x - 60, top + height * 0.56, 120, 30), 0, '#FFFAF0'),
        rounded(box(x - 60, top + height * 0.7, 120, 13), 0, tones.honey.base),
        line(`M${x} ${top}V${foot}`, '#FFFAF0', 5, { opacity: 0.7 }),
        ...[0, 72, 144, 216, 288].map((turn) =>
          at(x, top + height * 0.3, oval(0, -15, 9, 14, '#FFFAF0'), turn),
        ),
        disc(x, top + height * 0.3, 7, tones.honey.base),
      ),
      soft(`M${x - 48} ${foot + 8}q10-20 48-20t48 20Z`, sand, { reach: 7, shade: 0.3 }),
    ].join(''),
  );
}

/** Of planks, with a verandah and a roof of palm straw. */
export function hut(area: Box): string {
  const { x, y, width, height } = area;
  const foot = y + height;
  const middle = x + width / 2;
  const wall = box(x + 26, y + height * 0.34, width - 52, height * 0.54);
  const wallPath = roundedPath(wall, 8);
  const deck = box(x + 4, foot - 52, width - 8, 26);
  const roof = `M${middle - 34} ${y}h68q12 0 19 10L${x + width + 12} ${y + height * 0.38}q6 16-12 16H${x}q-18 0-12-16L${middle - 53} ${y + 10}q7-10 19-10Z`;
  const planks = Array.from({ length: 7 }, (_, index) =>
    line(
      `M${wall.x} ${short(wall.y + ((index + 1) * wall.height) / 8)}h${wall.width}`,
      tones.oak.deep,
      3,
      { opacity: 0.3 },
    ),
  );
  const straw = Array.from({ length: 34 }, (_, index) => {
    const share = (index + 0.5) / 34;
    const from = middle - 44 + 88 * share;
    const to = x - 6 + (width + 12) * share;
    return line(
      `M${short(from)} ${y + 4}L${short(to)} ${short(y + height * 0.4)}`,
      index % 2 ? '#B9783F' : '#FFE7A6',
      3.5,
      { opacity: 0.4 },
    );
  });
  const doorBox = box(middle - 78, wall.y + 44, 78, wall.height - 42);
  const shutter = box(middle + 26, wall.y + 58, 74, 68);
  const post = (left: number) =>
    block(box(left, y + height * 0.36, 16, height * 0.52), 6, tones.oak, { reach: 6 });
  return [
    ground(middle, foot, width * 1.1, 52),
    ...[0.1, 0.5, 0.9].map((share) =>
      block(box(x + width * share - 10, foot - 34, 20, 34), 5, tones.walnut, { reach: 6 }),
    ),
    soft(wallPath, { light: '#FFE9CF', base: '#F6CFA4', deep: '#A8674A' }, { reach: 10 }),
    clipped(
      wallPath,
      ...planks,
      blurred(10, 0.42, rounded(box(wall.x, wall.y, wall.width, 40), 0, '#5B2A40')),
    ),
    block(doorBox, [38, 38, 4, 4], tones.jade, { reach: 9 }),
    line(
      `M${doorBox.x + 26} ${doorBox.y + 22}V${doorBox.y + doorBox.height}M${doorBox.x + 52} ${doorBox.y + 22}V${doorBox.y + doorBox.height}`,
      tones.jade.deep,
      3,
      { opacity: 0.35 },
    ),
    disc(doorBox.x + 64, doorBox.y + doorBox.height * 0.56, 5.5, tones.honey.base),
    block(shutter, 10, tones.white, { reach: 6 }),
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
    block(box(shutter.x - 8, shutter.y + 66, 90, 17), 6, tones.oak, { reach: 5 }),
    ...[0, 1, 2, 3, 4].map((index) =>
      disc(shutter.x + 3 + index * 17, shutter.y + 63, 9, index % 2 ? '#FF9DAE' : '#7CCB8E'),
    ),
    post(x + 12),
    post(x + width - 28),
    block(deck, 9, tones.oak, { reach: 8, shine: 0.8 }),
    ...[0, 1].map((step) =>
      block(
        box(doorBox.x - 8 - step * 6, foot - 28 + step * 17, 94 + step * 12, 15),
        6,
        tones.oak,
        { reach: 5 },
      ),
    ),
    blurred(8, 0.34, shape(roof, '#4B2140', { transform: 'translate(0 14)' })),
    soft(roof, { light: '#FFE09A', base: '#EDB463', deep: '#A3613A' }, { reach: 15, shine: 0.8 }),
    clipped(roof, ...straw),
  ].join('');
}

/** Bulbs on a cord, all lit. */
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
      const share = (index + 0.5) / bulbs;
      const [left, top] = [x + width * share, y + sag * 4 * share * (1 - share)];
      const color = lit[index % lit.length]!;
      return [
        disc(left, top + 15, 25, radialOf(color.light), { opacity: 0.9 }),
        rounded(box(left - 5, top - 2, 10, 9), 3, '#7A4B5E'),
        soft(ovalPath(left, top + 15, 10, 12), color, { reach: 7, shine: 1, shade: 0.2 }),
      ].join('');
    }),
  ].join('');
}

const radialOf = (color: string) =>
  radial([
    [0, color, 0.8],
    [0.5, color, 0.3],
    [1, color, 0],
  ]);

/** A shell like a fan; `y` is its upper edge. */
export function scallop(x: number, y: number, color: Tone, turn = 0, scale = 1): string {
  const fan = [
    soft('M0-3C13-1 15 15 8 21H-8C-15 15-13-1 0-3Z', color, { reach: 6, shine: 0.9 }),
    line('M0 2V17M-3 4L-7 16M3 4L7 16', color.deep, 2, { opacity: 0.4 }),
  ];
  return at(x, y, fan.join(''), turn, scale);
}

/** Shells on threads below a ring; it hangs from `x`, `y`. */
export function windChime(x: number, y: number): string {
  const threads = [-24, -8, 8, 24];
  return [
    line(
      `M${x} ${y}v16M${x} ${y + 14}L${x - 26} ${y + 30}M${x} ${y + 14}L${x + 26} ${y + 30}`,
      '#FFF3D8',
      3,
    ),
    soft(ovalPath(x, y + 31, 31, 8), tones.oak, { reach: 5 }),
    ...threads.map((dx, index) => {
      const long = [34, 50, 44, 30][index]!;
      const color = [tones.rose, tones.cream, tones.sky, tones.grape][index]!;
      const top = y + 36 + long;
      return [
        line(`M${x + dx} ${y + 34}v${long + 4}`, '#FFF3D8', 2.5),
        scallop(x + dx, top, color),
      ].join('');
    }),
  ].join('');
}

/** Three towers with flags. */
export function sandcastle(x: number, foot: number): string {
  const tower = (dx: number, wide: number, high: number, color: string) => {
    const [left, top] = [x + dx - wide / 2, foot - high];
    const teeth = [0, 1, 2].map((index) =>
      block(
        box(left - 5 + (index * (wide + 10)) / 2.62, top - 13, (wide + 10) / 4.2, 20),
        4,
        sand,
        { reach: 5 },
      ),
    );
    return [
      line(`M${x + dx} ${top - 8}v-46`, tones.oak.deep, 5),
      shape(`M${x + dx + 2} ${top - 54}q18-6 38 8-20 4-38 16Z`, color),
      ...teeth,
      block(box(left - 5, top, wide + 10, 22), 6, sand, { reach: 7 }),
      block(box(left, top + 14, wide, high - 14), [6, 6, 12, 12], sand, { reach: 11, shade: 0.5 }),
      rounded(box(x + dx - 8, top + 36, 16, 26), 8, '#A8674A', { opacity: 0.8 }),
    ].join('');
  };
  return [
    ground(x, foot + 2, 290, 44),
    tower(0, 74, 148, tones.rose.base),
    tower(-78, 62, 102, tones.sky.base),
    tower(78, 62, 112, tones.honey.base),
    block(box(x - 62, foot - 56, 124, 58), 10, sand, { reach: 11, shade: 0.5 }),
    rounded(box(x - 17, foot - 42, 34, 44), 17, '#8E5642'),
    rounded(box(x - 13, foot - 38, 26, 40), 13, '#5F3040'),
    soft(`M${x - 128} ${foot + 8}q30-24 60-16t66-2 64 0 66 18Z`, sand, { reach: 8, shade: 0.3 }),
  ].join('');
}

/** Trunk and crown apart: the crown moves in the wind. */
export function palmTrunk(x: number, foot: number, height: number): string {
  const top = foot - height;
  const bend = 46;
  const trunk = `M${x - 24} ${foot}C${x - 16} ${foot - height * 0.4} ${x + bend - 34} ${top + height * 0.34} ${x + bend - 14} ${top}H${x + bend + 14}C${x + bend} ${top + height * 0.36} ${x + 18} ${foot - height * 0.4} ${x + 26} ${foot}Z`;
  const rings = Array.from({ length: 12 }, (_, index) => {
    const share = (index + 0.6) / 12;
    const middle = x + bend * share * share;
    return line(
      `M${short(middle - 26)} ${short(foot - height * share)}q26 13 54 0`,
      tones.walnut.deep,
      5,
      { opacity: 0.34 },
    );
  });
  return [
    ground(x + 10, foot + 2, 170, 34),
    soft(trunk, { light: '#F3C99A', base: '#CF9266', deep: '#7A4440' }, { reach: 11 }),
    clipped(trunk, ...rings),
    soft(`M${x - 52} ${foot + 10}q16-26 52-26t54 26Z`, sand, { reach: 8, shade: 0.3 }),
  ].join('');
}

/** Round 0, 0, where the leaves meet. */
export function palmCrown(x: number, y: number): string {
  const leaves = [
    [-168, 150, -1],
    [14, 170, 1],
    [-138, 168, -1],
    [-16, 176, 1],
    [-104, 150, -1],
    [-52, 158, 1],
  ] as const;
  const dark: Tone = { ...leafy, light: leafy.base, base: mixed(leafy.base, leafy.deep, 0.45) };
  return at(
    x,
    y,
    [
      ...leaves.map(([turn, length, side], index) =>
        at(
          0,
          0,
          palmLeaf(length, index < 2 ? dark : leafy),
          side === 1 ? turn : turn + 180,
          1,
          side,
        ),
      ),
      coconut(-13, 12),
      coconut(14, 14),
      coconut(1, 24),
    ].join(''),
  );
}

/** Flat stones that wind from the back to the front, with shells at their sides. */
export function shellPath(
  stones: readonly (readonly [x: number, y: number, size: number])[],
): string {
  const blush: Tone = { light: '#FFE3D8', base: '#F6C3B4', deep: '#B06A6A' };
  const shells = [tones.rose, tones.cream, tones.coral, tones.grape];
  return stones
    .map(([x, y, size], index) => {
      const color = [tones.white, tones.cream, blush][index % 3]!;
      const side = index % 2 ? -1 : 1;
      return [
        blurred(3, 0.3, oval(x + 2, y + size * 0.16, size, size * 0.4, '#8E5642')),
        soft(ovalPath(x, y, size, size * 0.38), color, { reach: size * 0.2, shade: 0.4 }),
        scallop(x + side * size * 1.3, y - 6, shells[index % 4]!, side * 40, size / 46),
      ].join('');
    })
    .join('');
}
