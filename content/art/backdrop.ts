import { branch, bunting, cloud, cobbles, type House, hills, house, sky, tree } from './lane';
import { roles } from './palette';
import type { Picture } from './picture';
import { at, box, rounded } from './svg';

/*
 * Large backgrounds, each in a file of its own instead of an atlas. They are larger than any phone
 * needs, so a screen shows their middle. They are paler and calmer than anything that can be
 * tapped.
 */
const width = 900;
const height = 1760;

const row: readonly House[] = [
  { x: 10, width: 230, height: 270, wall: '#FFE3C9', roof: '#E98A7A', windows: 2 },
  { x: 250, width: 180, height: 210, wall: '#E5F0D8', roof: '#7DB8A0', windows: 2 },
  { x: 444, width: 200, height: 286, wall: '#F5DDEB', roof: '#B58AC9', windows: 2 },
  { x: 660, width: 236, height: 234, wall: '#FFEFC7', roof: '#F0A868', windows: 2 },
];

const flags = [
  roles.rose.base,
  roles.honey.base,
  roles.jade.base,
  roles.sky.base,
  roles.grape.base,
];

function street(horizon: number, houses: readonly House[]): string {
  return [
    sky(width, height),
    cloud(width * 0.56, horizon * 0.3, 1.1, 0.85),
    cloud(width * 0.05, horizon * 0.52, 0.8, 0.7),
    cloud(width * 0.8, horizon * 0.46, 0.7, 0.6),
    hills(width, horizon),
    cobbles(width, horizon, height),
    ...houses.map((each) => house(horizon + 2, each)),
  ].join('');
}

/** Background of the main board: the lane under a cream veil. */
export function boardBackdrop(): Picture {
  const veil = rounded(box(0, 0, width, height), 0, '#FFF6E8', { opacity: 0.3 });
  return { width, height, svg: street(540, row) + veil };
}

/**
 * The lane as stories and shared pictures show it: without the pale veil of the board's background,
 * and with open shops in its houses.
 */
export function laneBackdrop(): Picture {
  const open = row.map(
    (each, index): House => ({
      ...each,
      shop: (['rose', 'jade', 'grape', 'honey'] as const)[index],
    }),
  );
  return {
    width,
    height,
    svg: street(760, open) + tree(246, 776, 150) + tree(652, 776, 170) + bunting(width, 300, flags),
  };
}

/**
 * A branch of osmanthus for the upper left corner of the screen. Mirrored, it fits the upper right
 * corner.
 */
export function osmanthusBranch(): Picture {
  return { width: 330, height: 250, svg: at(-6, 14, branch(), 0, 1.2) };
}

/** Background of the loading screen, with taller houses at both sides. */
export function loadingBackdrop(): Picture {
  const horizon = 1090;
  const sides: readonly House[] = [
    { x: -30, width: 270, height: 560, wall: '#FFE3C9', roof: '#E98A7A', windows: 2 },
    { x: 250, width: 170, height: 390, wall: '#F5DDEB', roof: '#B58AC9', windows: 2 },
    { x: 460, width: 170, height: 350, wall: '#FFEFC7', roof: '#F0A868', windows: 2 },
    { x: 664, width: 270, height: 530, wall: '#DDE9F8', roof: '#6C9FD8', windows: 2 },
  ];
  return {
    width,
    height,
    svg: [street(horizon, sides), tree(112, horizon + 14, 250), tree(792, horizon + 14, 250)].join(
      '',
    ),
  };
}
