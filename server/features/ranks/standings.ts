import type { View } from '../../store/views';
import { firstIndexWhere, type Row, SortedRows } from './rows';

export interface Bot {
  readonly seed: number;
  readonly score: number;
}

export const sortBots = <B extends Bot>(bots: readonly B[]): B[] =>
  bots.toSorted((a, b) => b.score - a.score || a.seed - b.seed);

/** A real player by id, or a bot by its seed. */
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
  /** The grade of all who are in it, if they share one. */
  readonly grade?: number;
}

/** One list as it is now, around one player. Of equal scores, real players stand above bots. */
export class Ranking {
  static readonly empty = new Ranking(new SortedRows(), [], null, { botLevel: () => 0 });

  constructor(
    readonly players: SortedRows,
    /** In their order. */
    private readonly bots: readonly Bot[],
    /** What the player would stand there with. */
    private readonly own: Row | null,
    readonly look: Look,
  ) {}

  /** Null for one who is not in it. */
  get ownPlace(): Place | null {
    const { players, bots, own } = this;
    if (!own || !players.has(own)) return null;
    const [score] = own;
    const botsAbove = firstIndexWhere(bots.length, (index) => bots[index]!.score <= score);
    return { rank: players.countAbove(own) + botsAbove + 1, score };
  }

  /** At most `count`, from that index on. */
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

  private indexOfBot(index: number): number {
    return index + this.players.countAbove([this.bots[index]!.score, Number.POSITIVE_INFINITY, 0]);
  }
}

/** The rows that a document has, each with the name of its list. */
export type RowsOf<T> = (document: T) => readonly RowIn[];
type RowIn = readonly [list: string, row: Row];

/** All lists that are made of the documents of one folder. */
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

  change(before: T | null, after: T | null): void {
    const old = before ? this.rowsOf(before) : [];
    const fresh = after ? this.rowsOf(after) : [];
    for (const [list, row] of old) {
      if (!includesRow(fresh, list, row)) this.update(list, (rows) => rows.remove(row));
    }
    for (const [list, row] of fresh) {
      if (row[0] > 0) this.update(list, (rows) => rows.add(row));
    }
  }

  /** As they are now. */
  playersIn(list: string): SortedRows {
    return this.lists.get(list)?.copy() ?? new SortedRows();
  }

  /** The bots of a list at that time, worked out once for all who ask. */
  botsIn<B extends Bot>(list: string, time: number, make: () => readonly B[]): readonly B[] {
    let known = this.bots.get(list);
    if (known?.time !== time) known = { time, bots: sortBots(make()) };
    this.bots.set(list, known);
    return known.bots as readonly B[];
  }

  /** The same lists, for documents that are read in another way from now on. */
  fork(rowsOf: RowsOf<T>): RankedLists<T> {
    const lists = [...this.lists].map(([name, rows]) => [name, rows.copy()] as const);
    return new RankedLists(rowsOf, new Map(lists), this.listBytes);
  }

  private update(list: string, change: (rows: SortedRows) => void): void {
    const rows = this.lists.get(list) ?? new SortedRows();
    this.lists.set(list, rows);
    this.listBytes -= rows.bytes;
    change(rows);
    this.listBytes += rows.bytes;
  }
}

const includesRow = (rows: readonly RowIn[], list: string, row: Row): boolean =>
  rows.some(([name, one]) => name === list && one.every((number, index) => number === row[index]));
