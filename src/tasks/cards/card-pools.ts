import type { BoardType } from '../../board/model/game-board-define';
import { guarded, type Node, type Prefab } from '../../engine';
import type { BaseTask } from '../base-task';
import { type CardFamily, strip } from '../ports';
import { type LoadedPart, loadPart, mount } from '../strip/lazy-part';
import type { BaseTaskBottom, CardHost } from './base-task-bottom';
import { TaskBottom } from './task-bottom';

interface Pool extends LoadedPart<BaseTaskBottom> {
  readonly free: BaseTaskBottom[];
}

export interface PoolHost extends CardHost {
  readonly boardType: BoardType;
  refresh(): void;
}

/** Makes the cards of all families and keeps those that are not in use. */
export class CardPools {
  private readonly standard: Pool;
  private readonly families = new Map<CardFamily, Pool | 'loading' | 'failed'>();
  private readonly origins = new Map<BaseTaskBottom, Pool>();

  constructor(
    private readonly host: PoolHost,
    private readonly parent: Node,
    standardPrefab: Prefab,
  ) {
    this.standard = { type: TaskBottom, prefab: standardPrefab, release: () => {}, free: [] };
  }

  /**
   * Returns null while the order's family is loading; the strip is refreshed when it is here. Where
   * it fails, the standard card stands in, so that the order can still be delivered.
   */
  take(task: BaseTask): BaseTaskBottom | null {
    const family = strip.cardFamilies.all.find(({ kinds }) => kinds.includes(task.taskType));
    if (family && !this.families.has(family)) void this.load(family);
    const pool = family && this.families.get(family);
    if (pool === 'loading') return null;
    let card: BaseTaskBottom | undefined;
    if (family && typeof pool === 'object') {
      guarded(family.prefab, () => (card = this.takeFrom(pool, task)));
    }
    return card ?? this.takeFrom(this.standard, task);
  }

  give(card: BaseTaskBottom): void {
    card.freeSelf();
    this.origins.get(card)?.free.push(card);
  }

  /** Families that failed to load are tried again for their next order. */
  retry(): void {
    for (const [family, pool] of this.families) if (pool === 'failed') this.families.delete(family);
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
    const { host } = this;
    const card =
      pool.free.pop() ?? mount(pool, this.parent, { strip: host, boardType: host.boardType });
    this.origins.set(card, pool);
    card.setTask(task);
    return card;
  }

  private async load(family: CardFamily): Promise<void> {
    this.families.set(family, 'loading');
    const part = await loadPart(family);
    if (!this.families.has(family)) return part?.release();
    this.families.set(family, part ? { ...part, free: [] } : 'failed');
    this.host.refresh();
  }
}
