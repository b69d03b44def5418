import { PrefUtils } from '../core/pref-utils';
import { nextNeighbour } from './task-npc';

/**
 * Who waits for which order at a board. The device remembers it: when the game is opened again, the
 * same neighbours still stand at their stalls.
 */
export class WaitingNeighbours {
  private readonly names: Map<string, string>;

  constructor(private readonly key: string) {
    const pairs = PrefUtils.getString(key, '').split(' ').filter(Boolean);
    this.names = new Map(pairs.map((pair) => pair.split('=') as [string, string]));
  }

  /** Whoever waits for it already; else somebody who isn't `present` yet. */
  nameFor(order: string, present: readonly string[]): string {
    const known = this.names.get(order);
    if (known && !present.includes(known)) return known;
    const name = nextNeighbour(present);
    this.names.set(order, name);
    this.save();
    return name;
  }

  /** All others have been served, or gave up. */
  keep(orders: readonly string[]): void {
    const gone = [...this.names.keys()].filter((order) => !orders.includes(order));
    for (const order of gone) this.names.delete(order);
    if (gone.length > 0) this.save();
  }

  private save(): void {
    PrefUtils.setString(this.key, [...this.names].map((pair) => pair.join('=')).join(' '));
  }
}
