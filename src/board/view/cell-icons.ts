import { fadeOutAndDestroy, faults, type Node, tween } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { type CellIcon, cellIcons } from './ports';

/** Seconds. */
const FADE_SECONDS = 0.2;

/** The icons of live events on one cell. */
export class CellIcons {
  private readonly nodes = new Map<CellIcon, Node>();
  private item: BaseItem | null = null;

  /** `holder` is only asked for when there is an icon to show. */
  constructor(private readonly holder: () => Node) {}

  show(item: BaseItem | null): void {
    for (const [icon, node] of this.nodes) {
      if (cellIcons.all.includes(icon)) continue;
      if (this.isStillSeenOn(item, node)) this.removeIcon(icon, node);
      else {
        node.destroy();
        this.nodes.delete(icon);
      }
    }
    for (const icon of cellIcons.all) {
      try {
        this.showIcon(icon, item);
      } catch (error) {
        faults.report(error, 'An icon on a cell');
      }
    }
    this.item = item;
  }

  private showIcon(icon: CellIcon, item: BaseItem | null): void {
    let node = this.nodes.get(icon);
    if (!item || !icon.isShownOn(item)) {
      if (node && this.isStillSeenOn(item, node)) this.removeIcon(icon, node);
      else if (node) node.active = false;
      return;
    }
    const isNew = !node?.active && item === this.item;
    if (!node) {
      node = icon.create();
      this.holder().addChild(node);
      this.nodes.set(icon, node);
    }
    node.active = true;
    // One that comes with its item is there with it.
    if (isNew) {
      node.opacity = 0;
      tween(node).to(FADE_SECONDS, { opacity: 255 }).start();
    }
    icon.update?.(node, item);
  }

  /** One that goes with its item is gone with it. */
  private isStillSeenOn(item: BaseItem | null, node: Node): boolean {
    return item !== null && item === this.item && node.activeInHierarchy;
  }

  private removeIcon(icon: CellIcon, node: Node): void {
    this.nodes.delete(icon);
    if (icon.playRemoval) icon.playRemoval(node);
    else fadeOutAndDestroy(node, FADE_SECONDS);
  }
}
