import { ResourceType } from '../../src/player/resource-type';

/**
 * Amounts by name. Items are listed by their ids, resources by `resourceName`, and everything else
 * by a plain name.
 */
export type Amounts = Iterable<readonly [name: string, amount: number]>;

export const resourceName = (type: ResourceType): string => ResourceType[type];

/**
 * Adds up amounts by name. A sum of 0 is removed, so an empty ledger means that everything is
 * balanced.
 */
export class Ledger extends Map<string, number> {
  static of(amounts: Amounts): Ledger {
    return new Ledger().addAll(amounts);
  }

  amount(name: string): number {
    return this.get(name) ?? 0;
  }

  add(name: string, amount: number): this {
    if (amount === 0) return this;
    const sum = this.amount(name) + amount;
    if (sum === 0) this.delete(name);
    else this.set(name, sum);
    return this;
  }

  addAll(amounts: Amounts): this {
    for (const entry of amounts) this.add(entry[0], entry[1]);
    return this;
  }

  /** Subtracts changes whose reason is known. */
  explain(amounts: Amounts): this {
    for (const [name, amount] of amounts) this.add(name, -amount);
    return this;
  }

  /** Subtracts gains with these names, `most` in total. Returns how many it has subtracted. */
  explainGains(names: readonly string[], most: number): number {
    let found = 0;
    for (const name of names) {
      const amount = Math.min(Math.max(this.amount(name), 0), most - found);
      this.add(name, -amount);
      found += amount;
    }
    return found;
  }

  changeSince(before: Ledger): Ledger {
    const change = new Ledger();
    this.forEach((amount, name) => {
      change.add(name, amount - before.amount(name));
    });
    before.forEach((amount, name) => {
      if (!this.has(name)) change.set(name, -amount);
    });
    return change;
  }

  override toString(): string {
    return [...this].map(([name, sum]) => `${name} ${sum > 0 ? '+' : ''}${sum}`).join(', ');
  }
}
