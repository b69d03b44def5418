import { shine } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, inset, rounded } from './svg';

/** Background of an amount that the player owns: dark glass with a white lower edge. */
export function countPill(): Picture {
  const area = box(0, 0, 80, 52);
  return {
    width: area.width,
    height: area.height,
    overhang: [0, 0, 0, 4],
    slice: [34, 0, 34, 0],
    svg: [
      rounded(inset(area, 0, 0, 0, -4), 26, colors.white, { opacity: 0.55 }),
      rounded(area, 26, colors.ink, { opacity: 0.78 }),
      rounded({ ...inset(area, 8, 4), height: 18 }, 9, colors.white, { opacity: 0.13 }),
    ].join(''),
  };
}

export function smallPill(): Picture {
  return flat(48, 26, colors.ink, 0.8);
}

/** White pill behind an amount on a cream background. */
export function whitePill(): Picture {
  const area = box(0, 0, 48, 36);
  return {
    width: area.width,
    height: area.height,
    slice: [22, 0, 22, 0],
    svg:
      rounded(area, 18, colors.crust) +
      rounded(inset(area, 0, 0, 0, 3), 17, colors.white) +
      rounded(inset(area, 2, 2, 2, 5), 15, '#FFF6DF'),
  };
}

/**
 * A pill for a short word or number, such as a state or a level. It is darker than its role's
 * colour, so that small white text can be read in the sun.
 */
export function coloredPill(role: RoleName): Picture {
  const area = box(0, 0, 48, 30);
  const { base, edge } = roles[role];
  return {
    width: area.width,
    height: area.height,
    slice: [20, 0, 20, 0],
    svg:
      rounded(area, 15, base) +
      rounded(area, 15, edge, { opacity: 0.6 }) +
      rounded({ ...inset(area, 5, 3), height: 11 }, 5.5, shine, { opacity: 0.4 }),
  };
}

/** A tag that sticks out at a card's left edge. */
export function cardTag(role: RoleName): Picture {
  const area = box(0, 0, 48, 36);
  return {
    width: area.width,
    height: area.height,
    slice: [20, 0, 20, 0],
    svg:
      rounded(inset(area, 0, 4, 0, 0), 12, roles[role].edge) +
      rounded(inset(area, 0, 0, 0, 4), 12, roles[role].base) +
      rounded({ ...inset(area, 4, 3), height: 13 }, 7, shine, { opacity: 0.8 }),
  };
}

/** Background of the short messages that rise and disappear. */
export function messagePlate(): Picture {
  const area = box(0, 0, 96, 72);
  return {
    width: area.width,
    height: area.height,
    overhang: [0, 0, 0, 4],
    slice: [40, 34, 40, 34],
    svg: [
      rounded(inset(area, 0, 0, 0, -4), 32, colors.white, { opacity: 0.45 }),
      rounded(area, 32, colors.ink, { opacity: 0.88 }),
      rounded({ ...inset(area, 12, 5), height: 14 }, 7, colors.white, { opacity: 0.1 }),
    ].join(''),
  };
}

function flat(width: number, height: number, color: string, opacity: number): Picture {
  const end = height / 2 + 4;
  return {
    width,
    height,
    slice: [end, 0, end, 0],
    svg: rounded(box(0, 0, width, height), height / 2, color, { opacity }),
  };
}
