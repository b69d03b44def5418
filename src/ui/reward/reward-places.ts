export interface RewardPlace {
  readonly x: number;
  readonly y: number;
  readonly size: number;
}

const WIDTH = 650;
const HEIGHT = 320;
const GAP = 16;
const BELOW_TITLE = 36;
const LARGEST = 128;

/** Positions for up to three rewards, with space for their names. Three rewards form an arc. */
const smallLayouts: readonly (readonly RewardPlace[])[] = [
  [],
  [{ x: 0, y: 10, size: 176 }],
  [-108, 108].map((x) => ({ x, y: 10, size: 162 })),
  [
    { x: -225, y: 0, size: 146 },
    { x: 0, y: 24, size: 162 },
    { x: 225, y: 0, size: 146 },
  ],
];

/**
 * Returns the places of `count` rewards around the middle of their field. All of them are visible
 * at once, and as large as possible. `tallness` is a reward's height divided by its width, and
 * `height` is the height of the field.
 */
export function rewardPlaces(count: number, tallness = 1, height = HEIGHT): readonly RewardPlace[] {
  const known = smallLayouts[count];
  if (known) return known;
  const sizeIn = (rows: number) => {
    const width = sizeOfEach(WIDTH, Math.ceil(count / rows));
    return Math.min(width, sizeOfEach(height, rows) / tallness, LARGEST);
  };
  let [rows, size] = [1, sizeIn(1)];
  while (size < sizeIn(rows + 1)) size = sizeIn(++rows);
  const columns = Math.ceil(count / rows);
  return Array.from({ length: count }, (_, index) => {
    const row = Math.floor(index / columns);
    const inRow = Math.min(columns, count - row * columns);
    return {
      x: ((index % columns) - (inRow - 1) / 2) * (size + GAP),
      y: ((rows - 1) / 2 - row) * (size * tallness + GAP) - BELOW_TITLE,
      size,
    };
  });
}

/**
 * Returns the size of one tile if `tiles` tiles and the gaps between them fill a space of this
 * length.
 */
const sizeOfEach = (room: number, tiles: number): number => (room + GAP) / tiles - GAP;
