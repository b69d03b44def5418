import { i18nLabel } from '../../../../core/i18n-label';
import { Label, Node, Sprite, tween, tweens } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { ItemHelper, type ItemRow } from '../../../model/item-helper';
import { withItemFrame } from '../../../model/item-sprites';
import { player } from '../../../model/ports';

export interface ChainCellLook {
  /** The player asked about it, or chose it. */
  readonly isTarget?: boolean;
  /** It is seen, known or not. */
  readonly isOpen?: boolean;
  /** Another thing of the chain follows it in the same row. */
  readonly leadsOn?: boolean;
  /** What the store says of it today. */
  readonly bargain?: string | null;
}

/** A thing of a chain; what the player has never had lies under cloth. */
export class ChainCell extends ChildView {
  private readonly parts = this.needs({
    ...{ picture: Sprite, shade: Node, cloth: Node, level: i18nLabel, producer: Node },
    ...{ chosen: Node, arrow: Node, bargain: Node, bargain_label: Label },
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
    const { isTarget = false, leadsOn = false, isOpen = false, bargain } = look;
    const { picture, shade, cloth, level, producer, chosen, arrow } = this.parts;
    this.row = row;
    const isKnown = isOpen || player.hasDiscovered(row.id);
    const isSeen = isKnown || isTarget;
    picture.node.active = isSeen;
    picture.node.opacity = isKnown ? 255 : 170;
    shade.active = isSeen;
    cloth.active = !isSeen;
    level.params = [row.lv];
    producer.active = isSeen && ItemHelper.isProduceItemType(row.isCreator);
    chosen.active = isTarget;
    arrow.active = leadsOn;
    this.parts.bargain.active = Boolean(bargain);
    this.parts.bargain_label.string = bargain ?? '';
    if (!isSeen) return;
    withItemFrame(row.id, (frame) => {
      if (this.row === row) picture.frame = frame;
    });
  }

  private hop(): void {
    const { node } = this.parts.picture;
    tweens.stopAllOf(node);
    tween(node).to(0.08, { scale: 1.12 }).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
