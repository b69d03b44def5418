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

/** Up to three stand in an arc, with room for their names. */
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
 * Where so many rewards stand, round the middle of their field: all of them are always in sight, and
 * as large as they can be. `tallness` is their height for each unit of width, `height` that of the field.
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

/** The size of so many that share this room. */
const sizeOfEach = (room: number, tiles: number): number => (room + GAP) / tiles - GAP;
