import { fadeOutAndDestroy, faults, type Node, tween } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { type CellIcon, cellIcons } from './ports';

const FADE_SECONDS = 0.2;

/** The icons of live events on one cell. */
export class CellIcons {
  private readonly nodes = new Map<CellIcon, Node>();
  private item: BaseItem | null = null;

  /** `holder` creates the parent node, so it is called only when there is an icon to show. */
  constructor(private readonly holder: () => Node) {}

  show(item: BaseItem | null): void {
    for (const [icon, node] of this.nodes) {
      if (cellIcons.all.includes(icon)) continue;
      if (this.shouldAnimateRemoval(item, node)) this.removeIcon(icon, node);
      else {
        node.destroy();
        this.nodes.delete(icon);
      }
    }
    for (const icon of cellIcons.all) {
      try {
        this.showOrHideIcon(icon, item);
      } catch (error) {
        faults.report(error, 'An icon on a cell');
      }
    }
    this.item = item;
  }

  private showOrHideIcon(icon: CellIcon, item: BaseItem | null): void {
    let node = this.nodes.get(icon);
    if (!item || !icon.isShownOn(item)) {
      if (node && this.shouldAnimateRemoval(item, node)) this.removeIcon(icon, node);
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
    // The icon fades in if the item was already here. Otherwise the icon and the item appear
    // together.
    if (isNew) {
      node.opacity = 0;
      tween(node).to(FADE_SECONDS, { opacity: 255 }).start();
    }
    icon.update?.(node, item);
  }

  /**
   * Whether the icon is visible on an item that stays in the cell. Otherwise, the icon disappears
   * together with its item.
   */
  private shouldAnimateRemoval(item: BaseItem | null, node: Node): boolean {
    return item !== null && item === this.item && node.activeInHierarchy;
  }

  private removeIcon(icon: CellIcon, node: Node): void {
    this.nodes.delete(icon);
    if (icon.playRemoval) icon.playRemoval(node);
    else fadeOutAndDestroy(node, FADE_SECONDS);
  }
}
