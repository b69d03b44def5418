import { shadow, warmGlow } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import {
  at,
  box,
  disc,
  group,
  icon,
  inset,
  line,
  oval,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

/** Size in which cells are drawn. Each board scales them to its own size. */
const size = 99;
const whole = box(0, 0, size, size);
const middle = size / 2;

const cell = (svg: string, reach = 0): Picture => ({
  width: size,
  height: size,
  ...(reach > 0 && { overhang: [reach, reach, reach, reach] as const }),
  svg,
});

/** Draws a free cell, slightly sunk into the board. Neighbouring cells have different tints. */
function freeCell(edge: string, face: string): Picture {
  return cell(rounded(inset(whole, 1), 16, edge) + rounded(inset(whole, 1, 4, 1, 1), 16, face));
}

/** Lies over the cell of a free item that an order needs. */
export function wantedCell(): Picture {
  const light = radial(
    [
      [0, '#F4FFF9'],
      [1, '#D9F9E8'],
    ],
    0.5,
    0.5,
    0.7,
  );
  return cell(rounded(inset(whole, 3), 15, '#A9EBC9') + rounded(inset(whole, 8), 12, light));
}

/**
 * Cover of an item that isn't found yet: a cushion of lilac cloth, whose cool colour contrasts with
 * the warm free cells.
 */
export function clothCover(): Picture {
  const petals = [0, 72, 144, 216, 288]
    .map((turn) => at(0, 0, oval(0, -10.5, 7.4, 9.6, colors.white), turn))
    .join('');
  const flower =
    group({ opacity: 0.62 }, at(middle, middle - 2.5, petals, 0, 1.06)) +
    disc(middle, middle - 2.5, 5.6, '#C7B1DF');
  return cushion(['#E3D6F3', '#D3C3E8', '#C4B0DD'], '#A48DC2', flower);
}

function cushion(
  [top, half, foot]: readonly [string, string, string],
  lip: string,
  motif: string,
): Picture {
  const fabric = vertical([
    [0, top],
    [0.5, half],
    [1, foot],
  ]);
  const glossy = vertical([
    [0, colors.white, 0.5],
    [1, colors.white, 0.12],
  ]);
  const face = inset(whole, 3, 3, 3, 9);
  return cell(
    rounded(inset(whole, 3, 10, 3, 3), 20, lip) +
      rounded(face, 20, fabric) +
      rounded({ ...inset(face, 6, 4), height: 18 }, 9, glossy) +
      motif,
  );
}

/**
 * Ivy over two opposite corners of a sealed item, so that the item between them stays visible.
 * `variant` turns the leaves, so that neighbours look different.
 */
export function ivyCover(variant: number): Picture {
  const leaves = [
    [6, 44, -168, 0.62],
    [5, 33, 128, 0.6],
    [6, 24, -52, 0.62],
    [24, 6, -28, 0.6],
    [30, 5, 138, 0.62],
    [42, 6, 84, 0.66],
  ] as const;
  const sprig = (sway: number, flower: string) =>
    line('M6 46C2 26 6 16 11 11S26 2 44 6', '#3F9455', 4.5) +
    leaves
      .map(([x, y, turn, scale], index) =>
        leaf(x, y, scale, turn + (index % 2 ? sway : -sway), (index + variant) % 3 === 0),
      )
      .join('') +
    flower;
  const sway = (variant - 1) * 12;
  const bud = leaf(12, 12, 0.7, -45, true) + leaf(11, 11, 0.56, 135, false);
  return cell(sprig(sway, daisy(12, 12, 0.95)) + at(size, size, sprig(-sway, bud), 180), 9);
}

/** Cover of an undiscovered item on the cup board: a mound of sand. */
export function sandCover(): Picture {
  const ripple = (y: number) => line(`M24 ${y}q8-7 17 0t17 0t17 0`, '#DDB475', 4);
  return cushion(['#FCE9BE', '#F5D9A0', '#EBC785'], '#CFA262', ripple(42) + ripple(60));
}

/**
 * Lies over a sealed item on the cup board. The item is dug out, but its lower end is still in the
 * sand.
 */
export function sandSealedCover(): Picture {
  const dune = 'M2 70Q16 68 28 80T60 84Q82 66 97 72V82Q97 98 81 98H18Q2 98 2 82Z';
  return cell(
    at(0, -3, shape(dune, '#FFF3D2')) +
      shape(dune, '#EBC785') +
      icon('spiral-shell', 82, 84, 26) +
      [14, 24, 40].map((x, index) => disc(x, 84 + index * 3.5, 2.2, '#CFA262')).join(''),
    2,
  );
}

/** Cover of an undiscovered item on the chef board: a block of ice. */
export function iceCover(): Picture {
  const arms = [0, 60, 120].map((turn) =>
    at(0, 0, line('M0-19V19M-5-15 0-10 5-15M-5 15 0 10 5 15', colors.white, 3.6), turn),
  );
  const flake = group({ opacity: 0.85 }, at(middle, middle - 2, arms.join('')));
  return cushion(['#E4F6FF', '#BFE5FA', '#A3D4F3'], '#74AEDB', flake);
}

/**
 * Lies over a sealed item on the chef board. Only its lower end and the icicles above are still
 * frozen.
 */
export function iceSealedCover(): Picture {
  const foot = 'M2 68L14 76 24 72 34 84 62 86 74 73 84 77 97 66V82Q97 98 81 98H18Q2 98 2 82Z';
  const icicles = 'M2 18Q2 2 18 2H44L38 13 32 8 25 22 18 11 9 32Z';
  const ice = (path: string) => shape(path, '#A3D4F3') + line(path, colors.white, 3);
  return cell(ice(foot) + ice(icicles), 2);
}

export function leaf(x: number, y: number, scale: number, turn: number, young: boolean): string {
  const [light, dark] = young ? ['#B5E98B', '#55AE5E'] : ['#93DB74', '#3F9E55'];
  const blade =
    shape('M0 0C-9-7-9-18 0-26 9-18 9-7 0 0Z', dark) +
    shape('M0-2C-7-8-7-17 0-24 3-17 3-8 0-2Z', light);
  return at(x, y, blade, turn, scale);
}

function daisy(x: number, y: number, scale: number): string {
  const petals = [0, 72, 144, 216, 288].map((turn) =>
    at(0, 0, oval(0, -6, 4.6, 6, colors.white), turn),
  );
  return at(x, y, petals.join('') + disc(0, 0, 3.6, '#FFC64A'), 0, scale);
}

/** Four corners that mark the selected cell. */
export function chosenCell(): Picture {
  const [low, high, long, radius] = [-3, size + 3, 26, 20];
  const corner = (x: number, y: number, alongX: number, alongY: number) => {
    const clockwise = alongX === alongY ? 1 : 0;
    return `M${x} ${y + alongY * long}V${y + alongY * radius}A${radius} ${radius} 0 0 ${clockwise} ${x + alongX * radius} ${y}H${x + alongX * long}`;
  };
  const corners = [
    corner(low, low, 1, 1),
    corner(high, low, -1, 1),
    corner(high, high, -1, -1),
    corner(low, high, 1, -1),
  ].join('');
  return cell(
    line(corners, roles.honey.edge, 13) +
      line(corners, colors.white, 8.5) +
      line(corners, roles.honey.base, 4),
    12,
  );
}

export function producerGlow(): Picture {
  return { width: 104, height: 104, svg: disc(52, 52, 52, warmGlow) };
}

export function boardFrame(): Picture {
  const area = box(0, 0, 160, 168);
  return {
    width: area.width,
    height: area.height,
    overhang: [30, 10, 30, 60],
    slice: [48, 48, 48, 56],
    svg: [
      shadow(area, 30, 'window'),
      rounded(inset(area, 0, 12, 0, 0), 30, colors.lip),
      rounded(inset(area, 0, 0, 0, 8), 30, colors.white),
      rounded(inset(area, 10, 10, 10, 18), 22, '#D9BA98'),
      rounded(inset(area, 10, 13, 10, 18), 22, '#E3C6A6'),
    ].join(''),
  };
}

export const cellTints = {
  light: freeCell('#F8E8D0', '#FFF5E4'),
  dark: freeCell('#F3DDC0', '#FBEBD3'),
} as const;
