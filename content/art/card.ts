import { porcelain, shadow, shadowOverhang } from './light';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { box, disc, inset, type Paint, rounded, vertical } from './svg';

const looks = {
  white: { face: porcelain, foot: '#E3CBA8' },
  /** The player's own row in a ranking. */
  mint: { face: fade('#F1FFF8', '#D3F5E4'), foot: '#8ED9B9' },
  /** The paid side of a pass, and rewards. */
  honey: { face: fade('#FFF9E2', '#FFECB8'), foot: '#E9BE6C' },
  grape: { face: fade('#F8F3FF', '#E4D8FD'), foot: '#B9A2E6' },
} as const;

export type CardLook = keyof typeof looks;
export const cardLooks = Object.keys(looks) as CardLook[];

function fade(top: string, foot: string) {
  return vertical([
    [0, top],
    [1, foot],
  ]);
}

export function card(look: CardLook): Picture {
  const area = box(0, 0, 80, 96);
  const { face, foot } = looks[look];
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('card'),
    slice: [34, 34, 34, 40],
    svg: [
      shadow(area, 28, 'card'),
      rounded(inset(area, 0, 8, 0, 0), 28, foot),
      rounded(inset(area, 0, 0, 0, 6), 28, face),
    ].join(''),
  };
}

export function soldOutVeil(): Picture {
  return plain(72, 72, [32, 32, 32, 32], [[0, 28, '#FFF9EC']], 0.62);
}

/** A tilted plate across a sold-out card. The text "sold out" is written on it by a label. */
export function soldOutStamp(): Picture {
  return plain(
    72,
    56,
    [24, 0, 24, 0],
    [
      [0, 16, colors.white],
      [4, 13, roles.mute.edge],
    ],
  );
}

export function rewardTile(): Picture {
  const area = box(0, 0, 96, 96);
  const well = vertical([
    [0, '#FFFBEF'],
    [1, '#FFEFCB'],
  ]);
  return {
    width: area.width,
    height: area.height,
    overhang: shadowOverhang('card'),
    slice: [38, 38, 38, 42],
    svg: [
      shadow(area, 32, 'card'),
      rounded(inset(area, 0, 8, 0, 0), 32, colors.lip),
      rounded(inset(area, 0, 0, 0, 7), 32, porcelain),
      rounded(inset(area, 9, 9, 9, 16), 24, colors.crust),
      rounded(inset(area, 9, 11, 9, 16), 24, well),
    ].join(''),
  };
}

/**
 * A sunken slot for one item. The kit has a sand-coloured slot, and a mint one for an item that the
 * player already has.
 */
export function itemSlot(edge: string, face: string): Picture {
  const area = box(0, 0, 66, 66);
  return {
    width: area.width,
    height: area.height,
    slice: [22, 22, 22, 22],
    svg: rounded(area, 18, edge) + rounded(inset(area, 0, 3, 0, 0), 17, face),
  };
}

/** Disc that lies behind another picture. It is white, so that it can be tinted. */
export function whiteDisc(): Picture {
  return { width: 148, height: 148, svg: disc(74, 74, 74, colors.white) };
}

type Layer = readonly [inside: number, radius: number, paint: Paint];

function plain(
  width: number,
  height: number,
  slice: Picture['slice'],
  layers: readonly Layer[],
  opacity = 1,
): Picture {
  const area = box(0, 0, width, height);
  const svg = layers.map(([by, radius, paint]) =>
    rounded(inset(area, by), radius, paint, { opacity }),
  );
  return { width, height, slice, svg: svg.join('') };
}
