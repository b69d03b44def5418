import { cloth } from './awning';
import { branch, bunting, cloud, cobbles, type House, hills, house, sky, tree } from './lane';
import { glaze, porcelain, shade, shadow } from './light';
import { neighbourSvg, neighbours } from './neighbour';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, icon, inset, oval, rounded } from './svg';

/*
 * Large pictures that stand alone. They are higher and wider than any phone needs: the screen shows
 * their middle. Paler and calmer than anything to tap.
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

/** Behind the board: the lane under a cream veil. */
export function boardBackdrop(): Picture {
  const veil = rounded(box(0, 0, width, height), 0, '#FFF6E8', { opacity: 0.3 });
  return { width, height, svg: street(540, row) + veil };
}

/** The lane as it is, for the map and for stories. */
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

/** Grows in from the screen's upper left corner; mirrored, from the right one. */
export function osmanthusBranch(): Picture {
  return { width: 330, height: 250, svg: at(-6, 14, branch(), 0, 1.2) };
}

/** Behind the first screen, with higher houses at both sides. */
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

/** The neighbours behind their stall, for the first screen. */
export function neighboursAtStall(): Picture {
  const area = box(0, 0, 690, 586);
  const counterTop = 404;
  const post = (x: number) =>
    rounded(box(x, 60, 20, 370), 6, '#C98B5E') +
    rounded(box(x + 4, 60, 5, 370), 2, colors.white, { opacity: 0.4 });
  const people = [
    ['npc8', 74, 146, 1.3],
    ['npc3', 476, 146, 1.3],
    ['npc4', 150, 144, 1.46],
    ['npc5', 370, 146, 1.44],
    ['npc1', 246, 122, 1.65],
  ] as const;
  const goods = [
    ['bouquet', 92, 104],
    ['strawberry', 178, 70],
    ['teapot', 258, 88],
    ['birthday-cake', 350, 96],
    ['cupcake', 440, 80],
    ['shortcake', 518, 74],
    ['basket', 596, 98],
  ] as const;
  const front = box(36, counterTop + 18, 618, 160);
  return {
    width: area.width + 20,
    height: area.height + 60,
    svg: at(
      10,
      10,
      [
        shadow(front, 24, 'window'),
        rounded(box(76, 60, 538, 370), 0, '#FFF0C9', { opacity: 0.5 }),
        post(56),
        post(614),
        ...people.map(([id, x, y, scale]) => at(x, y, neighbourSvg(neighbours[id]), 0, scale)),
        cloth(box(6, 8, 678, 132), { stripes: 11, role: 'jade', rail: true }),
        rounded(inset(front, 0, 10, 0, 0), 22, roles.jade.edge),
        rounded(inset(front, 0, 0, 0, 10), 22, glaze('jade')),
        ...Array.from({ length: 6 }, (_, index) => {
          const panel = box(front.x + 20 + index * 98, front.y + 40, 88, 92);
          return (
            rounded(panel, 16, roles.jade.edge, { opacity: 0.35 }) +
            rounded(inset(panel, 0, 4, 0, 0), 16, colors.white, { opacity: 0.16 })
          );
        }),
        rounded(box(20, counterTop, 650, 40), 18, colors.lip),
        rounded(box(20, counterTop, 650, 31), 15, porcelain),
        ...goods.map(
          ([name, x, size]) =>
            oval(x, counterTop + 8, size * 0.4, 8, shade) +
            icon(name, x, counterTop + 10 - size * 0.43, size),
        ),
      ].join(''),
    ),
  };
}
