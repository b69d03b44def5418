import { Label, type Node, Sprite } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { showReward } from '../../../ui/reward/reward-manager';

/** Fills a tile whose first two children are its picture and its amount. */
export function showOnTile(tile: Node, reward: pbMsg.RewardItem | undefined): void {
  const [icon, amount] = tile.children as readonly [Node, Node];
  void showReward(icon.component(Sprite), reward ?? null);
  amount.component(Label).string = reward ? `×${reward.amount}` : '';
}
