import type { Key } from '../../../src/engine/assets/format';
import { box } from '../svg';
import type { Part } from './room-art';
import { standingIcon, type Tone } from './soft';
import { curtain, curtainRod } from './window';

export type Area = readonly [x: number, y: number, width: number, height: number];

export const part = (name: string, area: Area, svg: string, more: Partial<Part> = {}): Part => ({
  name,
  area: box(...area),
  svg,
  ...more,
});

/**
 * Makes a part from an icon of the package. `foot` is the y coordinate of the icon's lower edge.
 */
export function iconPart(
  name: string,
  x: number,
  foot: number,
  size: number,
  more: Partial<Part> & { readonly shadow?: number } = {},
): Part {
  const { shadow = 0.8, ...rest } = more;
  const high = Math.round(size * 0.95);
  const area = [Math.round(x - size / 2), Math.round(foot - high), size, high] as const;
  return part(name, area, standingIcon(name, x, foot, size, { shadow }), {
    comes: 'falling',
    ...rest,
  });
}

/** Two curtains that sway a little, and their rod, which is at `y`. */
export function curtains(x: number, y: number, width: number, height: number, color: Tone): Part[] {
  const side = (name: string, left: number, svg: string, life: readonly Key[]): Part =>
    part(name, [left, y + 2, 106, height + 4], svg, { comes: 'down', life: { scaleX: life } });
  const right = x + width;
  return [
    part('rod', [x - 44, y - 16, width + 88, 32], curtainRod(x - 24, y, width + 48), {
      comes: 'falling',
    }),
    side('left', x - 10, curtain(x, y + 6, height, color, 1), smoothKeys(4, 1, 1.045, 1)),
    {
      ...side(
        'right',
        right - 96,
        curtain(right, y + 6, height, color, -1),
        smoothKeys(4, 1, 1.01, 1.045, 1),
      ),
      together: true,
    },
  ];
}

/**
 * Returns keys that lead softly through these values at equal steps. The whole motion lasts
 * `seconds`.
 */
export const smoothKeys = (seconds: number, ...values: readonly number[]): Key[] =>
  values.map((value, index) => [(seconds * index) / (values.length - 1), value, 'sineInOut']);
