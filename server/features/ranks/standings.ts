import type { View } from '../../store/views';
import { firstIndexWhere, type Row, SortedRows } from './rows';

export interface Bot {
  readonly seed: number;
  readonly score: number;
}

export const sortBots = <B extends Bot>(bots: readonly B[]): B[] =>
  bots.toSorted((a, b) => b.score - a.score || a.seed - b.seed);

/** A row of a ranking. `who` is the id of a real player, or the seed of a bot. */
export interface Standing {
  readonly who: string | number;
  readonly score: number;
}

export interface Place {
  readonly rank: number;
  readonly score: number;
}

/** How a ranking shows its bots. */
interface Look {
  readonly botLevel: (score: number) => number;
  /**
   * The grade that is shown for everybody in the ranking. If it is missing, everybody's own grade
   * is shown.
   */
  readonly grade?: number;
}

/**
 * One ranking at one moment, as a certain player sees it. Real players are above bots with the same
 * score.
 */
export class Ranking {
  static readonly empty = new Ranking(new SortedRows(), [], null, { botLevel: () => 0 });

  constructor(
    readonly players: SortedRows,
    /** Sorted, the best first. */
    private readonly bots: readonly Bot[],
    /** The player's own row. It isn't necessarily part of this ranking. */
    private readonly own: Row | null,
    readonly look: Look,
  ) {}

  get ownPlace(): Place | null {
    const { players, bots, own } = this;
    if (!own || !players.has(own)) return null;
    const [score] = own;
    const botsAbove = firstIndexWhere(bots.length, (index) => bots[index]!.score <= score);
    return { rank: players.countAbove(own) + botsAbove + 1, score };
  }

  /** Returns up to `count` rows from this index on. */
  slice(start: number, count: number): Standing[] {
    let bot = firstIndexWhere(this.bots.length, (index) => this.indexOfBot(index) >= start);
    const standings: Standing[] = [];
    const add = (score: number) => {
      for (; standings.length < count; bot++) {
        const next = this.bots[bot];
        if (!next || next.score <= score) return;
        standings.push({ who: next.seed, score: next.score });
      }
    };
    for (const [score, , id] of this.players.slice(start - bot, count)) {
      add(score);
      if (standings.length < count) standings.push({ who: String(id), score });
    }
    add(Number.NEGATIVE_INFINITY);
    return standings;
  }

  private indexOfBot(botIndex: number): number {
    return (
      botIndex + this.players.countAbove([this.bots[botIndex]!.score, Number.POSITIVE_INFINITY, 0])
    );
  }
}

/** Returns the rows that a document adds to the lists, each with the name of its list. */
export type RowsOf<T> = (document: T) => readonly RowIn[];
type RowIn = readonly [list: string, row: Row];

/** All sorted lists that are made from the documents of one folder. */
export class RankedLists<T> implements View<T> {
  private readonly bots = new Map<string, { time: number; bots: readonly Bot[] }>();

  constructor(
    private readonly rowsOf: RowsOf<T>,
    private readonly lists = new Map<string, SortedRows>(),
    private listBytes = 0,
  ) {}

  get bytes(): number {
    return this.listBytes;
  }

  applyChange(before: T | null, after: T | null): void {
    const old = before ? this.rowsOf(before) : [];
    const fresh = after ? this.rowsOf(after) : [];
    for (const [list, row] of old) {
      if (!includesRow(fresh, list, row)) this.changeRows(list, (rows) => rows.remove(row));
    }
    for (const [list, row] of fresh) {
      if (row[0] > 0) this.changeRows(list, (rows) => rows.add(row));
    }
  }

  copyPlayers(list: string): SortedRows {
    return this.lists.get(list)?.copy() ?? new SortedRows();
  }

  /** Returns the bots of a list at this time. They are calculated only once for all readers. */
  botsIn<B extends Bot>(list: string, time: number, make: () => readonly B[]): readonly B[] {
    let known = this.bots.get(list);
    if (known?.time !== time) known = { time, bots: sortBots(make()) };
    this.bots.set(list, known);
    return known.bots as readonly B[];
  }

  /**
   * Copies the lists. `getRowsOfLaterChanges` calculates the rows of documents that change after
   * that.
   */
  copy(getRowsOfLaterChanges: RowsOf<T>): RankedLists<T> {
    const lists = [...this.lists].map(([name, rows]) => [name, rows.copy()] as const);
    return new RankedLists(getRowsOfLaterChanges, new Map(lists), this.listBytes);
  }

  private changeRows(list: string, change: (rows: SortedRows) => void): void {
    const rows = this.lists.get(list) ?? new SortedRows();
    this.lists.set(list, rows);
    this.listBytes -= rows.bytes;
    change(rows);
    this.listBytes += rows.bytes;
  }
}

const includesRow = (rows: readonly RowIn[], list: string, row: Row): boolean =>
  rows.some(([name, one]) => name === list && one.every((number, index) => number === row[index]));
