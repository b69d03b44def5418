import { rewardsOfProps } from '../../src/player/reward-tables';
import type { Explanation } from './feature';
import { Ledger } from './ledger';
import { amountsOf } from './paying';

/** Books the prize of each settled ranking once, whenever it comes: after a lost reply, with a later save. */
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
      const arrived = [...this.expected].filter(([id, prize]) => {
        const isThere = [...prize].every(([name, amount]) => open.amount(name) >= amount);
        return !before.has(id) && (isThere || (move && id === this.due)) && open.explain(prize);
      });
      this.due = '';
      this.booked = new Set([...before, ...arrived.map(([id]) => id)]);
    };
  }
}
