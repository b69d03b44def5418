import { groupBy } from '../../src/core/collections';
import { Ledger } from './ledger';
import { type DeclaredMove, declaredMoves } from './move-names';

interface MoveCount extends DeclaredMove {
  readonly times: number;
  readonly withFault: number;
}

/** What was played in one session or in many, as plain data. */
export interface TallyReport {
  /** All declared moves, including those that were never made. */
  readonly moves: readonly MoveCount[];
  readonly events: readonly (readonly [name: string, times: number])[];
}

/** A move is rare while its share of all moves is smaller than this. */
const RARE = 0.05;
/**
 * If a single move makes up more than `share` of the latest `moves`, the bot is stuck: the move has
 * no effect, or never comes to an end.
 */
const LOOP = { moves: 3000, share: 0.9 };

/** Counts what a session has played, for its closing table. */
export class Tally {
  readonly moves = new Ledger();
  readonly movesWithFault = new Ledger();
  /** How often other things happened, such as faults, restarts and rests. */
  readonly events = new Ledger();
  private total = 0;
  private earlierMoves = new Ledger();

  countMove(name: string, fault?: string): void {
    this.total++;
    this.moves.add(name, 1);
    if (!fault) return;
    this.movesWithFault.add(name, 1);
    this.events.add(fault, 1);
  }

  /**
   * Returns the name of a move that the bot repeats without end. Must be called after each move.
   */
  findLoop(): string | undefined {
    if (this.total % LOOP.moves !== 0) return undefined;
    const lately = this.moves.changeSince(this.earlierMoves);
    this.earlierMoves = Ledger.of(this.moves);
    return [...lately].find(([, times]) => times > LOOP.share * LOOP.moves)?.[0];
  }

  isRareMove(name: string): boolean {
    return this.moves.amount(name) / Math.max(this.total, 1) < RARE;
  }

  report(): TallyReport {
    const moves = declaredMoves().map((move) => ({
      ...move,
      times: this.moves.amount(move.name),
      withFault: this.movesWithFault.amount(move.name),
    }));
    return { moves, events: [...this.events] };
  }

  toString(): string {
    return formatReport(this.report());
  }
}

export function sumReports(reports: readonly TallyReport[]): TallyReport {
  const sums = new Map<string, MoveCount>();
  for (const move of reports.flatMap(({ moves }) => moves)) {
    const { times = 0, withFault = 0 } = sums.get(move.name) ?? {};
    sums.set(move.name, {
      ...move,
      times: times + move.times,
      withFault: withFault + move.withFault,
    });
  }
  const events = Ledger.of(reports.flatMap((report) => report.events));
  return { moves: [...sums.values()], events: [...events] };
}

const gapHeadings = {
  all: 'Never made',
  paying: 'Never made; only players who pay can make these',
  watching: 'Never made; only players who watch videos can make these',
  touch: 'Never made; these need a screen',
};

/**
 * Returns the table that is printed at the end: the moves by feature, what else has happened, and
 * the moves that were never made.
 */
export function formatReport({ moves, events }: TallyReport): string {
  const row = (times: unknown, faults: unknown, feature: string, name: string) =>
    `${String(times).padStart(9)} ${String(faults).padStart(13)}  ${feature.padEnd(14)}${name}`;
  const sorted = [...moves].sort((a, b) => a.feature.localeCompare(b.feature) || b.times - a.times);
  const made = sorted.filter(({ times }) => times > 0);
  const gaps = Object.entries(gapHeadings).flatMap(([audience, heading]) => {
    const missed = sorted.filter((move) => move.times === 0 && move.audience === audience);
    const lines = [...groupBy(missed, ({ feature }) => feature)].map(
      ([feature, list]) => `  ${feature.padEnd(14)}${list.map(({ name }) => name).join('; ')}`,
    );
    return lines.length > 0 ? ['', `${heading}:`, ...lines] : [];
  });
  return [
    row('times', 'with a fault', 'feature', 'move'),
    ...made.map(({ times, withFault, feature, name }, index) =>
      row(times, withFault || '', feature === made[index - 1]?.feature ? '' : feature, name),
    ),
    '',
    ...[...events].sort(([, a], [, b]) => b - a).map(([name, times]) => row(times, '', '', name)),
    ...gaps,
    '',
    `${made.length} of ${moves.length} moves were made.`,
  ].join('\n');
}
