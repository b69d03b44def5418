export interface LevelRow {
  /** The record saves this id when the player claims the row's reward. */
  readonly id: string;
  /** The points needed in total to reach the row's level. */
  readonly bpPoint: number;
  readonly normalGift: number;
  readonly xiaokelaoGift: number;
  readonly kelaoGift: number;
  readonly pointLoop: number;
  readonly unlockDiamond: number;
}

/**
 * Points between two endless levels if the table doesn't define this step. That is the case if its
 * loop row needs no more points than the last fixed row.
 */
const DEFAULT_LOOP_STEP = 300;
/** How many endless levels the list shows beyond the next level. */
const LOOP_ROWS_AHEAD = 2;

/**
 * The levels of a pass: the rows of its table, then its loop row repeated without end. The row at
 * index `i` belongs to level `i + 1`. So at level L, the rows with an index below L are reached,
 * and the row at index L is the next goal.
 */
export class PassLevels {
  private readonly fixed: readonly LevelRow[];
  private readonly loop: LevelRow | undefined;
  private readonly step: number;

  constructor(private readonly table: readonly LevelRow[]) {
    this.fixed = table.filter((row) => row.pointLoop !== 1);
    this.loop = table.find((row) => row.pointLoop === 1);
    const gap = (this.loop?.bpPoint ?? 0) - Math.max(0, ...this.fixed.map((row) => row.bpPoint));
    this.step = gap > 0 ? gap : DEFAULT_LOOP_STEP;
  }

  /** The last level before the endless ones. */
  get lastFixedLevel(): number {
    return this.fixed.length;
  }

  shownRowCount(playerLevel: number): number {
    return this.loop
      ? Math.max(this.table.length, playerLevel + 1 + LOOP_ROWS_AHEAD)
      : this.table.length;
  }

  tableOrEndlessRowAt(index: number): LevelRow | undefined {
    const { table, fixed, loop, step } = this;
    if (index < table.length || !loop) return table[index];
    const bpPoint = (fixed.at(-1)?.bpPoint ?? 0) + (index - fixed.length + 1) * step;
    return { ...loop, id: `440007_${index}`, bpPoint };
  }

  /**
   * Returns the points needed in total to reach this level; infinite if the level doesn't exist.
   */
  totalPointsToReach(level: number): number {
    return this.tableOrEndlessRowAt(level - 1)?.bpPoint ?? Number.POSITIVE_INFINITY;
  }

  levelFor(points: number, minLevel = 1): number {
    let level = Math.max(minLevel, 1);
    while (this.totalPointsToReach(level + 1) <= points) level++;
    return level;
  }
}
