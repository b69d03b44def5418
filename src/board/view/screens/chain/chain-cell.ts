import { i18nLabel } from '../../../../core/i18n-label';
import { fade, Label, Node, Sprite, tween, tweens } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { showItem } from '../../../model/item-sprites';

export interface ChainCellLook {
  /**
   * - `open`: the item as it is;
   * - `source`: the same, with a mark that it leads to its own chain;
   * - `wanted`: asked about, but never made;
   * - `locked`: never made, but on the way to the one that was asked about;
   * - `hidden`: under cloth.
   */
  readonly face: 'open' | 'source' | 'wanted' | 'locked' | 'hidden';
  /** The player asked about it, or chose it. */
  readonly isTarget?: boolean;
  /** Another item of the chain follows it in the same row. */
  readonly hasNextInRow?: boolean;
  /** What the store says of it today. */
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
      this.hop();
    };
  }

  update(row: ItemRow, look: ChainCellLook): void {
    const { face, isTarget = false, hasNextInRow: leadsOn = false, bargain } = look;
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
    arrow.active = leadsOn;
    this.parts.bargain.active = Boolean(bargain);
    this.parts.bargain_label.string = bargain ?? '';
    if (isSeen) showItem(picture, row.id);
  }

  private hop(): void {
    const { node } = this.parts.picture;
    tweens.stopAllOf(node);
    tween(node).to(0.08, { scale: 1.12 }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
