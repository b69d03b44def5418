import { shade } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, clipped, disc, icon, line, oval, shape, vertical } from './svg';

export interface Npc {
  readonly head: string;
  readonly cloth: RoleName;
  readonly pattern: 'apron' | 'dots' | 'stripes' | 'plain';
  readonly bow?: boolean;
}

/**
 * The NPCs who live in the lane. Cloth and pattern identify them at a glance. The panda is the
 * player and therefore never places an order, so the hamster is the first customer.
 */
export const npcs = {
  npc1: { head: 'panda', cloth: 'sky', pattern: 'apron', bow: true },
  npc2: { head: 'fox', cloth: 'jade', pattern: 'dots' },
  npc3: { head: 'rabbit-face', cloth: 'honey', pattern: 'stripes' },
  npc4: { head: 'bear', cloth: 'rose', pattern: 'apron' },
  npc5: { head: 'cat-face', cloth: 'grape', pattern: 'dots' },
  npc6: { head: 'frog', cloth: 'sky', pattern: 'stripes' },
  npc7: { head: 'raccoon', cloth: 'grape', pattern: 'plain', bow: true },
  npc8: { head: 'koala', cloth: 'honey', pattern: 'dots' },
  npc9: { head: 'hamster', cloth: 'sky', pattern: 'apron' },
} as const satisfies Record<string, Npc>;

export type NpcId = keyof typeof npcs;

/**
 * A beginner's orders all come from a family of hamsters. These are the clothes of the family's
 * other members.
 */
export const hamsterOutfits: readonly Omit<Npc, 'head'>[] = [
  { cloth: 'rose', pattern: 'dots' },
  { cloth: 'jade', pattern: 'stripes' },
  { cloth: 'grape', pattern: 'plain', bow: true },
];

/**
 * Area on which both the head and the body are drawn. Each moves on its own, but both are placed on
 * the same point.
 */
const area = box(0, 0, 120, 180);
/** The y coordinate of the chin, round which the head turns. */
const chin = 106;
const middle = 60;
/**
 * The y coordinate down to which the body is drawn. It lies below the picture's lower edge, for
 * places that show more of the body.
 */
const hidden = 230;

export function npcHead(who: Npc): Picture {
  return { width: area.width, height: area.height, svg: headSvg(who) };
}

export function npcBody(who: Npc): Picture {
  return { width: area.width, height: area.height, svg: bodySvg(who) };
}

function headSvg({ head: name }: Npc): string {
  return icon(name, middle, 60, 120);
}

function bodySvg({ cloth, pattern, bow }: Npc): string {
  const { light, base, edge } = roles[cloth];
  const fabric = vertical(
    [
      [0, light],
      [1, base],
    ],
    1,
  );
  const bust = (side: number, top: number) =>
    `M${middle - side} ${hidden}V180C${middle - side - 1} ${chin + 14} ${middle - side * 0.6} ${top} ${middle} ${top}S${middle + side + 1} ${chin + 14} ${middle + side} 180V${hidden}Z`;
  return [
    shape(bust(58, 96), edge),
    clipped(bust(54, 100), shape(bust(54, 100), fabric), patterns[pattern]),
    oval(middle, chin + 4, 43, 14, shade, { opacity: 0.8 }),
    bow ? icon('ribbon', middle, chin + 19, 44) : '',
  ].join('');
}

const dots = [
  [-35, 24],
  [-13, 42],
  [16, 27],
  [38, 44],
  [-34, 56],
  [7, 60],
  [34, 70],
  [-20, 78],
  [12, 92],
] as const;

const patterns: Readonly<Record<Npc['pattern'], string>> = {
  plain: '',
  apron:
    line(`M36 ${chin + 12}L22 ${chin - 4}M84 ${chin + 12}L98 ${chin - 4}`, colors.cream, 6) +
    shape(`M36 ${chin + 12}H84L94 ${hidden}H26Z`, colors.cream) +
    line(`M44 ${chin + 46}H76`, colors.crust, 3),
  dots: dots
    .map(([x, y]) => disc(middle + x, chin + y, 4.2, colors.white, { opacity: 0.75 }))
    .join(''),
  stripes: [20, 37, 54, 71, 88, 105]
    .map((y) =>
      line(`M4 ${chin + y + 6}Q${middle} ${chin + y - 4} 116 ${chin + y + 6}`, colors.white, 6, {
        opacity: 0.6,
      }),
    )
    .join(''),
};
