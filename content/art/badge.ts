import { shine } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { disc, icon, line, oval, rounded, shape } from './svg';

/** The red alert badge. Use it only for something that can be collected or is new. */
export function alertBadge(size: number): Picture {
  const middle = size / 2;
  return {
    width: size,
    height: size,
    overhang: [3, 3, 3, 5],
    svg: [
      disc(middle, middle + 2, middle + 3, colors.ink, { opacity: 0.2 }),
      disc(middle, middle, middle + 3, colors.white),
      disc(middle, middle, middle, '#C91F45'),
      disc(middle, middle - size * 0.04, middle - size * 0.04, colors.alert),
      oval(middle - size * 0.1, size * 0.26, size * 0.24, size * 0.13, colors.white, {
        opacity: 0.55,
      }),
    ].join(''),
  };
}

/**
 * Small round marks for the corners of cells, slots and price markers. Each sign is drawn over a
 * disc with its middle at 18, 18 and a diameter of 30.
 */
const marks = {
  tick: {
    role: 'jade',
    sign: line('M11.5 18.5l4.6 5 9-10', colors.white, 4.6),
  },
  lock: {
    role: 'mute',
    sign:
      line('M13.5 17v-3a4.5 4.5 0 0 1 9 0v3', colors.white, 3) +
      rounded({ x: 11, y: 16.5, width: 14, height: 10.5 }, 3, colors.white),
  },
  up: {
    role: 'honey',
    sign: line('M18 25.5V12M12 17.5L18 11l6 6.5', colors.white, 4.2),
  },
  news: {
    role: 'sky',
    sign: shape(
      'M18 8.5q1.9 7.6 9.5 9.5-7.6 1.9-9.5 9.5-1.9-7.6-9.5-9.5 7.6-1.9 9.5-9.5z',
      colors.white,
    ),
  },
  energy: { role: 'grape', sign: icon('high-voltage', 18, 18, 26) },
  video: {
    role: 'jade',
    sign:
      rounded({ x: 9.5, y: 11, width: 17, height: 14 }, 4, colors.white) +
      shape('M16 14.6l5.6 3.4-5.6 3.4z', roles.jade.base),
  },
  bin: {
    role: 'rose',
    sign:
      line('M11.5 13h13M16.5 10.5h3', colors.white, 2.6) +
      shape('M12.5 15.6h11l-.9 9a2 2 0 0 1-2 1.8h-5.2a2 2 0 0 1-2-1.8z', colors.white) +
      line('M16.2 18.4v5M19.8 18.4v5', roles.rose.base, 1.4),
  },
} as const satisfies Record<string, { role: RoleName; sign: string }>;

export type Mark = keyof typeof marks;
export const markNames = Object.keys(marks) as Mark[];

export function badge(name: Mark): Picture {
  const { role, sign } = marks[name];
  return { width: 36, height: 36, overhang: [0, 0, 0, 2], svg: coin(role) + sign };
}

/**
 * A clock, for something that takes time. The large filled part of its face means the time that is
 * left.
 */
export function clockBadge(): Picture {
  return {
    width: 36,
    height: 36,
    overhang: [0, 0, 0, 2],
    svg: [
      disc(18, 19.5, 18, colors.white),
      disc(18, 18, 15.5, roles.sky.edge),
      disc(18, 18, 12, colors.white),
      shape('M18 18V6a12 12 0 1 1-11.3 8z', roles.sky.base),
    ].join(''),
  };
}

/** A camera with a play mark: the sign that ByteDance requires on buttons that start a video. */
export function videoCamera(): Picture {
  const lens = 'M43 27l15-9v28l-15-9z';
  return {
    width: 64,
    height: 64,
    svg: [
      line(lens, colors.white, 9),
      rounded({ x: 1, y: 10, width: 48, height: 44 }, 14, colors.white),
      line(lens, roles.rose.edge, 3) + shape(lens, roles.rose.edge),
      rounded({ x: 4, y: 13, width: 42, height: 38 }, 11, roles.rose.base),
      line('M20 24l13 8-13 8z', colors.white, 4) + shape('M20 24l13 8-13 8z', colors.white),
    ].join(''),
  };
}

function coin(role: RoleName): string {
  return [
    disc(18, 20, 18, colors.ink, { opacity: 0.16 }),
    disc(18, 18, 18, colors.white),
    disc(18, 18, 15, roles[role].edge),
    disc(18, 17.3, 14.3, roles[role].base),
    oval(18, 11, 10, 5.4, shine, { opacity: 0.75 }),
  ].join('');
}
