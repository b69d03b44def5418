/*
 * Draws the store's pictures as SVG text and gathers them in one record, built once when the
 * module loads. Banners and the seal are composed here from shapes, while the other entries mostly
 * place an icon or an item's picture in a square of fixed size. Each helper returns a picture or
 * name-picture pairs, and a repeated name would replace the earlier entry.
 */
import { iconPicture } from './icon-picture';
import { itemPicture } from './items';
import { highlight, shadow, shadowOverhang } from './light';
import { brightRoles, colors, type RoleName, roles } from './palette';
import type { Picture, Pictures } from './picture';
import {
  box,
  clipped,
  disc,
  group,
  icon,
  inset,
  polygon,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

const WIDTH = 694;
const HEIGHT = 270;
const RADIUS = 32;
const LIP = 8;

/**
 * `turns` is a share of a full circle. 0 lies to the right and, as y points down, 0.25 lies below
 * the centre.
 */
const around = (x: number, y: number, radius: number, turns: number) =>
  [x + radius * Math.cos(2 * Math.PI * turns), y + radius * Math.sin(2 * Math.PI * turns)] as const;

/** Background of an offer. Its rays spread from the place of the NPC. */
function banner(role: RoleName): Picture {
  const { light, base, edge } = roles[role];
  const whole = box(0, 0, WIDTH, HEIGHT);
  const face = inset(whole, 0, 0, 0, LIP);
  const [r, w, h] = [RADIUS, WIDTH - 2 * RADIUS, face.height - 2 * RADIUS];
  const corner = (x: number, y: number) => `a${r} ${r} 0 0 1 ${x} ${y}`;
  // Runs clockwise round the face, starting after its top left corner. It assumes that the face
  // begins at 0, 0, and keeps the rays off the lip and the rounded corners.
  const outline = `M${r} 0h${w}${corner(r, r)}v${h}${corner(-r, r)}h${-w}${corner(-r, -r)}v${-h}${corner(r, -r)}Z`;
  // Each ray fills half of its sixteenth, so ray 0 spans 0 to 11.25 degrees and an equal gap
  // follows. The rays must be joined into one path: its bounds are then centred on 116, 140, and
  // the gradient fades out at the tips, 400 units away.
  const rays = Array.from({ length: 16 }, (_, ray) =>
    polygon([[116, 140], around(116, 140, 400, ray / 16), around(116, 140, 400, (ray + 0.5) / 16)]),
  );
  const fading = radial([
    [0, colors.white, 0.55],
    [1, colors.white, 0],
  ]);
  const ground = vertical(
    [
      [0, light],
      [0.75, base],
    ],
    0.5,
  );
  return {
    width: WIDTH,
    height: HEIGHT,
    overhang: shadowOverhang('card'),
    svg: [
      shadow(whole, RADIUS, 'card'),
      rounded(whole, RADIUS, edge),
      rounded(face, RADIUS, ground),
      clipped(outline, shape(rays.join(''), fading), disc(116, 140, 130, fading)),
      highlight(14, 12, 1.3),
    ].join(''),
  };
}

/** A red seal. Labels on it say how many times its price an offer is worth. */
function seal(): Picture {
  // The outer discs reach 35 + 13 = 48 units in white, exactly the picture's edge, and 45 in red,
  // which leaves a white rim of 3.
  const scallops = (radius: number, paint: string) =>
    Array.from({ length: 12 }, (_, index) =>
      disc(...around(48, 48, 35, index / 12), radius, paint),
    ).join('') + disc(48, 48, 36, paint);
  return { width: 96, height: 96, svg: scallops(13, colors.white) + scallops(10, colors.alert) };
}

function heap(name: string, level: number): Picture {
  // The scale comes from the width alone, so the item's picture has to be square to fill the
  // frame.
  const { svg, width } = itemPicture(`heap:${name}:${level}`);
  return { width: 128, height: 128, svg: group({ transform: `scale(${128 / width})` }, svg) };
}

const icons = (folder: string, size: number, names: Readonly<Record<string, string>>) =>
  Object.entries(names).map(([name, art]) => [`${folder}/${name}`, iconPicture(art, size)]);

/** The pictures that the code of the store's windows chooses by name. */
export const storePictures: Pictures = Object.fromEntries([
  ...brightRoles.map((role) => [`banner/${role}`, banner(role)]),
  ['seal', seal()],
  ...[1, 2, 3, 4, 5, 6].map((level) => [`diamonds/${level}`, heap('gem-stone', level)]),
  ['energy/heap', heap('high-voltage', 3)],
  ['energy/basket', heap('high-voltage', 5)],
  ['currency/diamond', iconPicture('gem-stone', 44)],
  // The white rim and the dark edge keep the coin visible on a honey-coloured button.
  [
    'currency/coin',
    {
      width: 44,
      height: 44,
      svg:
        disc(22, 22, 22, colors.white) +
        disc(22, 22, 20, roles.honey.edge) +
        icon('coin', 22, 22, 39),
    },
  ],
  // The keys are values of `ShopType`, by which the store finds the picture of a section.
  ...icons('section', 52, {
    1: 'basket',
    2: 'label',
    3: 'sparkles',
    4: 'magic-wand',
    6: 'gem-stone',
    7: 'coin',
    8: 'clapper-board',
    9: 'shopping-bags',
  }),
  ...icons('emblem', 104, {
    gift: 'wrapped-gift',
    trial: 'ribbon',
    vip: 'crown',
    ad: 'clapper-board',
    pass: 'battery',
  }),
  ...icons('perk', 64, {
    skip: 'clapper-board',
    slots: 'package',
    once: 'spiral-calendar',
    rewards: 'wrapped-gift',
    forever: 'sparkling-heart',
    speed: 'stopwatch',
    cap: 'battery',
    video: 'high-voltage',
  }),
]);
