import { Documents } from './store/documents';
import type { Store } from './store/store';
import type { Transaction } from './store/transaction';

interface Reservation {
  /** How many numbers were requested, by the counter's name. */
  readonly asked: Map<string, number>;
  /**
   * For each counter, the first of the numbers that were requested. Resolves when the new counts
   * are stored.
   */
  readonly first: Promise<ReadonlyMap<string, number>>;
}

/**
 * Named counters that give each caller the next number, from 0 up. If every request changed the
 * same document, they would conflict and run again and again. So all callers that arrive while the
 * disk is busy share one write. The number of a request that fails or runs again stays unused.
 */
export class Counters {
  private readonly counts: Documents<number>;
  /** The next write to the disk, which more callers can still join. */
  private nextReservation: Reservation | null = null;
  private lastReservation: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly store: Store,
    kind: string,
  ) {
    this.counts = new Documents(kind);
  }

  async nextNumber(name: string): Promise<number> {
    this.nextReservation ??= this.startReservation();
    const { asked, first } = this.nextReservation;
    const index = asked.get(name) ?? 0;
    asked.set(name, index + 1);
    return ((await first).get(name) as number) + index;
  }

  async givenCount(transaction: Transaction, name: string): Promise<number> {
    return (await this.counts.getIfIntact(transaction, name)) ?? 0;
  }

  reset(transaction: Transaction, name: string): void {
    this.counts.remove(transaction, name);
  }

  private startReservation(): Reservation {
    const asked = new Map<string, number>();
    const first = this.lastReservation.then(() => {
      this.nextReservation = null;
      return this.reserveNumbers(asked);
    });
    this.lastReservation = first.catch(() => {});
    return { asked, first };
  }

  private reserveNumbers(
    amountsByName: ReadonlyMap<string, number>,
  ): Promise<ReadonlyMap<string, number>> {
    return this.store.transact(async (transaction) => {
      const first = new Map<string, number>();
      for (const [name, added] of amountsByName) {
        const given = await this.givenCount(transaction, name);
        first.set(name, given);
        this.counts.put(transaction, name, given + added);
      }
      return first;
    });
  }
}
