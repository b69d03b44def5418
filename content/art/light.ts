import { colors, type RoleName, roles } from './palette';
import {
  type Box,
  blurred,
  type Gradient,
  inset,
  radial,
  rounded,
  shape,
  shortNumber,
  vertical,
} from './svg';

/*
 * All parts are lit by one sun at the upper left. From back to front, each part has a soft shadow
 * straight below it, a darker lip at its lower edge, a face that is lighter at the top, a band of
 * gloss in the upper half, and one white highlight at the upper left. There is no other light.
 */

interface Shadow {
  readonly narrower: number;
  readonly down: number;
  readonly blur: number;
  readonly strength: number;
}

const shadows = {
  card: { narrower: 3, down: 7, blur: 3.5, strength: 0.22 },
  button: { narrower: 4, down: 11, blur: 6, strength: 0.32 },
  window: { narrower: 6, down: 26, blur: 14, strength: 0.4 },
} as const satisfies Record<string, Shadow>;

export type ShadowName = keyof typeof shadows;

/** Draws the shadow of a rounded part that fills `area`. */
export function shadow(area: Box, radius: number, name: ShadowName): string {
  const { narrower, down, blur, strength } = shadows[name];
  const below = inset(area, narrower, down, narrower, -down);
  return blurred(blur, strength, rounded(below, radius, colors.ink));
}

/** How far a part's shadow reaches beyond the part at each side: the `overhang` of its picture. */
export function shadowOverhang(name: ShadowName): [number, number, number, number] {
  const { narrower, down, blur } = shadows[name];
  const reach = Math.ceil(blur * 2.5);
  const side = reach - narrower;
  return [side, Math.max(0, reach - down), side, reach + down];
}

/** Returns the gradient for the face of a coloured part. */
export function glaze(role: RoleName): Gradient {
  const { light, base } = roles[role];
  return vertical([
    [0, light],
    [0.62, base],
    [1, base],
  ]);
}

export const porcelain = vertical([
  [0, colors.white],
  [1, colors.porcelain],
]);

export const cream = vertical([
  [0, colors.cream],
  [1, colors.creamFoot],
]);

export const shine = vertical([
  [0, colors.white, 0.62],
  [1, colors.white, 0.04],
]);

export const shade = radial([
  [0, colors.ink, 0.42],
  [0.6, colors.ink, 0.2],
  [1, colors.ink, 0],
]);

export const warmGlow = radial([
  [0, '#FFF3B8', 0.95],
  [0.5, '#FFE08A', 0.45],
  [1, '#FFD36B', 0],
]);

/** Draws the white, bean-shaped highlight that each part has at its upper left. */
export function highlight(x: number, y: number, scale = 1): string {
  return shape('M0 9C1 3 6 0 13 0c4 0 5 4 1 5C8 6 6 8 4 11 2 14-1 13 0 9Z', colors.white, {
    opacity: 0.85,
    transform: `translate(${shortNumber(x)} ${shortNumber(y)}) scale(${shortNumber(scale)})`,
  });
}

/**
 * Draws a glazed plate with lip, face, gloss and highlight. `lip` is the height of the darker lower
 * edge. The face gets a little lighter again towards its lower edge, which makes it look round.
 */
export function glazedPlate(area: Box, radius: number, role: RoleName, lip: number): string {
  const { base, edge } = roles[role];
  const face = inset(area, 0, 0, 0, lip);
  const glossHeight = face.height * 0.46;
  const gloss = { ...inset(face, 5, 4, 5), height: glossHeight };
  const foot = vertical([
    [0, roles[role].light, 0],
    [0.72, roles[role].light, 0],
    [1, roles[role].light, 0.4],
  ]);
  return [
    // The lip begins below the upper edge of the face. Otherwise it would show there as a dark
    // line.
    rounded(inset(area, 0, lip, 0, 0), radius, edge),
    rounded(face, radius, base),
    rounded(face, radius, glaze(role)),
    rounded(inset(face, 3, 3), radius - 3, foot),
    rounded(gloss, Math.min(radius - 4, glossHeight / 2), shine),
    highlight(area.x + radius * 0.5, area.y + area.height * 0.13, area.height / 88),
  ].join('');
}
