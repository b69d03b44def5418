/*
 * Draws the parts of form controls: switch, check box, text field and dividing line. Each function
 * stacks rounded shapes, with the rim or shadow first and the face last. Where a shape goes beyond
 * the nominal size, an overhang states by how much; stretchable parts carry a slice instead.
 */
import { glaze, porcelain, shadow, shadowOverhang } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, inset, line, oval, rounded } from './svg';

/** The groove of a switch. The knob is at its right end when the switch is on. */
export function toggleTrack(on: boolean): Picture {
  const area = box(0, 0, 96, 52);
  const groove = on
    ? rounded(area, 26, roles.jade.edge) + rounded(inset(area, 0, 4, 0, 0), 26, roles.jade.base)
    : rounded(area, 26, roles.mute.edge) + rounded(inset(area, 0, 4, 0, 0), 26, roles.mute.base);
  // The overhang repeats the outermost inset below, 4 on three sides and 5 on the last, so the two
  // must change together.
  return {
    width: area.width,
    height: area.height,
    overhang: [4, 4, 4, 5],
    svg:
      rounded(inset(area, -4, -4, -4, -5), 31, colors.crust) +
      rounded(inset(area, -4), 30, colors.white) +
      groove,
  };
}

/**
 * Its 52 equals the track's height, so it fills the groove from top to bottom.
 */
export function toggleKnob(): Picture {
  return {
    width: 52,
    height: 52,
    overhang: shadowOverhang('card'),
    svg: [
      shadow(box(0, 0, 52, 52), 26, 'card'),
      disc(26, 27, 25, colors.lip),
      disc(26, 25, 25, porcelain),
      oval(26, 14, 14, 6, colors.white),
    ].join(''),
  };
}

export function checkBox(on: boolean): Picture {
  const area = box(0, 0, 36, 36);
  return {
    width: area.width,
    height: area.height,
    overhang: [0, 0, 0, 2],
    svg: [
      rounded(inset(area, 0, 4, 0, -2), 11, colors.lip),
      rounded(area, 11, colors.white),
      on
        ? rounded(inset(area, 4), 8, glaze('jade')) +
          line('M11 18.5l5.4 6L26 13.5', colors.white, 4.6)
        : rounded(inset(area, 4), 8, colors.crust) +
          rounded(inset(area, 4, 6, 4, 4), 8, colors.sand),
    ].join(''),
  };
}

export function textField(): Picture {
  const area = box(0, 0, 80, 72);
  // The slice leaves a middle of 16 × 16 to stretch and keeps the corners, of radius 24, whole.
  return {
    width: area.width,
    height: area.height,
    slice: [32, 28, 32, 28],
    svg: rounded(area, 24, colors.crust) + rounded(inset(area, 3, 5, 3, 3), 21, colors.white),
  };
}

export function divider(): Picture {
  const area = box(0, 0, 32, 4);
  return {
    width: area.width,
    height: area.height,
    slice: [8, 0, 8, 0],
    svg: rounded(area, 2, colors.crust, { opacity: 0.8 }),
  };
}
