import { type Chain, itemIdOf } from './chain';

/** How an item stands in its cell. */
const states = { '': 0, '?': 1, '~': 2 } as const;

export interface Placed {
  readonly grid: readonly [x: number, y: number];
  readonly item: string;
  /** 0 free, 1 covered, 2 sealed but seen. */
  readonly type: number;
}

/**
 * Reads a drawn board, top row first, where x and y count from the lower left. "flower3" is free,
 * "~flower3" sealed, "?flower3" covered and "." an empty cell.
 */
export function readLayout(drawing: string, chains: readonly Chain[]): Placed[] {
  const rows = drawing.trim().split('\n').reverse();
  return rows.flatMap((row, y) =>
    row
      .trim()
      .split(/\s+/)
      .flatMap((cell, x): Placed | [] => {
        if (cell === '.') return [];
        const [, state = '', group, level] = /^([?~]?)([a-z]+)(\d+)$/.exec(cell) ?? [];
        const chain = chains.find((one) => one.group === group);
        if (!chain) throw new Error(`The board names "${cell}", which is no item`);
        return {
          grid: [x, y],
          item: itemIdOf(chain, Number(level)),
          type: states[state as keyof typeof states],
        };
      }),
  );
}
