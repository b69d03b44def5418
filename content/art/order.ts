/*
 * Builds the layers of an order card as SVG pictures once, when the module loads. The wall and the
 * counter are each drawn from two sets of colours, one for a waiting order and one for a complete
 * one, while the light has fixed colours. Parts of a picture are joined from back to front, so a
 * later part covers an earlier one.
 */
import { orderCardAwning } from './awning';
import { porcelain, shadow, shadowOverhang } from './light';
import { brightRoles, colors, roles } from './palette';
import type { Picture, Pictures } from './picture';
import { blurred, box, inset, polygon, radial, rounded, shape, vertical } from './svg';

/**
 * Size of an order card. From back to front, it consists of light, wall, NPC, counter and awning.
 * Wider cards stretch these pictures.
 */
const width = 196;
const height = 272;
const counterHeight = 112;

interface Look {
  readonly posts: string;
  readonly sky: string;
  readonly ground: string;
  readonly counterFoot: string;
  readonly counterFace: string;
}

const waiting: Look = {
  posts: '#B98BAF',
  sky: '#E9DCF7',
  ground: '#FBF3FF',
  counterFoot: '#C9A57C',
  counterFace: '#FBEBD3',
};

/** Look of a card when all items of its order are there. */
const ready: Look = {
  posts: roles.jade.edge,
  sky: '#FFE58F',
  ground: '#FFF8DC',
  counterFoot: roles.jade.edge,
  counterFace: '#D8F7E7',
};

/**
 * Needs only the three wall colours, so a caller can leave out those of the counter. The side
 * borders of 48 are wider than the corner radius of 26, which keeps corners and posts in shape
 * when the card is stretched.
 */
export function orderCardWall({
  posts,
  sky,
  ground,
}: Pick<Look, 'posts' | 'sky' | 'ground'>): Picture {
  const area = box(0, 0, width, height);
  // Starts at 14 while the posts start at 8, so a post 6 wide shows at each side. The pale strip
  // on the left post runs from 9.5 to 12, because its right inset is `width - 12`.
  const inside = inset(area, 14, 26, 14, 34);
  const air = vertical([
    [0, sky],
    [1, ground],
  ]);
  const underAwning = vertical([
    [0, colors.ink, 0.16],
    [1, colors.ink, 0],
  ]);
  return {
    width,
    height,
    overhang: shadowOverhang('button'),
    slice: [48, 0, 48, 0],
    svg: [
      shadow(inset(area, 4, 30, 4, 6), 26, 'button'),
      rounded(inset(area, 8, 20, 8, 0), 24, posts),
      rounded(inset(area, 9.5, 46, width - 12, 40), 1.5, colors.white, { opacity: 0.25 }),
      rounded(inside, 18, air),
      rounded({ ...inside, height: 48 }, 4, underAwning),
    ].join(''),
  };
}

function counter({ counterFoot, counterFace }: Look): Picture {
  const area = box(0, 0, width, counterHeight);
  // The porcelain ends 8 above the bottom and the board 14, so the rim is 6 wide there too, as at
  // the other sides.
  const board = inset(area, 6, 6, 6, 14);
  return {
    width,
    height: area.height,
    overhang: shadowOverhang('card'),
    slice: [48, 0, 48, 0],
    svg: [
      shadow(area, 24, 'card'),
      rounded(inset(area, 0, 10, 0, 0), 24, counterFoot),
      rounded(inset(area, 0, 0, 0, 8), 24, porcelain),
      rounded(board, 18, counterFace),
    ].join(''),
  };
}

/** Draws warm light and rays behind a card whose order can be delivered. */
function light(): Picture {
  const middle = { x: width / 2, y: height / 2 };
  // Must stay within the overhang: from the middle, there is room for 98 + 90 = 188 sideways and
  // 136 + 66 = 202 up and down.
  const reach = 186;
  const beams = Array.from({ length: 14 }, (_, index) => {
    // Beams are π/7, about 0.45, apart and 0.22 wide, so beams and gaps look equally wide.
    const turn = (index * Math.PI) / 7;
    const edge = (by: number): [number, number] => [
      middle.x + reach * Math.cos(turn + by),
      middle.y + reach * Math.sin(turn + by),
    ];
    return polygon([[middle.x, middle.y], edge(-0.11), edge(0.11)]);
  });
  const fading = radial([
    [0, '#FFF3A8', 0.95],
    [1, '#FFF3A8', 0],
  ]);
  return {
    width,
    height,
    overhang: [90, 66, 90, 66],
    svg:
      shape(beams.join(''), fading) +
      blurred(14, 0.85, rounded(inset(box(0, 0, width, height), -12, -8), 40, '#FFF2A0')),
  };
}

export const orderPictures: Pictures = {
  'order/wall': orderCardWall(waiting),
  'order/wall-ready': orderCardWall(ready),
  'order/counter': counter(waiting),
  'order/counter-ready': counter(ready),
  'order/light': light(),
  ...Object.fromEntries(brightRoles.map((role) => [`order/awning-${role}`, orderCardAwning(role)])),
};
