import { Ledger } from './ledger';

/** Counts what a session has played, for its closing table. */
export class Tally {
  readonly moves = new Ledger();
  readonly movesWithFault = new Ledger();
  /** Faults, restarts, rests. */
  readonly events = new Ledger();
  private total = 0;

  countMove(name: string, fault?: string): void {
    this.total++;
    this.moves.add(name, 1);
    if (!fault) return;
    this.movesWithFault.add(name, 1);
    this.events.add(fault, 1);
  }

  shareOf(name: string): number {
    return this.moves.amount(name) / Math.max(this.total, 1);
  }

  toString(): string {
    const row = (times: unknown, faults: unknown, name: string) =>
      `${String(times).padStart(7)} ${String(faults).padStart(13)}  ${name}`;
    const sorted = (counts: Ledger) => [...counts].sort(([, a], [, b]) => b - a);
    return [
      row('times', 'with a fault', 'move'),
      ...sorted(this.moves).map(([name, n]) => row(n, this.movesWithFault.get(name) ?? '', name)),
      '',
      ...sorted(this.events).map(([name, times]) => row(times, '', name)),
    ].join('\n');
  }
}
