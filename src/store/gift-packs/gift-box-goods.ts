import { Layout, tween, tweens } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { ChildView } from '../../ui';
import { fillRewardTiles } from '../../ui/reward/reward-line';

/** Seconds after which the next tile pops in. */
const POP_INTERVAL = 0.06;
/**
 * Maximum number of tiles in a single row. More tiles are split into two rows, because they can
 * then be larger.
 */
const MAX_IN_ROW = 7;

/** Shows the rewards of an offer on the tiles of the kit's `goodsRow`. */
export class GiftBoxGoods extends ChildView {
  showGoods(rewards: readonly pbMsg.RewardItem[]): void {
    const { node } = this;
    fillRewardTiles(node, rewards);
    const layout = node.component(Layout);
    const { length: count } = node.children.filter(({ active }) => active);
    const { width: size = 1 } = node.children[0] ?? {};
    const rows = count > MAX_IN_ROW ? 2 : 1;
    layout.columns = Math.ceil(count / rows);
    const width = layout.columns * (size + layout.spacingX);
    const height = rows * (size + layout.spacingY) - layout.spacingY;
    node.scale = Math.min(1, node.width / (width || 1), node.height / height);
  }

  popIn(): void {
    for (const [index, tile] of this.node.children.entries()) {
      for (const part of tile.children) {
        tweens.stopAllOf(part);
        tween(part.setScale(0))
          .delay(0.15 + index * POP_INTERVAL)
          .to(0.25, { scale: 1 }, { easing: 'backOut' })
          .start();
      }
    }
  }
}
