import { at, blurred, box, clipped, disc, icon, line, oval, shape } from '../svg';
import { block, ground, mixed, ovalPath, soft, type Tone } from './soft';

/** A plant that grows in a pot of its own, 44 across. */
export function potted(name: string, x: number, foot: number, color: Tone): string {
  const top = foot - 38;
  return [
    ground(x, foot, 62, 13),
    icon(name, x, top - 20, 62),
    soft(`M${x - 19} ${top + 8}h38l-5 26q-1 4-6 4h-16q-5 0-6-4Z`, color, { reach: 8, shine: 0.8 }),
    block(box(x - 23, top, 46, 13), 6, color, { reach: 5, shine: 0.9 }),
  ].join('');
}

/** Three cut flowers, the tallest in the middle. */
export function vase(x: number, foot: number, color: Tone, flowers: readonly string[]): string {
  const body = `M${x - 15} ${foot - 58}h30c2 16 16 22 16 38 0 14-10 20-18 20h-26c-8 0-18-6-18-20 0-16 14-22 16-38Z`;
  const places = [
    [-25, -80, 58, -14],
    [25, -78, 58, 14],
    [0, -94, 62, 0],
  ] as const;
  return [
    ground(x, foot, 84, 17),
    ...places.map(([dx, , , turn]) =>
      line(`M${x} ${foot - 50}L${x + dx * 0.7} ${foot - 74}`, turn ? '#4FA765' : '#3F9455', 6),
    ),
    ...places.map(([dx, dy, size, turn], index) =>
      icon(flowers[index % flowers.length]!, x + dx, foot + dy, size, { turn }),
    ),
    soft(body, color, { reach: 11, shine: 0.9, shade: 0.45 }),
    clipped(
      body,
      line(`M${x - 40} ${foot - 22}h80`, '#FFFFFF', 7, { opacity: 0.6 }),
      line(`M${x - 40} ${foot - 11}h80`, '#FFFFFF', 3.5, { opacity: 0.5 }),
    ),
    soft(ovalPath(x, foot - 58, 18, 5), color, { reach: 4 }),
    oval(x, foot - 58, 13, 3, mixed(color.base, color.deep, 0.6)),
  ].join('');
}

/** A palm leaf that hangs over its own weight; it grows from 0, 0 to the right. */
export function palmLeaf(length: number, color: Tone): string {
  const tip = `${length} ${length * 0.42}`;
  const blade = `M0 0C${length * 0.3} ${-length * 0.34} ${length * 0.8} ${-length * 0.22} ${tip}C${length * 0.72} ${length * 0.06} ${length * 0.4} ${length * 0.02} 0 12Z`;
  const cuts = [0.34, 0.5, 0.66, 0.8].map((share) =>
    line(
      `M${length * share} ${length * (share * share * 0.62 - 0.2 * share + 0.02)}l${-length * 0.06} ${length * 0.14}`,
      color.deep,
      4,
      { opacity: 0.45 },
    ),
  );
  return [
    soft(blade, color, { reach: length * 0.09, shine: 0.6 }),
    clipped(
      blade,
      line(
        `M0 4C${length * 0.34} ${-length * 0.18} ${length * 0.72} ${-length * 0.12} ${tip}`,
        color.light,
        5,
        { opacity: 0.8 },
      ),
      ...cuts,
    ),
  ].join('');
}

export const coconut = (x: number, y: number): string =>
  at(
    x,
    y,
    blurred(2, 0.4, disc(2, 4, 14, '#3B1F2B')) +
      soft(
        ovalPath(0, 0, 14, 14),
        { light: '#C98F68', base: '#8E5642', deep: '#4B2434' },
        { reach: 7 },
      ) +
      shape('M-5-3a2 2 0 1 0 .1 0M2-5a2 2 0 1 0 .1 0', '#4B2434'),
  );
