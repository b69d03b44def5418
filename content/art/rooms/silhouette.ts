import { colors } from '../palette';
import { at, type Box, blurred, disc, group, inset, line, oval, shortNumber } from '../svg';
import { floorLine } from './shell';
import { contactShadow } from './soft';

/** How far the rim, the dust and the shadow of a silhouette reach beyond the object. */
export const silhouetteReach = 44;

const dust = { dark: '#A892B0', base: '#CDBDD0', light: '#E9E0EA' } as const;

/**
 * Draws the silhouette that takes an object's place until it is built. It is the object's own
 * drawing in lilac, the colour of everything undiscovered, with a white rim and dust. Tall objects
 * also have a cobweb.
 */
export function silhouette(svg: string, area: Box): string {
  const { x, y, width, height } = area;
  const id = `ghost${[x, y, width, height].map(Math.round).join('_')}`;
  const region = inset(area, -12);
  const bounds = `x="${shortNumber(region.x)}" y="${shortNumber(region.y)}" width="${shortNumber(region.width)}" height="${shortNumber(region.height)}"`;
  const channel = (name: string, values: string) =>
    `<feFunc${name} type="table" tableValues="${values}"/>`;
  const filter = [
    `<filter id="${id}" filterUnits="userSpaceOnUse" ${bounds} color-interpolation-filters="sRGB">`,
    '<feColorMatrix type="saturate" values="0"/>',
    // Light and shade become tints of lilac. Half-transparent areas, such as shadows, are dropped.
    '<feComponentTransfer result="body">',
    channel('R', '.56 .6 .68 .82 .95'),
    channel('G', '.47 .51 .6 .76 .92'),
    channel('B', '.64 .68 .75 .86 .97'),
    channel('A', '0 0 0 0 1 1'),
    '</feComponentTransfer>',
    '<feGaussianBlur stdDeviation="3"/>',
    '<feColorMatrix values="0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 0 0 0 14 -.7"/>',
    '<feComposite in="body" operator="over"/>',
    '</filter>',
  ].join('');
  const body = group({ filter: `url(#${id})` }, svg);
  return [
    filter,
    `<mask id="${id}m" maskUnits="userSpaceOnUse" ${bounds} style="mask-type:alpha">${body}</mask>`,
    body,
    group({ mask: `url(#${id}m)` }, height > 280 ? cobweb(area) : '', specks(area)),
  ].join('');
}

/**
 * Draws balls of dust in front of an object that stands on the floor. Their place depends on the
 * object, so that silhouettes look less alike.
 */
export function dustBalls({ x, y, width, height }: Box): string {
  const foot = y + height;
  if (foot <= floorLine) return '';
  const heap = x + width * (0.15 + ((x + width) % 5) * 0.12);
  return dustBall(heap, foot + 10, 1) + dustBall(heap + 40, foot + 18, 0.6);
}

/** Draws a cobweb in the upper corner that is nearer to the side of the room. */
function cobweb({ x, y, width, height }: Box): string {
  const size = Math.min(150, width * 0.7, height * 0.4);
  const spokes = [92, 113, 135, 157, 178].map((degrees) => (degrees * Math.PI) / 180);
  const point = (angle: number, share: number) =>
    `${shortNumber(Math.cos(angle) * size * share)} ${shortNumber(Math.sin(angle) * size * share)}`;
  const threads = [0.3, 0.5, 0.7, 0.9].flatMap((share) =>
    spokes.slice(1).map((angle, index) => {
      const before = spokes[index]!;
      return `M${point(before, share)}Q${point((before + angle) / 2, share * 0.82)} ${point(angle, share)}`;
    }),
  );
  const web = [...spokes.map((angle) => `M0 0L${point(angle, 1)}`), ...threads].join('');
  const drawn = at(1, 2, line(web, dust.dark, 3.5, { opacity: 0.7 })) + line(web, colors.white, 3);
  const isLeft = x + width / 2 < 375;
  return at(isLeft ? x + 4 : x + width - 4, y + 4, drawn, 0, 1, isLeft ? -1 : 1);
}

function specks({ x, y, width, height }: Box): string {
  return Array.from({ length: 16 }, (_, index) => {
    const left = x + width * ((0.13 + index * 0.618) % 1);
    const top = y + height * ((0.31 + index * index * 0.137) % 1);
    return index % 4 === 0
      ? blurred(6, 0.3, oval(left, top, 30, 16, dust.dark))
      : disc(left, top, 2 + (index % 3), dust.dark, { opacity: 0.45 });
  }).join('');
}

function dustBall(x: number, foot: number, scale: number): string {
  const tufts = [
    [-16, -9, 10],
    [16, -8, 9],
    [-5, -17, 13],
    [8, -14, 11],
    [0, -8, 9],
  ] as const;
  const ball = [
    contactShadow(0, 0, 72, 14),
    ...tufts.map(([left, top, radius]) => disc(left, top, radius + 1.5, dust.dark)),
    ...tufts.map(([left, top, radius]) => disc(left - 0.5, top - 1.5, radius, dust.base)),
    oval(-8, -22, 7, 4.5, dust.light),
    disc(34, -12, 3, dust.base),
    disc(-33, -18, 2.5, dust.base),
  ];
  return at(x, foot, ball.join(''), 0, scale);
}
