/*
 * Builds a trophy as one SVG string, with its parts listed from back to front: handles, stem and
 * bowl come before the emblem and the plinth. The caller passes one tone for the metal and one for
 * the plinth; `gold` and `crystal` fit either.
 */
import { colors } from './palette';
import type { Picture } from './picture';
import { ball, bothSides, slab, tube } from './rooms/drawing';
import { softShape, type Tone, tones } from './rooms/soft';
import { icon, line } from './svg';

export const gold: Tone = { light: '#FFF3B0', base: '#FFC83D', deep: '#CF7417' };
export const crystal: Tone = { light: '#F4FDFF', base: '#A5DDFB', deep: '#5570D6' };

/** The trophy of a cup, with the cup's own icon on its bowl. */
export const trophy = (metal: Tone, plinth: Tone, emblem: string): Picture => ({
  width: 340,
  height: 380,
  overhang: [30, 30, 30, 30],
  svg: [
    bothSides((side) => {
      // Mirrors at the middle, 170: an `away` of 92 gives 262 for side 1 and 78 for side -1.
      const x = (away: number) => 170 + side * away;
      // Both ends lie inside the bowl's outline, so the bowl, drawn later, hides them.
      return tube(`M${x(92)} 66C${x(176)} 40 ${x(172)} 160 ${x(66)} 182`, metal, 24);
    }),
    softShape('M148 214H192Q184 268 226 292H114Q156 268 148 214Z', metal, { reach: 10 }),
    softShape('M66 34H274Q278 218 170 230Q62 218 66 34Z', metal, { reach: 24, shine: 0.9 }),
    line('M94 72Q96 136 118 172', colors.white, 10, { opacity: 0.7 }),
    slab([52, 14, 236, 36], 18, metal),
    ball(170, 238, 34, 13, metal),
    ball(170, 128, 56, 56, tones.cream),
    icon(emblem, 170, 127, 80),
    slab([98, 284, 144, 24], 12, metal),
    slab([80, 304, 180, 70], [16, 16, 12, 12], plinth),
    slab([122, 324, 96, 30], 9, tones.brass),
    ...[148, 170, 192].map((x) => icon('star', x, 339, 20)),
  ].join(''),
});
