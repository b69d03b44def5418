import type { BaseItem } from '../../../board/model/base-item';
import type { CellIcon } from '../../../board/view/ports';
import { fade, type Node, type Prefab, ProgressBar, random, tween, tweens } from '../../../engine';
import { type Carriers, Form } from './carriers';

/**
 * Shows the kit's `payloadIcon` on each cell whose item carries a payload. A rare payload has a
 * burning fuse as its countdown.
 */
export class PayloadIcon implements CellIcon {
  /** Items whose payload is still flying to them, so they show no icon yet. */
  readonly awaited = new Set<BaseItem>();
  private readonly seen = new WeakMap<object, Form>();

  constructor(
    private readonly carriers: Carriers,
    private readonly prefab: Prefab,
    /** Starts a figure's motion, which repeats until the figure is destroyed. */
    private readonly animate: (figure: Node, seconds: number) => void,
    /** Returns for how many seconds a payload on this item stays rare. */
    private readonly fuseOf: (item: BaseItem) => number,
  ) {}

  isShownOn(item: BaseItem): boolean {
    return this.carriers.formOf(item) !== undefined && !this.awaited.has(item);
  }

  create(): Node {
    const node = this.prefab.instantiate();
    for (const look of node.children) {
      const figure = look.find('figure');
      if (figure) this.animate(figure, 1 + 0.4 * random.next());
    }
    return node;
  }

  update(node: Node, item: BaseItem): void {
    const payload = this.carriers.payloadOf(item);
    const form = this.carriers.formOf(item);
    const look = this.showLook(node, form);
    if (!payload || !form || !look) return;
    const fuse = look.find('fuse')?.getComponent(ProgressBar);
    if (fuse) fuse.progress = Math.max(1 - payload.duration / this.fuseOf(item), 0);
    // Only a new payload pops up, not the same one each time its item is put down.
    if (this.seen.get(payload) === form) return;
    this.seen.set(payload, form);
    tweens.stopAllOf(look);
    tween(look.setScale(0))
      .delay(form === Form.Binge ? 0.6 * random.next() : 0)
      .to(0.22, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  /**
   * The payloads that a binge has lent all fly away at the same time. A random delay keeps them
   * from moving in step.
   */
  playRemoval(node: Node): void {
    tween(node)
      .delay(0.35 * random.next())
      .to(0.6, { y: node.y + 190, opacity: 0 }, { easing: 'sineIn' })
      .call(() => node.destroy())
      .start();
  }

  /** Shows the look for this form of payload, and returns its node. */
  showLook(node: Node, form: Form | undefined): Node | undefined {
    const name = form === Form.Rare ? 'rare' : 'plain';
    for (const look of node.children) {
      const isShown = look.name === name;
      // The new look appears without a fade, because it has its own animation.
      fade(look, isShown, isShown ? 0 : undefined);
    }
    return node.find(name) ?? undefined;
  }
}
