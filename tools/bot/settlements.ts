import { rewardsOfProps } from '../../src/player/reward-tables';
import type { Explanation } from './feature';
import { Ledger } from './ledger';
import { amountsOf } from './paying';

/** Books the prize of each settled ranking once, whenever it comes: after a lost reply, with a later save. */
export class SettlementBook {
  private readonly expected = new Map<string, Ledger>();
  private booked: ReadonlySet<string> = new Set();

  /** Returns whether the settlement is new. */
  expect(id: string, propsId: string): boolean {
    const isNew = !this.expected.has(id);
    this.expected.set(id, Ledger.of(amountsOf(rewardsOfProps(propsId))));
    return isNew;
  }

  watch(): Explanation {
    const before = this.booked;
    return (open) => {
      const arrived = [...this.expected].filter(([id, prize]) => {
        const isThere = [...prize].every(([name, amount]) => open.amount(name) >= amount);
        return !before.has(id) && isThere && open.explain(prize);
      });
      this.booked = new Set([...before, ...arrived.map(([id]) => id)]);
    };
  }
}
