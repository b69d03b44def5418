import { remove } from '../../core/collections';
import { RandomGenerator } from '../../core/random-generator';
import { random } from '../../engine';

export interface WeightRandomItem {
  readonly id: string;
  readonly weight: number;
}

/**
 * Draws an item by weight. With a seed, the same items in the same order always give the same
 * result.
 */
export class WeightRandom<Item extends WeightRandomItem = WeightRandomItem> {
  private readonly items: Item[] = [];

  constructor(private readonly seed?: number) {}

  get count(): number {
    return this.items.length;
  }

  addItem(this: WeightRandom, id: string, weight: number): void {
    this.items.push({ id, weight });
  }

  addItems(...items: readonly Item[]): this {
    this.items.push(...items);
    return this;
  }

  removeItem(id: string): void {
    remove(this.items, (item) => item.id === id);
  }

  clear(): void {
    this.items.length = 0;
  }

  /** Draws an item, which stays in the list. Returns undefined only if the list is empty. */
  next(): Item | undefined {
    const total = this.items.reduce((sum, { weight }) => sum + weight, 0);
    return this.pick(total) ?? this.items.at(-1);
  }

  /**
   * Like `next`, but the weights are chances in percent. If they add up to less than 100, it may
   * return nothing.
   */
  nextByPercent(): Item | undefined {
    return this.pick(100);
  }

  private pick(total: number): Item | undefined {
    const chance =
      this.seed === undefined ? random.next() : new RandomGenerator(this.seed).random();
    let rest = chance * total;
    return this.items.find(({ weight }) => {
      rest -= weight;
      return rest < 0;
    });
  }
}
