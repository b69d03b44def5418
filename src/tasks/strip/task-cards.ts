import type { BaseTask } from '../base-task';
import type { BaseTaskBottom } from '../order-cards/base-task-bottom';
import type { CardPools } from '../order-cards/card-pools';

/** The order cards of a strip, from left to right. */
export class TaskCards {
  /** Includes the cards that are disappearing. */
  all: readonly BaseTaskBottom[] = [];

  constructor(
    private readonly pools: CardPools,
    /** Called when all disappearing cards are gone. */
    private readonly onGone: () => void,
  ) {}

  get stayingCards(): BaseTaskBottom[] {
    return this.all.filter(({ isLeaving }) => !isLeaving);
  }

  get isAnyLeaving(): boolean {
    return this.all.some(({ isLeaving }) => isLeaving);
  }

  cardOf(task: BaseTask): BaseTaskBottom | undefined {
    return this.all.find((card) => card.task === task && !card.isLeaving);
  }

  /**
   * Creates and removes cards until they match the open orders. While any card is disappearing,
   * the others stay where they are, because the player may be about to touch the next one.
   */
  updateCards(tasks: readonly BaseTask[], animated: boolean): { added: BaseTaskBottom[] } {
    for (const card of this.stayingCards) {
      if (!tasks.includes(card.task) || this.pools.isObsoleteFallback(card)) this.dismiss(card, 0);
    }
    if (!animated) this.remove(this.all.filter(({ isLeaving }) => isLeaving));
    if (this.isAnyLeaving) return { added: [] };
    const { all: before } = this;
    this.all = tasks.flatMap((task) => this.cardOf(task) ?? this.pools.takeOrLoadCard(task) ?? []);
    return { added: this.all.filter((card) => !before.includes(card)) };
  }

  dismiss(card: BaseTaskBottom, delay: number): void {
    card.playExit(delay, () => {
      const leaving = this.all.filter(({ isLeaving }) => isLeaving);
      if (!leaving.every(({ hasLeft }) => hasLeft)) return;
      this.remove(leaving);
      this.onGone();
    });
  }

  private remove(gone: readonly BaseTaskBottom[]): void {
    this.all = this.all.filter((card) => !gone.includes(card));
    for (const card of gone) this.pools.returnToPool(card);
  }
}
