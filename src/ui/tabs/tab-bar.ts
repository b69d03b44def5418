import { Component, type Node, registered, type Tween, tween } from '../../engine';
import { SETTLE_SECONDS, TabBarItem } from './tab-bar-item';

/**
 * y coordinate of the hidden tab bar. It is low enough to hide the parts that rise above the bar,
 * too.
 */
const SUNK = -300;

/** The tabs at the bottom of the screen, and the highlight (`pad`) behind the current one. */
@registered('TabBar')
export class TabBar extends Component {
  /** Called when the player has tapped an item, or when `requestSelection` was called. */
  tabBarDidSelectIndex: (bar: TabBar, index: number) => void = () => {};
  currentSelectedIndex = -1;
  previousSelectedIndex = -1;

  private readonly items: TabBarItem[] = [];
  private isOn = true;
  private padMotion: Tween<Node> | null = null;
  private sheetMotion: Tween<Node> | null = null;

  /**
   * Finds the items of the bar and listens for taps on them. The bar doesn't need to be on the
   * screen yet.
   */
  connectItems(): void {
    this.items.push(...this.node.getComponentsInChildren(TabBarItem));
    for (const [index, item] of this.items.entries()) {
      item.setChosen(false, false);
      item.node.on('clicked', () => this.requestSelection(index), this);
    }
  }

  barItemAtIndex(index: number): TabBarItem | null {
    return this.items[index] ?? null;
  }

  // ---- selection ----

  /**
   * Has the same effect as a tap on the item: the bar's owner decides whether the selection moves.
   */
  requestSelection(index: number): void {
    if (this.isOn && this.items[index]) this.tabBarDidSelectIndex(this, index);
  }

  /** Moves the selection without notifying the bar's owner. */
  setCurrentSelectedIndex(index: number, animated: boolean): void {
    const item = this.items[index];
    if (!item || index === this.currentSelectedIndex) return;
    this.previousSelectedIndex = this.currentSelectedIndex;
    this.currentSelectedIndex = index;
    for (const each of this.items) each.setChosen(each === item, animated);
    const pad = this.node.find('sheet/items/pad');
    const { x } = item.node;
    this.padMotion?.stop();
    if (!pad) return;
    if (animated)
      this.padMotion = tween(pad).to(SETTLE_SECONDS, { x }, { easing: 'backOut' }).start();
    else pad.x = x;
  }

  // ---- locks ----

  lockUpItemAtIndex(index: number, level: number): void {
    this.items[index]?.lock(level);
  }

  unlockItemAtIndex(index: number): void {
    this.items[index]?.unlock();
  }

  /** The bar is disabled while a guide leads the player, because its items would lead elsewhere. */
  enable(): void {
    this.isOn = true;
  }
  disable(): void {
    this.isOn = false;
  }

  // ---- in and out of view ----

  slideOut(animating = true): void {
    const seconds = animating ? SETTLE_SECONDS : 0;
    this.slideSheet(SUNK, seconds, 'quadIn', () => {
      this.node.active = false;
    });
  }

  slideIn(): void {
    this.node.active = true;
    this.slideSheet(0, SETTLE_SECONDS, 'quadOut');
  }

  private slideSheet(
    y: number,
    seconds: number,
    easing: 'quadIn' | 'quadOut',
    then?: () => void,
  ): void {
    const sheet = this.node.find('sheet');
    this.sheetMotion?.stop();
    if (!sheet) return;
    this.sheetMotion = tween(sheet).to(seconds, { y }, { easing });
    if (then) this.sheetMotion.call(then);
    this.sheetMotion.start();
  }
}
