import { rewardsOfProps } from '../../src/player/reward-tables';
import type { Explanation } from './feature';
import { Ledger } from './ledger';
import { amountsOf } from './paying';

/**
 * Books each prize that the server pays once, whenever it comes: after a lost reply, with a later
 * save. All rankings and races share one book, because one's prize can look like a part of another's.
 */
export class SettlementBook {
  private readonly expected = new Map<string, Ledger>();
  private booked: ReadonlySet<string> = new Set();
  private due = '';

  /** Returns whether the settlement is new. */
  expect(id: string, ...propsIds: string[]): boolean {
    const isNew = !this.expected.has(id);
    this.expected.set(id, Ledger.of(amountsOf(propsIds.flatMap((props) => rewardsOfProps(props)))));
    return isNew;
  }

  /** The server has just paid it, so it must be there when the move is over. */
  demand(id: string): void {
    this.due = id;
  }

  watch(): Explanation {
    const before = this.booked;
    return (open, move) => {
      const isDue = (id: string) => move !== null && id === this.due;
      const waiting = [...this.expected].filter(([id]) => !before.has(id));
      // What must be there goes first, and then a great prize before the small ones that fit into it.
      waiting.sort(([a, one], [b, other]) => +isDue(b) - +isDue(a) || sumOf(other) - sumOf(one));
      const booked = new Set(before);
      for (const [id, prize] of waiting) {
        const isThere = [...prize].every(([name, amount]) => open.amount(name) >= amount);
        if (!isThere && !isDue(id)) continue;
        open.explain(prize);
        booked.add(id);
      }
      this.due = '';
      this.booked = booked;
    };
  }
}

const sumOf = (prize: Ledger): number => [...prize.values()].reduce((sum, one) => sum + one, 0);
