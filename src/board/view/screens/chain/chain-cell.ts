import { i18nLabel } from '../../../../core/i18n-label';
import { fade, Label, Node, Sprite, tween, tweens } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { showItem } from '../../../model/item-sprites';

export interface ChainCellLook {
  /**
   * How the item is shown:
   * - `open`: normally;
   * - `source`: normally, with a mark that it leads to its own chain;
   * - `wanted`: pale, because the window was opened for this item, but the player hasn't discovered
   *   it;
   * - `locked`: with a lock, because it is undiscovered and comes before the item for which the
   *   window was opened;
   * - `hidden`: under a cloth.
   */
  readonly face: 'open' | 'source' | 'wanted' | 'locked' | 'hidden';
  /**
   * Whether to mark this item, because the window was opened for it or the player has chosen it.
   */
  readonly isTarget?: boolean;
  /** Whether an arrow leads from this item to the next one in the same row. */
  readonly hasNextInRow?: boolean;
  /** Label of today's discount in the store, if there is one. */
  readonly bargain?: string | null;
}

export class ChainCell extends ChildView {
  private readonly parts = this.needs({
    picture: Sprite,
    shade: Node,
    cloth: Node,
    level: i18nLabel,
    producer: Node,
    chosen: Node,
    arrow: Node,
    bargain: Node,
    bargain_label: Label,
    not_found: Node,
    lock: Node,
    detail: Node,
    level_mark: Node,
  });
  private row: ItemRow | null = null;

  constructor(private readonly onClick: (row: ItemRow) => void) {
    super();
  }

  protected override onInit(): void {
    this.node.component(PLButton).onTouchEnd = () => {
      if (this.row) this.onClick(this.row);
      this.pulseOnce();
    };
    tween(this.parts.chosen)
      .to(0.5, { scale: 0.92 }, { easing: 'sineInOut' })
      .to(0.5, { scale: 1 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  update(row: ItemRow, look: ChainCellLook): void {
    const { face, isTarget = false, hasNextInRow = false, bargain } = look;
    const { picture, shade, cloth, level, producer, chosen, arrow } = this.parts;
    const { not_found, lock, detail, level_mark } = this.parts;
    this.row = row;
    const isSeen = face !== 'hidden';
    picture.node.active = isSeen;
    picture.node.opacity = face === 'wanted' ? 170 : 255;
    shade.active = isSeen;
    cloth.active = !isSeen;
    not_found.active = lock.active = face === 'locked';
    detail.active = face === 'source';
    level_mark.active = face !== 'source';
    level.params = [row.lv];
    producer.active =
      (face === 'open' || face === 'wanted') && ItemHelper.isProduceItemType(row.isCreator);
    fade(chosen, isTarget);
    arrow.active = hasNextInRow;
    this.parts.bargain.active = Boolean(bargain);
    this.parts.bargain_label.string = bargain ?? '';
    if (isSeen) showItem(picture, row.id);
  }

  private pulseOnce(): void {
    const { node } = this.parts.picture;
    tweens.stopAllOf(node);
    tween(node).to(0.08, { scale: 1.12 }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
