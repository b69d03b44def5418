import { awningCloth } from './awning';
import { glaze, porcelain, shade, shadow } from './light';
import { type NpcId, npcBody, npcs } from './npc';
import { colors, roles } from './palette';
import type { Picture, Pictures } from './picture';
import { at, box, icon, inset, oval, rounded } from './svg';

/*
 * The NPCs' stall on the loading screen. From back to front, its layers are posts, NPCs, counter
 * and awning. All layers but the NPCs have the same size and are placed on the same point.
 */
const width = 710;
const height = 690;
const counterTop = 458;
const front = box(46, counterTop + 18, 618, 160);

export const stallSize = { width, height } as const;

/**
 * The y coordinates of the stall's middle and of the logo on the loading screen, from the middle of
 * the screen, with y up.
 */
export const stallY = -86;
export const logoY = 478;

const whole = (svg: string): Picture => ({ width, height, svg });

function posts(): Picture {
  const post = (x: number) =>
    rounded(box(x, 70, 20, 414), 6, '#C98B5E') +
    rounded(box(x + 4, 70, 5, 414), 2, colors.white, { opacity: 0.4 });
  return whole(
    shadow(front, 24, 'window') +
      rounded(box(86, 70, 538, 414), 0, '#FFF0C9', { opacity: 0.5 }) +
      post(66) +
      post(624),
  );
}

const goods = [
  ['bouquet', 102, 104],
  ['strawberry', 188, 70],
  ['teapot', 268, 88],
  ['birthday-cake', 360, 96],
  ['cupcake', 450, 80],
  ['shortcake', 528, 74],
  ['basket', 606, 98],
] as const;

function counter(): Picture {
  const panels = Array.from({ length: 6 }, (_, index) => {
    const panel = box(front.x + 20 + index * 98, front.y + 40, 88, 92);
    return (
      rounded(panel, 16, roles.jade.edge, { opacity: 0.35 }) +
      rounded(inset(panel, 0, 4, 0, 0), 16, colors.white, { opacity: 0.16 })
    );
  });
  return whole(
    [
      rounded(inset(front, 0, 10, 0, 0), 22, roles.jade.edge),
      rounded(inset(front, 0, 0, 0, 10), 22, glaze('jade')),
      ...panels,
      rounded(box(30, counterTop, 650, 40), 18, colors.lip),
      rounded(box(30, counterTop, 650, 31), 15, porcelain),
      ...goods.map(
        ([name, x, size]) =>
          oval(x, counterTop + 8, size * 0.4, 8, shade) +
          icon(name, x, counterTop + 10 - size * 0.43, size),
      ),
    ].join(''),
  );
}

function awning(): Picture {
  return whole(awningCloth(box(16, 18, 678, 132), { stripes: 11, role: 'jade', rail: true }));
}

export interface AtStall {
  readonly id: NpcId;
  /** Middle of the NPC's face, in the stall's picture. */
  readonly x: number;
  readonly y: number;
  /** Width of the head. */
  readonly size: number;
}

/** The NPCs at the stall, from the back to the front. */
export const npcsAtStall: readonly AtStall[] = [
  { id: 'npc8', x: 162, y: 272, size: 156 },
  { id: 'npc3', x: 564, y: 272, size: 156 },
  { id: 'npc4', x: 248, y: 284, size: 175 },
  { id: 'npc5', x: 466, y: 284, size: 173 },
  { id: 'npc1', x: 355, y: 272, size: 198 },
];

/** Heads and bodies of the NPCs at the stall, drawn in the size in which they are shown there. */
export const stallNpcPictures: Pictures = Object.fromEntries(
  npcsAtStall.flatMap(({ id, size }) => {
    const who = npcs[id];
    const scale = size / 120;
    const [wide, high] = [Math.ceil(size), Math.ceil(180 * scale)];
    return [
      [`${id}/head`, { width: wide, height: wide, svg: icon(who.head, wide / 2, wide / 2, wide) }],
      [`${id}/body`, { width: wide, height: high, svg: at(0, 0, npcBody(who).svg, 0, scale) }],
    ];
  }),
);

export const stallPictures: Pictures = {
  'stall/posts': posts(),
  'stall/counter': counter(),
  'stall/awning': awning(),
};
