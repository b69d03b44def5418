/*
 * Draws the layers from which a card is put together: the sheet with its picture window, the trim
 * over the picture, the name plate and the back of a missing card. `cardFrames` collects them
 * under names built from the card's type, area and colour number. It runs the helpers while the
 * module loads, so the constants they use must stand above it. The window of 178 by 196 at 12, 12
 * is written out in both the sheet and the trim, and the two must agree.
 */
import { blossom } from '../effects';
import { colors } from '../palette';
import type { Picture, Pictures } from '../picture';
import { at, box, clipped, disc, inset, line, rounded, type Stop, shape, vertical } from '../svg';
import { softGlow, times } from './landscapes';

export const cardSize = { width: 202, height: 294 } as const;
/**
 * The face of a card, 289 high. The remaining 5 units at the bottom belong to the edge that
 * `sheet` draws.
 */
export const whole = box(0, 0, cardSize.width, cardSize.height - 5);

/**
 * Spreads the tones evenly from top to bottom: three tones get the stops 0, 0.5 and 1. It needs at
 * least two, because a single one would divide 0 by 0.
 */
const foil = (...tones: string[]) =>
  vertical(
    tones.map((tone, index): Stop => [index / (tones.length - 1), tone]),
    0.7,
  );

/** Materials of a card, by `CardType`: paper, silver with a rainbow in it, gold. */
export const materials = [
  { face: foil('#FFFFFF', '#FFF3DD'), edge: colors.crust },
  {
    face: foil('#F4FBFF', '#A9D8F5', '#FFFFFF', '#D5C2FA', '#B5F0EA', '#FFFFFF', '#9CC4EE'),
    edge: '#6F9CCB',
  },
  {
    face: foil('#FFF6BF', '#FFC233', '#FFF3B0', '#F5A21B', '#FFE27A', '#FFFBD9', '#F0A01E'),
    edge: '#C4760C',
  },
] as const;

/**
 * Draws the edge as the same box moved down by 5, so it ends exactly at 294 and shows as a strip
 * under the face. `inside` has to cover `whole`, or the edge's colour appears within the card.
 */
const sheet = (edge: string, inside: string): Picture => ({
  ...cardSize,
  svg: rounded({ ...whole, y: 5 }, 22, edge) + inside,
});

/**
 * Centred on 0, 0 with tips 10 units away, so callers can place and scale it with `at`.
 */
export const starShape = 'M0-10Q1.5-1.5 10 0Q1.5 1.5 0 10Q-1.5 1.5-10 0Q-1.5-1.5 0-10Z';
const sparkle = (x: number, y: number, size: number) =>
  at(x, y, shape(starShape, colors.white), 0, size);

/** Draws the ornament in the upper left corner of a silver or gold card. */
export function cornerOrnament(type: 1 | 2): string {
  // The type is the index in `materials`. Paper, index 0, is excluded by the parameter's type and
  // has no ornament.
  const { face, edge } = materials[type];
  return (
    shape(
      type === 2 ? 'M0 0H46Q44 12 30 11Q32 24 20 20Q24 32 11 30Q12 44 0 46Z' : 'M0 0H30Q12 8 0 30Z',
      face,
      { stroke: edge, 'stroke-width': 1.5 },
    ) + (type === 2 ? disc(12, 12, 5, '#F0567C', { stroke: '#FFF6D0', 'stroke-width': 1.5 }) : '')
  );
}

/**
 * Lies over the picture of a silver or gold card: a streak of light, and ornaments in the corners.
 */
function trim(type: 1 | 2): Picture {
  const { edge } = materials[type];
  // The drawing extends right and down from its origin, so quarter turns make it point inwards at
  // each corner. The origins lie 2 units outside the window's frame.
  const corner = cornerOrnament(type);
  // A band at 45 degrees across the upper left of the window. `streak(84, 26)` runs from x 84 to
  // 110 on the top edge to y 84 to 110 on the left edge, both at 12, so it needs no clipping.
  const streak = (x: number, width: number) =>
    shape(`M${x} 12h${width}L12 ${x + width}v${-width}Z`, colors.white, { opacity: 0.16 });
  return {
    ...cardSize,
    svg: [
      streak(84, 26),
      streak(118, 8),
      rounded(box(12, 12, 178, 196), 12, 'none', { stroke: edge, 'stroke-width': 2 }),
      at(10, 10, corner),
      at(192, 10, corner, 90),
      at(192, 210, corner, 180),
      at(10, 210, corner, 270),
      sparkle(194, 84, 0.8),
      sparkle(8, 150, 0.7),
    ].join(''),
  };
}

