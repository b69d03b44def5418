import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, icon, inset, rounded, vertical } from './svg';

/* What players choose for their profile: an avatar, its frame and a business card. */

const SIZE = 128;
const MIDDLE = SIZE / 2;

export function avatar(head: string, tint: string): Picture {
  return square(disc(MIDDLE, MIDDLE, 54, tint) + icon(head, MIDDLE, MIDDLE + 1, 82));
}

/** A frame that is drawn over an avatar of the same size. Without a role, it is plain white. */
export function avatarFrame(role?: RoleName, motif?: string): Picture {
  const { light, base, edge } = role ? roles[role] : plain;
  const ring = (down: number, stroke: string, width: number) =>
    disc(MIDDLE, MIDDLE + down, 55, 'none', { stroke, 'stroke-width': width });
  const motifs = motif
    ? icon(motif, 24, 24, 42, { turn: -14 }) + icon(motif, 107, 106, 32, { turn: 12 })
    : '';
  return square(ring(3, edge, 10) + ring(0, base, 10) + ring(-1.5, light, 4) + motifs);
}

/**
 * Background of a player's business card. Only its width can be stretched. The motif stays at the
 * right end, and is pale so that text can be read over it.
 */
export function businessCard(role?: RoleName, motif?: string): Picture {
  const area = box(0, 0, 150, 150);
  const { light } = role ? roles[role] : { light: '#E3CBA8' };
  const tint = vertical([
    [0, light, role ? 0.2 : 0],
    [1, light, role ? 0.55 : 0.12],
  ]);
  const face = inset(area, 0, 0, 0, 6);
  return {
    width: area.width,
    height: area.height,
    slice: [30, 0, 116, 0],
    svg: [
      rounded(inset(area, 0, 8, 0, 0), 28, light),
      rounded(face, 28, colors.white),
      rounded(face, 28, tint),
      motif ? icon(motif, 90, 72, 96, { turn: 10, opacity: 0.55 }) : '',
    ].join(''),
  };
}

const plain = { light: colors.white, base: colors.white, edge: colors.lip };

const square = (svg: string): Picture => ({ width: SIZE, height: SIZE, svg });
