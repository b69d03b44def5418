import { tween, tweens } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { ChildView } from '../../ui';
import { fillTiles } from '../../ui/reward/reward-line';

/** Seconds between two tiles that pop in. */
const STAGGER = 0.06;

/** The rewards of an offer, on the tiles of the kit's `goodsRow`. */
export class GiftBoxGoods extends ChildView {
  showGoods(rewards: readonly pbMsg.RewardItem[]): void {
    const { node } = this;
    fillTiles(node, rewards);
    const shown = node.children.filter(({ active }) => active);
    const width = shown.reduce((sum, tile) => sum + tile.width * 1.1, 0);
    node.scale = Math.min(1, node.width / (width || 1));
  }

  popIn(): void {
    for (const [index, tile] of this.node.children.entries()) {
      for (const part of tile.children) {
        tweens.stopAllOf(part);
        tween(part.setScale(0))
          .delay(0.15 + index * STAGGER)
          .to(0.25, { scale: 1 }, { easing: 'backOut' })
          .start();
      }
    }
  }
}
