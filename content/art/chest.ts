/*
 * Draws reward chests in the colours of a role, either as single layers or as whole chests in bare
 * markup. Both come from the same private functions, so they look alike, except that only
 * `chestBody` adds a shadow on the ground. Gold, lock and inner light are the same for every role.
 */
import { softStar } from './effects';
import { shade } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, line, oval, radial, rounded, shape, vertical } from './svg';

/*
 * The reward chest, a glazed box with gold bands. All parts have the same size and are placed on
 * the same point. From back to front, an open chest is `chestBack` and `chestBody`, a closed one
 * `chestBody` and `chestLid`.
 */
const area = box(0, 0, 300, 260);

const gold = vertical([
  [0, '#FFF0AE'],
  [0.5, '#FFC13D'],
  [1, '#E58A1C'],
]);

/** The golden light inside an open chest. */
const treasure = radial(
  [
    [0, '#FFFDE8'],
    [0.5, '#FFE27A'],
    [1, '#E9A02E'],
  ],
  0.5,
  0.85,
  0.75,
);

function enamel(role: RoleName) {
  const { light, base, edge } = roles[role];
  return vertical(
    [
      [0, light],
      [0.5, base],
      [1, edge],
    ],
    0.3,
  );
}

const part = (svg: string): Picture => ({ width: area.width, height: area.height, svg });

export const chestBody = (role: RoleName): Picture =>
  part(oval(150, 246, 146, 22, shade) + bodySvg(role));
export const chestLid = (role: RoleName): Picture => part(lidSvg(role));
export const chestBack = (role: RoleName): Picture => part(backSvg(role));

export function closedChest(role: RoleName): string {
  return bodySvg(role) + lidSvg(role);
}

/**
 * The back reaches down to y 120 and the front begins at 114, so the body has to come second to
 * cover the seam.
 */
export function openChest(role: RoleName): string {
  return backSvg(role) + bodySvg(role);
}

/**
 * The bands lie at equal distances from both sides: 64 on the left, and 300 - 212 - 24 = 64 on the
 * right.
 */
function bodySvg(role: RoleName): string {
  const front = 'M30 114H270V224Q270 248 246 248H54Q30 248 30 224Z';
  return [
    shape(front, enamel(role)),
    ...[64, 212].map((x) => band(x, 114, 134)),
    rounded(box(30, 114, 240, 16), 0, colors.ink, { opacity: 0.14 }),
    line('M43 226V146', colors.white, 7, { opacity: 0.45 }),
    rim(108),
    lock(142),
  ].join('');
}

/**
 * The lid has a lock at the same place as the body's. Its rim reaches down to y 127 and would
 * otherwise cover the top of the body's lock, which begins at 117.
 */
function lidSvg(role: RoleName): string {
  return [
    shape('M21 118V84Q21 40 66 40H234Q279 40 279 84V118Z', enamel(role)),
    ...[64, 212].map((x) => band(x, 40, 78)),
    line('M39 84Q39 54 68 54H200', colors.white, 8.5, { opacity: 0.55 }),
    rim(106),
    lock(142),
  ].join('');
}

/** The inside of the raised lid. */
function backSvg(role: RoleName): string {
  return [
    shape('M22 120L44 42Q49 28 66 28H234Q251 28 256 42L278 120Z', roles[role].edge),
    shape('M40 120L59 54Q63 44 74 44H226Q237 44 241 54L260 120Z', treasure),
  ].join('');
}

function band(x: number, y: number, height: number): string {
  return (
    rounded(box(x, y, 24, height), 0, gold) +
    rounded(box(x + 3, y, 4, height), 0, colors.white, { opacity: 0.35 })
  );
}

function rim(y: number): string {
  return (
    rounded(box(16, y, 268, 21), 10, gold) +
    rounded(box(25, y + 3, 250, 5.5), 2.7, colors.white, { opacity: 0.62 })
  );
}

/**
 * The darker disc lies 3 lower and shows as the lock's thick lower edge.
 */
function lock(y: number): string {
  return (
    disc(150, y + 3, 25, '#B4611A') +
    disc(150, y, 24, gold) +
    softStar(150, y + 1, 14, colors.white)
  );
}
