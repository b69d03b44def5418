/*
 * Draws the pictures that point a beginner to the next step, all built once when the module loads.
 * Small functions return those with several layers, and `tutorialPictures` gives them their keys.
 * In each, later strings cover earlier ones.
 */
import { npcBody, npcs } from './npc';
import { colors, roles } from './palette';
import type { Picture, Pictures } from './picture';
import {
  at,
  blurred,
  box,
  clipped,
  disc,
  group,
  icon,
  inset,
  line,
  rounded,
  shape,
  vertical,
} from './svg';

/** The NPC who speaks in a beginner's guides. */
const guide = npcs.npc2;

const GLOW = 30;
const stroke = (color: string, width: number) => ({ stroke: color, 'stroke-width': width });

/** Glowing border round a hole in the dimmed screen. */
function rim(side: number, corner: number): Picture {
  const area = box(0, 0, side, side);
  // Only a rim with straight sides can be stretched. `rim(104, 26)` gets a slice, which leaves 104
  // - 88 = 16 in the middle; `rim(132, 66)` is a circle, and spreading `false` adds no key.
  return {
    width: side,
    height: side,
    overhang: [GLOW, GLOW, GLOW, GLOW],
    ...(corner < side / 2 && { slice: [44, 44, 44, 44] as const }),
    svg: [
      blurred(7, 0.9, rounded(inset(area, -6), corner + 6, 'none', stroke(roles.honey.light, 14))),
      rounded(inset(area, -1), corner + 1, 'none', stroke(colors.cream, 5)),
    ].join(''),
  };
}

/** The guide's body in a round frame. The head is a picture of its own, so that it can nod. */
function portrait(): Picture {
  const { light, base } = roles.sky;
  const sky = vertical([
    [0, light],
    [1, base],
  ]);
  // The lowest disc ends at 90 + 84 = 174, hence the overhang of 6. The clip path repeats the
  // sky's circle of radius 75, so the body never covers the white ring.
  return {
    width: 168,
    height: 168,
    overhang: [0, 0, 0, 6],
    svg: [
      disc(84, 90, 84, colors.lip),
      disc(84, 84, 84, colors.white),
      disc(84, 84, 75, sky),
      clipped('M9 84a75 75 0 1 0 150 0a75 75 0 1 0-150 0', at(6, -32, npcBody(guide).svg, 0, 1.3)),
    ].join(''),
  };
}

function arrow(): Picture {
  const path = 'M28 10H52V40H70L40 72L10 40H28Z';
  const { light, base, edge } = roles.honey;
  const glaze = vertical([
    [0, light],
    [1, base],
  ]);
  // The fill hides the inner half of the white stroke, and the last line covers 2 more outside, so
  // 6 of white stay visible.
  return {
    width: 80,
    height: 84,
    svg: [
      group({ transform: 'translate(0 4)' }, line(path, edge, 16)),
      line(path, colors.white, 16),
      shape(path, glaze),
      line(path, base, 4),
    ].join(''),
  };
}

const triangle = 'M6 6H26L16 18Z';

export const tutorialPictures: Pictures = {
  rim: rim(104, 26),
  round_rim: rim(132, 66),
  portrait: portrait(),
  head: { width: 156, height: 156, svg: icon(guide.head, 78, 78, 156) },
  arrow: arrow(),
  go_on: {
    width: 32,
    height: 24,
    svg: shape(triangle, roles.jade.base) + line(triangle, roles.jade.base, 7),
  },
};
