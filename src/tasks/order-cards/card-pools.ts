import { callSafely, type Node, type Prefab, timers } from '../../engine';
import type { BaseTask } from '../base-task';
import { type CardFamily, strip } from '../ports';
import { createHiddenPart, type LoadedPart, loadPart, RETRY_DELAY } from '../strip/lazy-part';
import type { BaseTaskBottom, CardHost } from './base-task-bottom';
import { TaskBottom } from './task-bottom';

interface Pool extends LoadedPart<BaseTaskBottom> {
  readonly free: BaseTaskBottom[];
}

export interface PoolHost extends CardHost {
  refresh(): void;
}

/**
 * Creates the order cards, and keeps unused cards for later orders. Some types of orders have their
 * own family of cards; all others use the standard card.
 */
export class CardPools {
  private readonly standard: Pool;
  private readonly families = new Map<CardFamily, Pool | 'loading' | 'failed'>();
  private readonly origins = new Map<BaseTaskBottom, Pool>();
  /**
   * Standard cards that are shown because the family of their order's card couldn't be loaded, each
   * with that family.
   */
  private readonly awaitedFamilies = new Map<BaseTaskBottom, CardFamily>();

  constructor(
    private readonly host: PoolHost,
    private readonly parent: Node,
    standardPrefab: Prefab,
  ) {
    this.standard = { type: TaskBottom, prefab: standardPrefab, release: () => {}, free: [] };
  }

  /**
   * Returns a card for an order. Returns null while the card's family is loading; the strip is
   * refreshed when the family is loaded. If loading fails, a standard card is used until it
   * succeeds, so that the player can still deliver the order.
   */
  takeOrLoadCard(task: BaseTask): BaseTaskBottom | null {
    const family = strip.cardFamilies.all.find(({ kinds }) => kinds.includes(task.taskType));
    if (family && !this.families.has(family)) {
      this.families.set(family, 'loading');
      void this.loadFamilyAndRefresh(family);
    }
    const pool = family && this.families.get(family);
    if (pool === 'loading') return null;
    let card: BaseTaskBottom | undefined;
    if (family && typeof pool === 'object') {
      callSafely(family.prefab, () => (card = this.takeFrom(pool, task)));
    }
    if (card) return card;
    const standard = this.takeFrom(this.standard, task);
    if (family && pool === 'failed') this.awaitedFamilies.set(standard, family);
    return standard;
  }

  /**
   * Whether this standard card is shown only because the order's own card family couldn't be
   * loaded, and that family has loaded by now.
   */
  isObsoleteFallback(card: BaseTaskBottom): boolean {
    const family = this.awaitedFamilies.get(card);
    return family !== undefined && typeof this.families.get(family) === 'object';
  }

  returnToPool(card: BaseTaskBottom): void {
    card.freeSelf();
    this.awaitedFamilies.delete(card);
    this.origins.get(card)?.free.push(card);
  }

  vm_destroy(): void {
    for (const card of this.origins.keys()) {
      card.vm_destroy();
      card.node.destroy();
    }
    for (const pool of this.families.values()) if (typeof pool === 'object') pool.release();
    this.origins.clear();
    this.families.clear();
  }

  private takeFrom(pool: Pool, task: BaseTask): BaseTaskBottom {
    const card = pool.free.pop() ?? createHiddenPart(pool, this.parent, this.host);
    this.origins.set(card, pool);
    card.setTask(task);
    return card;
  }

  private async loadFamilyAndRefresh(family: CardFamily): Promise<void> {
    const part = await loadPart(family);
    if (!this.families.has(family)) return part?.release();
    this.families.set(family, part ? { ...part, free: [] } : 'failed');
    if (!part)
      timers.delay(
        RETRY_DELAY,
        () => this.families.has(family) && void this.loadFamilyAndRefresh(family),
      );
    this.host.refresh();
  }
}
