/*
 * Builds the backs of the cards for two albums in three materials each. The album decides the
 * ground colours, the paper and the flower; the material decides the frame, the shimmer, the
 * number of moons and whether there are stars and corner ornaments. Most ornaments are drawn round
 * the origin and repeated by `round`, then moved to the centre of the card as one group.
 */
import type { Picture, Pictures } from '../picture';
import {
  at,
  clipped,
  disc,
  group,
  inset,
  oval,
  radial,
  rounded,
  type Stop,
  shape,
  vertical,
} from '../svg';
import {
  cardSize,
  cornerOrnament,
  materials,
  moonShape,
  moonTones,
  starShape,
  whole,
} from './frames';
import { softGlow, times } from './landscapes';

const fade = (top: string, foot: string) =>
  vertical([
    [0, top],
    [1, foot],
  ]);

/**
 * Turns copies of the part about the origin, so the part must be drawn off-centre, at the place of
 * the first copy. With a count of 2 the second copy stands upside down at the opposite side.
 */
const round = (count: number, part: string) =>
  times(count, (index) => at(0, 0, part, (index * 360) / count));

const leaf = (turn: number, size: number) =>
  at(
    0,
    0,
    shape('M0 0C-17-14-17-40 0-56C17-40 17-14 0 0Z', fade('#7BE0A6', '#12876B')) +
      shape('M0-6L-1-46H1Z', '#E2FFEA', { opacity: 0.7 }),
    turn,
    size,
  );

const osmanthusFlower = (x: number, y: number, turn: number, size: number) =>
  at(
    x,
    y,
    round(
      4,
      oval(0, -12, 9.6, 11.5, fade('#FFE27A', '#FF9F1C'), {
        stroke: '#E5780B',
        'stroke-opacity': 0.55,
      }),
    ) +
      disc(0, 0, 5.6, '#FFF6C9') +
      disc(0, 0, 2.6, '#E5780B'),
    turn,
    size,
  );

/**
 * The leaves come first, so that the flowers cover their stems. The longest is 56 × 0.94, about
 * 53, and stays on the paper of radius 55.
 */
const osmanthus = [
  leaf(-56, 0.94),
  leaf(56, 0.94),
  leaf(-126, 0.88),
  leaf(126, 0.88),
  leaf(180, 0.8),
  disc(0, 0, 10, '#FF9F1C'),
  osmanthusFlower(-16, 9, 20, 0.82),
  osmanthusFlower(16, 9, -20, 0.82),
  osmanthusFlower(0, -16, 45, 0.92),
].join('');

/**
 * Petals stand 72 degrees apart. The turn of 36 puts the stamens halfway between them.
 */
const cherryBlossom = [
  round(5, shape('M0 0C-20-12-21-34-8-43L0-36L8-43C21-34 20-12 0 0Z', fade('#FFC9DA', '#F0567C'))),
  at(0, 0, round(5, shape('M-0.9 0L0-17L0.9 0Z', '#FFF3C4') + disc(0, -17, 2.6, '#FFD84D')), 36),
  disc(0, 0, 5, '#FFF3C4'),
].join('');

/** Colours and flower of the main album (1) and of the season's album (2), by `CardMatchType`. */
const albums = {
  1: { ground: ['#35C79A', '#118A6E', '#075648'], disc: '#E5F7DF', flower: osmanthus },
  2: { ground: ['#FF86AC', '#D63F78', '#86215A'], disc: '#FFE9F0', flower: cherryBlossom },
} as const;

/**
 * 0 is normal, 1 silver and 2 gold. The number is also used for counting: a card has one moon more
 * than its material.
 */
type CardMaterial = 0 | 1 | 2;

const ground = inset(whole, 11);
/**
 * The outline of `ground` with its corner radius of 14, written out because `clipped` takes a
 * path. Change both together, or the pattern no longer fits the ground.
 */
const groundPath =
  'M25 11H177A14 14 0 0 1 191 25V264A14 14 0 0 1 177 278H25A14 14 0 0 1 11 264V25A14 14 0 0 1 25 11Z';
