import { type Chain, itemIdOf } from './chain';

/**
 * The states of an item on a board that is drawn as text: the sign before the item's name, and the
 * `type` that it means.
 */
const states = { '': 0, '?': 1, '~': 2 } as const;

export interface PlacedItem {
  readonly grid: readonly [x: number, y: number];
  readonly item: string;
  /** 0: free, 1: covered, 2: sealed but visible. */
  readonly type: number;
}

/**
 * Reads a board that is drawn as text, with the top row first. In the result, x and y count from
 * the bottom left. In the drawing, "flower3" is a free item, "~flower3" a sealed one, "?flower3" a
 * covered one, and "." an empty cell.
 */
export function readLayout(drawing: string, chains: readonly Chain[]): PlacedItem[] {
  const rows = drawing.trim().split('\n').reverse();
  return rows.flatMap((row, y) =>
    row
      .trim()
      .split(/\s+/)
      .flatMap((cell, x): PlacedItem | [] => {
        if (cell === '.') return [];
        const [, state = '', group, level] = /^([?~]?)([a-z]+)(\d+)$/.exec(cell) ?? [];
        const chain = chains.find((one) => one.group === group);
        if (!chain)
          throw new Error(`A board layout contains "${cell}", but there is no such item.`);
        return {
          grid: [x, y],
          item: itemIdOf(chain, Number(level)),
          type: states[state as keyof typeof states],
        };
      }),
  );
}
