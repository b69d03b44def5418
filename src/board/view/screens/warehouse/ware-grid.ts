import { i18nLabel } from '../../../../core/i18n-label';
import { fade, fadeInNewContent, Node, Sprite, tween, tweens } from '../../../../engine';
import type { WareHouseGrid } from '../../../../player/user-unclaimed-item-model';
import { ChildView, PLButton } from '../../../../ui';
import { showItem } from '../../../model/item-sprites';

/**
 * How a slot is shown. `leaving`: its item goes to the board when the warehouse closes. `next`: the
 * slot that the player can buy now. `paid`: the player has just bought the slot, and the diamonds
 * are still flying to its lock.
 */
export type SlotState = 'open' | 'leaving' | 'next' | 'paid' | 'locked';

/** One slot in the window of the warehouse. */
export class WareGrid extends ChildView {
  slot!: WareHouseGrid;
  private state: SlotState | null = null;
  private itemId = '';

  private readonly parts = this.needs({
    item: Node,
    picture: Sprite,
    lock: Node,
    price: Node,
    price_label: i18nLabel,
  });

  constructor(private readonly onPress: (grid: WareGrid) => () => void) {
    super();
  }

  protected override onInit(): void {
    this.node.component(PLButton).chooseActionOnPress(() => this.onPress(this));
  }

  get isShowingItem(): boolean {
    return this.isActive() && this.slot.itemData !== null;
  }

  /** `price` is only needed for the slot that the player can buy next. */
  update(slot: WareHouseGrid, state: SlotState, price = 0): void {
    const { item, picture, lock, price: tag, price_label } = this.parts;
    this.slot = slot;
    const itemId = slot.itemData?.id ?? '';
    item.active = itemId !== '';
    item.opacity = state === 'leaving' ? 70 : 255;
    if (state === 'next') price_label.params = [price];
    if (itemId) showItem(picture, itemId);
    // The slot has got another item, for example because the player has sorted the warehouse.
    if (itemId && itemId !== this.itemId) fadeInNewContent(picture.node);
    this.itemId = itemId;
    const change = `${this.state} to ${state}`;
    this.state = state;
    if (change === 'next to paid') fade(tag, false);
    if (change === 'paid to open') fade(lock, false);
    if (state === 'paid' || change === 'paid to open') return;
    lock.active = state === 'locked' || state === 'next';
    lock.opacity = state === 'next' ? 255 : 120;
    tag.active = state === 'next';
    tag.opacity = 255;
    if (change === 'locked to next') for (const part of [lock, tag]) fadeInNewContent(part);
  }

  /** Played when the player has chosen the item for the board. */
  bounceItem(): void {
    this.animateItem((item) =>
      item.to(0.08, { scale: 1.15 }).to(0.16, { scale: 1 }, { easing: 'backOut' }),
    );
  }

  /** Shakes the item, to show that the board has no room for it. */
  playRockAnim(): void {
    this.animateItem((item) => {
      for (const angle of [10, -9, 6, 0]) item.to(0.06, { angle });
      return item;
    });
  }

  private animateItem(play: (item: ReturnType<typeof tween<Node>>) => { start(): unknown }): void {
    const { item } = this.parts;
    tweens.stopAllOf(item);
    item.angle = 0;
    item.scale = 1;
    play(tween(item)).start();
  }
}
