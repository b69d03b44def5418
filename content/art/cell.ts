import { shadow, warmth } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import {
  at,
  box,
  disc,
  group,
  inset,
  line,
  oval,
  polygon,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

/** A cell of the board; the board sets its true size. */
const size = 99;
const whole = box(0, 0, size, size);
const middle = size / 2;

const cell = (svg: string, reach = 0): Picture => ({
  width: size,
  height: size,
  ...(reach > 0 && { overhang: [reach, reach, reach, reach] as const }),
  svg,
});

/** Sunk a little into the board. The two tints take turns. */
function freeCell(edge: string, face: string): Picture {
  return cell(rounded(inset(whole, 1), 16, edge) + rounded(inset(whole, 1, 4, 1, 1), 16, face));
}

/** Lies over the cell of a thing that an order wants. */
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

/** Not found yet: a cool cushion of lilac cloth beside the warm free cells. */
export function coveredCell(): Picture {
  const fabric = vertical([
    [0, '#E3D6F3'],
    [0.5, '#D3C3E8'],
    [1, '#C4B0DD'],
  ]);
  const glossy = vertical([
    [0, colors.white, 0.5],
    [1, colors.white, 0.12],
  ]);
  const face = inset(whole, 3, 3, 3, 9);
  const petals = [0, 72, 144, 216, 288]
    .map((turn) => at(0, 0, oval(0, -10.5, 7.4, 9.6, colors.white), turn))
    .join('');
  return cell(
    [
      rounded(inset(whole, 3, 10, 3, 3), 20, '#A48DC2'),
      rounded(face, 20, fabric),
      rounded({ ...inset(face, 6, 4), height: 18 }, 9, glossy),
      group({ opacity: 0.62 }, at(middle, middle - 2.5, petals, 0, 1.06)),
      disc(middle, middle - 2.5, 5.6, '#C7B1DF'),
    ].join(''),
  );
}

/** A thing behind frosted glass in a wreath of ivy. `kind` turns the leaves, so that no two neighbours are alike. */
export function sealedCell(kind: number): Picture {
  const around = (part: number) => {
    // Between a circle and a square, so that the wreath follows the cell's border.
    const bend = (value: number) => Math.sign(value) * Math.abs(value) ** 0.62;
    const turn = part * 2 * Math.PI;
    const reach = size * 0.405;
    return [middle + reach * bend(Math.cos(turn)), middle + reach * bend(Math.sin(turn))] as const;
  };
  const stem = polygon(Array.from({ length: 48 }, (_, index) => around(index / 48)));
  const leaves = Array.from({ length: 18 }, (_, index) => {
    const part = (index + 0.5 + kind * 0.2) / 18;
    const [x, y] = around(part);
    const [nextX, nextY] = around(part + 0.008);
    const along = (Math.atan2(nextY - y, nextX - x) * 180) / Math.PI;
    const outwards = index % 2 ? 38 : -38;
    return leaf(x, y, [0.62, 0.76, 0.68][index % 3]!, along + 90 + outwards, index % 3 === 0);
  });
  return cell(
    [
      rounded(inset(whole, 1), 16, '#DDF0DC', { opacity: 0.46 }),
      line(stem, '#3F9455', 4),
      ...leaves,
      daisy(17, 18, 1),
      daisy(size - 17, size - 18, 0.85),
    ].join(''),
    7,
  );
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

/** Four corners round the chosen cell. */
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

/** Warm light below a producer. */
export function producerGlow(): Picture {
  return { width: 104, height: 104, svg: disc(52, 52, 52, warmth) };
}

/** The white frame round all cells. */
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
