/*
 * Draws an evening wall with a string of lights and cards, and the disc and arm of a record
 * player. One function paints the wall at two sizes, as a picture of its own and as an event
 * scene. The vinyl is a ring and not a filled disc: a stroke of 58 on a radius of 101 covers 72 to
 * 130 and leaves the middle open.
 */
import { eventScene } from '../event-scene';
import { brightRoles, colors, roles } from '../palette';
import type { Picture } from '../picture';
import { at, box, disc, line, rounded, shape, vertical } from '../svg';
import { softGlow, times } from './landscapes';

/** Draws a wall at nightfall, with lights and little cards on a string. */
function wall(width: number, height: number, stringY: number): string {
  const paint = vertical([
    [0, '#3F3C8F'],
    [0.55, '#8B66D0'],
    [1, '#F7A9B4'],
  ]);
  const string = (top: number, count: number, opacity: number) => {
    // Height of the string at `x`: `top` at both ends and 70 lower in the middle. Line, lights and
    // cards all use it, so they stay together.
    const sag = (x: number) => top + 70 * Math.sin((Math.PI * x) / width);
    const path = `M0 ${top}${times(20, (step) => `L${((step + 1) * width) / 20} ${sag(((step + 1) * width) / 20).toFixed(1)}`)}`;
    return (
      line(path, colors.cream, 2, { opacity }) +
      times(count, (index) => {
        const x = ((index + 0.5) * width) / count;
        // Odd places hold a light and even ones a card. Below this return `index / 2` is therefore
        // a whole number and can pick a role.
        if (index % 2)
          return softGlow(x, sag(x) + 8, 26, '#FFE9A0') + disc(x, sag(x) + 8, 5, '#FFF8D9');
        const { light } = roles[brightRoles[(index / 2) % brightRoles.length] ?? 'rose'];
        const card =
          rounded(box(-19, 0, 38, 52), 5, colors.cream, { opacity }) +
          rounded(box(-15, 4, 30, 34), 3, light, { opacity });
        // The card hangs 3 above the string, so that its upper edge overlaps it. The tilt follows
        // from the index: -10 degrees for 0, 4 for 2 and 8 for 4.
        return at(x, sag(x) - 3, card, ((index * 7) % 20) - 10);
      })
    );
  };
  // The remainders scatter the dots in a repeatable way: on the large wall, index 5 lies at 1355 -
  // 1100 = 255 across and 685 - 680 = 5 down.
  return (
    rounded(box(0, 0, width, height), 0, paint) +
    times(40, (index) =>
      disc((index * 271) % width, (index * 137) % height, 1 + (index % 3) * 0.7, colors.white, {
        opacity: 0.6,
      }),
    ) +
    string(stringY, Math.round(width / 52), 0.6)
  );
}

export const albumWall: Picture = { width: 1100, height: 680, svg: wall(1100, 680, 210) };

export const albumScene: Picture = eventScene(wall(666, 340, 20));

/**
 * A vinyl disc. Its middle is open, so that the cover of the card album below shows through as its
 * label.
 */
export const vinylDisc: Picture = {
  width: 260,
  height: 260,
  svg: [
    disc(130, 130, 101, 'none', { stroke: '#2E2140', 'stroke-width': 58 }),
    times(5, (groove) =>
      disc(130, 130, 84 + groove * 9.5, 'none', { stroke: '#5B4878', 'stroke-width': 1.5 }),
    ),
    times(2, (half) =>
      at(
        130,
        130,
        shape('M30-74L52-118A129 129 0 0 1 96-86L60-53A80 80 0 0 0 30-74Z', colors.white, {
          opacity: 0.16,
        }),
        half * 180,
      ),
    ),
    disc(130, 130, 73, 'none', { stroke: roles.honey.light, 'stroke-width': 5 }),
  ].join(''),
};

/** Arm of the record player. It turns round the middle of its picture. */
export const toneArm: Picture = {
  width: 100,
  height: 280,
  svg: [
    disc(50, 140, 22, roles.honey.edge),
    disc(50, 137, 21, roles.honey.light),
    line('M50 120V220L24 256', colors.lip, 10),
    line('M49 119V219L23 255', colors.white, 6),
    at(22, 258, rounded(box(-10, -14, 20, 30), 6, roles.rose.base), 36),
    disc(50, 137, 8, roles.honey.base),
  ].join(''),
};
