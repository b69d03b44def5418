/**
 * The values by which a player is sorted in a list: the score, when it was reached, and the
 * player's id.
 */
export type Row = readonly [score: number, since: number, id: number];

const WIDTH = 3;
/** Length of a block's array. It has room for 150 rows. */
const BLOCK_LENGTH = 150 * WIDTH;

interface Block {
  readonly rows: Float64Array;
  /** How many numbers of the block are in use. */
  length: number;
  /** Identifies the only list that may change the block. */
  readonly owner: object;
}

const newBlock = (owner: object, rows = new Float64Array(BLOCK_LENGTH), length = 0): Block => ({
  rows,
  length,
  owner,
});

/**
 * Compares the block's row at `at` with another row. The result is negative if the block's row is
 * better: it has the higher score, or reached the same score earlier.
 */
const compare = ({ rows }: Block, at: number, [score, since, id]: Row): number =>
  score - rows[at]! || rows[at + 1]! - since || rows[at + 2]! - id;

/**
 * A sorted list of players that is cheap to copy: the copy shares the array with all its blocks. A
 * block is only copied when one of the two lists changes it. The array itself never changes; a list
 * replaces it instead. Many copies are kept at the same time, and with an array for each of them,
 * the garbage collector would need a large part of the server's time.
 */
export class SortedRows {
  private owner = {};

  constructor(
    private blocks: readonly Block[] = [],
    private count = 0,
    /**
     * All copies of a list share this object. `lastHeld` is the copy that was kept in memory last.
     * `holdAndMeasureExtraBytes` doesn't count the blocks that the next copy shares with it.
     */
    private readonly copies: { lastHeld?: SortedRows } = {},
  ) {}

  get bytes(): number {
    return this.blocks.length * BLOCK_LENGTH * Float64Array.BYTES_PER_ELEMENT;
  }

  /** Does nothing if the list already contains the row. */
  add(row: Row): void {
    if (this.blocks.length === 0) this.blocks = [newBlock(this.owner)];
    const { index, at, isThere } = this.find(row);
    if (isThere) return;
    const block = this.writableBlock(index);
    const { rows, length } = block;
    rows.copyWithin(at + WIDTH, at, length);
    [rows[at], rows[at + 1], rows[at + 2]] = row;
    block.length += WIDTH;
    this.count++;
    if (block.length < BLOCK_LENGTH) return;
    const half = WIDTH * Math.floor(BLOCK_LENGTH / WIDTH / 2);
    const upper = newBlock(this.owner);
    upper.rows.set(rows.subarray(half));
    upper.length = BLOCK_LENGTH - half;
    block.length = half;
    this.blocks = this.blocks.toSpliced(index + 1, 0, upper);
  }

  remove(row: Row): void {
    const { index, at, isThere } = this.find(row);
    if (!isThere) return;
    const block = this.writableBlock(index);
    block.rows.copyWithin(at, at + WIDTH, block.length);
    block.length -= WIDTH;
    this.count--;
    const next = this.blocks[index + 1];
    // Players who climb in the ranking leave the lower blocks nearly empty, so small neighbours are
    // merged.
    if (next && block.length + next.length <= BLOCK_LENGTH / 2) {
      block.rows.set(next.rows.subarray(0, next.length), block.length);
      block.length += next.length;
      this.blocks = this.blocks.toSpliced(index + 1, 1);
    } else if (block.length === 0) {
      this.blocks = this.blocks.toSpliced(index, 1);
    }
  }

  copy(): SortedRows {
    this.owner = {};
    return new SortedRows(this.blocks, this.count, this.copies);
  }

  has(row: Row): boolean {
    return this.find(row).isThere;
  }

  /** Returns how many rows are better than this one, which needn't be in the list. */
  countAbove(row: Row): number {
    const { index, at } = this.find(row);
    let numbers = at;
    for (let before = 0; before < index; before++) numbers += this.blocks[before]!.length;
    return numbers / WIDTH;
  }

  slice(start: number, count: number): Row[] {
    const found: Row[] = [];
    let skipped = start * WIDTH;
    for (const { rows, length } of this.blocks) {
      for (let at = skipped; at < length && found.length < count; at += WIDTH) {
        found.push([rows[at]!, rows[at + 1]!, rows[at + 2]!]);
      }
      if (found.length === count) break;
      skipped = Math.max(skipped - length, 0);
    }
    return found;
  }

  /**
   * Call this when the copy is kept in memory, for example while a player reads a ranking page by
   * page. Returns how many bytes its blocks and their array need, without those that it shares with
   * the copy that was kept last.
   */
  holdAndMeasureExtraBytes(): number {
    const { lastHeld } = this.copies;
    this.copies.lastHeld = this;
    if (lastHeld?.blocks === this.blocks) return 0;
    const shared = new Set(lastHeld?.blocks);
    const own = this.blocks.filter((block) => !shared.has(block));
    return own.length * BLOCK_LENGTH * Float64Array.BYTES_PER_ELEMENT + 8 * this.blocks.length;
  }

  /** Returns where the row is, or where it would be inserted. */
  private find(row: Row): { index: number; at: number; isThere: boolean } {
    const { blocks } = this;
    const index = firstIndexWhere(blocks.length - 1, (one) => {
      const block = blocks[one]!;
      return compare(block, block.length - WIDTH, row) >= 0;
    });
    const block = blocks[index];
    if (!block) return { index, at: 0, isThere: false };
    const { length } = block;
    const at =
      WIDTH * firstIndexWhere(length / WIDTH, (one) => compare(block, one * WIDTH, row) >= 0);
    return { index, at, isThere: at < length && compare(block, at, row) === 0 };
  }

  private writableBlock(index: number): Block {
    let block = this.blocks[index]!;
    if (block.owner !== this.owner) {
      block = newBlock(this.owner, block.rows.slice(), block.length);
      this.blocks = this.blocks.with(index, block);
    }
    return block;
  }
}

/**
 * Returns the first index below `count` for which `holds` is true, or `count` if there is none.
 * `holds` must be true for all later indexes as well.
 */
export function firstIndexWhere(count: number, holds: (index: number) => boolean): number {
  let from = 0;
  let to = Math.max(count, 0);
  while (from < to) {
    const middle = (from + to) >> 1;
    if (holds(middle)) to = middle;
    else from = middle + 1;
  }
  return from;
}