const centre = [whole.width / 2, whole.height / 2] as const;

/** The pattern of a carved window. */
const lattice = times(54, (index) =>
  at(
    11 + (index % 6) * 36,
    Math.floor(index / 6) * 36,
    round(4, disc(0, -9, 9, 'none', { stroke: '#FFFFFF', 'stroke-width': 1.6 })),
  ),
);

/** Rays for gold cards, and streaks of light for silver ones. */
const shimmer: Readonly<Record<CardMaterial, string>> = {
  0: '',
  1: [
    [150, 44],
    [212, 12],
  ]
    .map(([x = 0, width = 0]) =>
      shape(`M${x} 0h${width}L0 ${x + width}v${-width}Z`, '#FFFFFF', { opacity: 0.18 }),
    )
    .join(''),
  2: at(...centre, round(16, shape('M0 0L-15-190H15Z', '#FFE27A', { opacity: 0.42 }))),
};

/** Moons in the upper half: one for a normal card, two for a silver one, three for a gold one. */
const moons = (material: CardMaterial) =>
  times(material + 1, (index) =>
    at((index - material / 2) * 25, -104, shape(moonShape, moonTones), 0, 0.95),
  );

/**
 * The order of the corners matters: it runs clockwise from the upper left, and each ornament is
 * turned 90 degrees further than the one before.
 */
const corners = (material: 1 | 2) =>
  [
    [10, 10],
    [192, 10],
    [192, 279],
    [10, 279],
  ]
    .map(([x = 0, y = 0], index) => at(x, y, cornerOrnament(material), index * 90))
    .join('');

/**
 * Six large stars, with six small ones turned by 30 degrees into the gaps. At a distance of 76
 * they lie round the middle disc of radius 64.
 */
const stars =
  round(6, at(0, -76, shape(starShape, '#FFFFFF'), 0, 0.7)) +
  at(0, 0, round(6, at(0, -76, shape(starShape, '#FFFFFF'), 0, 0.35)), 30);

function cardBack(album: keyof typeof albums, material: CardMaterial): Picture {
  const { ground: tones, disc: paper, flower } = albums[album];
  const { face, edge } = materials[material];
  // Places the three tones of the album at 0, 0.6 and 1, from the centre outwards.
  const light = tones.map((tone, index): Stop => [[0, 0.6, 1][index] ?? 1, tone]);
  // The edge colour lies 5 lower than the face and shows as the thickness of the card. The moons
  // are painted twice, the second time upside down, so they read the same from both ends. Material
  // 0 is falsy, which is why a normal card gets neither corners nor stars.
  return {
    ...cardSize,
    svg: [
      rounded({ ...whole, y: 5 }, 22, edge),
      rounded(whole, 22, face),
      rounded(ground, 14, radial(light, 0.5, 0.5, 0.72)),
      clipped(groundPath, group({ opacity: 0.16 }, lattice), shimmer[material]),
      rounded(inset(ground, 6), 9, 'none', {
        stroke: '#FFF8EA',
        'stroke-width': 2,
        opacity: 0.75,
      }),
      material ? corners(material) : '',
      softGlow(...centre, 92, '#FFFBE6', 0.5),
      at(
        ...centre,
        [
          round(2, moons(material)),
          material ? stars : '',
          disc(0, 3, 64, edge),
          disc(0, 0, 64, face),
          disc(
            0,
            0,
            55,
            radial([
              [0, '#FFFFFF'],
              [1, paper],
            ]),
            { stroke: edge, 'stroke-width': 2, 'stroke-opacity': 0.6 },
          ),
          flower,
        ].join(''),
      ),
    ].join(''),
  };
}

/** Backs of the cards. Their names end with the `CardMatchType` and the `CardType`. */
export const cardBacks: Pictures = Object.fromEntries(
  ([1, 2] as const).flatMap((album) =>
    ([0, 1, 2] as const).map((material) => [
      `card_back_${album}_${material}`,
      cardBack(album, material),
    ]),
  ),
);
