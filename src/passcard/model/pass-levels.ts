export interface LevelRow {
  /** The claimed lists hold it. */
  readonly id: string;
  /** All points that it takes to reach the row. */
  readonly bpPoint: number;
  readonly normalGift: number;
  readonly xiaokelaoGift: number;
  readonly kelaoGift: number;
  readonly pointLoop: number;
  readonly unlockDiamond: number;
}

/** For a loop row that doesn't lie above the fixed rows. */
const DEFAULT_LOOP_STEP = 300;
/** Loop rows that are shown beyond the next level. */
const LOOP_ROWS_AHEAD = 2;

/**
 * The rows of a pass: those of its table, and after them its loop row again and again. Row `i` is
 * level `i + 1`; at level L the rows before L are reached, and row L is the next goal.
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

  /** The last level before the loop begins. */
  get topLevel(): number {
    return this.fixed.length;
  }

  /** How many rows a player at this level sees. */
  rowCountAt(level: number): number {
    return this.loop ? Math.max(this.table.length, level + 1 + LOOP_ROWS_AHEAD) : this.table.length;
  }

  rowAt(index: number): LevelRow | undefined {
    const { table, fixed, loop, step } = this;
    if (index < table.length || !loop) return table[index];
    const bpPoint = (fixed.at(-1)?.bpPoint ?? 0) + (index - fixed.length + 1) * step;
    return { ...loop, id: `440007_${index}`, bpPoint };
  }

  /** The points with which this level is reached; infinite for one that doesn't exist. */
  pointsForLevel(level: number): number {
    return this.rowAt(level - 1)?.bpPoint ?? Number.POSITIVE_INFINITY;
  }

  /** The level that these points reach; never below `from`. */
  levelFor(points: number, from = 1): number {
    let level = Math.max(from, 1);
    while (this.pointsForLevel(level + 1) <= points) level++;
    return level;
  }
}