/** Colours of the name plates, by `CardBgColor`, which begins at 1. */
const bottoms = ['#DDF6E2', '#DCEEFF', '#ECE2FF', '#FFE8C9', '#F3E4D6', '#FFE1EA'];
/**
 * As wide as the picture window of the card.
 */
const plateSize = { width: 178, height: 62 };
const plate = box(0, 0, plateSize.width, plateSize.height);

/** Draws a card's name plate. Season cards have flowers on it. */
const bottom = (color: string, isSeason: boolean, stroke = '#00000014'): Picture => ({
  ...plateSize,
  svg:
    rounded(inset(plate, 1), 13, foil(colors.white, color, color), { stroke, 'stroke-width': 2 }) +
    (isSeason
      ? blossom(16, 48, 0.6, '#FFB3C7', '#FFF3C4') + blossom(162, 48, 0.6, '#FFB3C7', '#FFF3C4')
      : ''),
});

/**
 * A crescent round 0, 0: a large arc of radius 11.5, closed by a flatter return along a radius of
 * 9.
 */
export const moonShape = 'M3-11A11.5 11.5 0 1 0 11 4A9 9 0 0 1 3-11Z';
export const moonTones = foil('#FFF6B0', '#FFB92E');

/** Takes the place of a card that is still missing. */
const back = sheet(
  '#D9C2A8',
  [
    rounded(whole, 22, foil('#F7E9D2', '#EFDABB')),
    clipped(
      'M12 12H190V208H12Z',
      times(30, (index) =>
        disc(
          22 + (index % 5) * 36 + (Math.floor(index / 5) % 2) * 16,
          26 + Math.floor(index / 5) * 34,
          3,
          '#E2C9A6',
        ),
      ),
    ),
    rounded(inset(whole, 9), 15, 'none', {
      stroke: '#D9BC96',
      'stroke-width': 2.5,
      'stroke-dasharray': '9 7',
    }),
    disc(101, 116, 48, '#FBF1DF'),
    line('M85 104C85 82 118 82 118 103C118 116 101 114 101 127', '#D9BC96', 10),
    disc(101, 145, 6, '#D9BC96'),
  ].join(''),
);

/**
 * The index in `materials` becomes the number in `card_bg_0` to `card_bg_2`, so reordering that
 * list gives cards another material. Plates count colours from 1, so the first colour of area 2 is
 * `card_bottom_2_1`; area 2 is the one with flowers.
 */
export const cardFrames: Pictures = {
  ...Object.fromEntries(
    materials.map(({ face, edge }, type) => [
      `card_bg_${type}`,
      sheet(edge, rounded(whole, 22, face) + rounded(box(12, 12, 178, 196), 12, colors.sand)),
    ]),
  ),
  card_trim_1: trim(1),
  card_trim_2: trim(2),
  card_back: back,
  ...Object.fromEntries(
    [1, 2].flatMap((area) => [
      ...bottoms.map((color, index) => [
        `card_bottom_${area}_${index + 1}`,
        bottom(color, area === 2),
      ]),
      [`card_bottom_cover_${area}`, bottom('#FFEFA8', area === 2, '#D98E1B')],
    ]),
  ),
  moon_real: {
    width: 28,
    height: 28,
    svg: at(
      14,
      14,
      shape(moonShape, moonTones, {
        stroke: '#A85C01',
        'stroke-width': 2,
        'stroke-linejoin': 'round',
      }),
    ),
  },
  twinkle: { width: 48, height: 48, svg: softGlow(24, 24, 20, '#FFF6C8') + sparkle(24, 24, 2.2) },
};
