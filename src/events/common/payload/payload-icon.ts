import type { BaseItem } from '../../../board/model/base-item';
import type { CellIcon } from '../../../board/view/ports';
import { fade, type Node, type Prefab, ProgressBar, random, tween, tweens } from '../../../engine';
import { type Carriers, PayloadForm } from './carriers';

/**
 * Shows an icon on each cell whose item carries event points (a payload). The icon of rare points
 * has a burning fuse as its countdown. The prefab is made with the kit's `payloadIcon`.
 */
export class PayloadIcon implements CellIcon {
  /**
   * Items whose event points are still being announced or flying to them, so their cells show no
   * icon yet.
   */
  readonly awaited = new Set<BaseItem>();
  private readonly seen = new WeakMap<object, PayloadForm>();

  constructor(
    private readonly carriers: Carriers,
    private readonly prefab: Prefab,
    /** Starts a figure's motion, which repeats until the figure is destroyed. */
    private readonly animate: (figure: Node, seconds: number) => void,
    /** Returns for how many seconds the rare event points on this item stay rare. */
    private readonly fuseOf: (item: BaseItem) => number,
  ) {}

  isShownOn(item: BaseItem): boolean {
    return this.carriers.carriedFormOf(item) !== undefined && !this.awaited.has(item);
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
    const form = this.carriers.carriedFormOf(item);
    const look = this.showLook(node, form === PayloadForm.Rare ? 'rare' : 'plain');
    if (!payload || !form || !look) return;
    const fuse = look.find('fuse')?.getComponent(ProgressBar);
    if (fuse) fuse.progress = Math.max(1 - payload.duration / this.fuseOf(item), 0);
    // An icon pops up only when the item gets its event points, not each time the item is put down.
    if (this.seen.get(payload) === form) return;
    this.seen.set(payload, form);
    tweens.stopAllOf(look);
    tween(look.setScale(0))
      .delay(form === PayloadForm.Binge ? 0.6 * random.next() : 0)
      .to(0.22, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  /**
   * Lets an icon fly away. After a binge (minutes in which all items carry event points), many
   * icons leave at the same time, so a random delay keeps them from moving in step.
   */
  playRemoval(icon: Node): void {
    tween(icon)
      .delay(0.35 * random.next())
      .to(0.6, { y: icon.y + 190, opacity: 0 }, { easing: 'sineIn' })
      .call(() => icon.destroy())
      .start();
  }

  /**
   * Shows the icon's look for rare or for normal event points, and returns the node of that look.
   */
  showLook(icon: Node, name: 'rare' | 'plain'): Node | undefined {
    for (const look of icon.children) {
      const isShown = look.name === name;
      // The new look appears without a fade, because it has its own animation.
      fade(look, isShown, isShown ? 0 : undefined);
    }
    return icon.find(name) ?? undefined;
  }
}
