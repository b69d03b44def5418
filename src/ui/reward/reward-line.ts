import { Label, type Node, type Prefab, Sprite } from '../../engine';
import { type Reward, RewardStyle } from './reward-define';
import { rewardAmountText } from './reward-icons';
import { setRewardPicture } from './reward-manager';

/**
 * Replaces the contents of `line` with the rewards, side by side and as large as the line's size
 * allows. `icon` is a prefab made with the kit's `rewardIcon`.
 */
export function lineUpRewards(line: Node, icon: Prefab, rewards: readonly Reward[]): void {
  line.destroyAllChildren();
  for (const [index, reward] of rewards.entries()) {
    const node = icon.instantiate();
    const step = Math.min(line.height, line.width / rewards.length);
    line.addChild(node);
    node.setPosition((index - (rewards.length - 1) / 2) * step, 0).setScale(step / node.width);

    const value = node.child('value').component(Label);
    value.string = rewardAmountText(reward);
    value.node.active = value.string !== '';
    void setRewardPicture(node.child('icon').component(Sprite), reward, RewardStyle.Box);
  }
}

/** Fills the tiles that the row's prefab already contains, and hides those that aren't needed. */
export function fillRewardTiles(tileRow: Node, rewards: readonly Reward[]): void {
  for (const [index, tile] of tileRow.children.entries()) {
    tile.active = index < rewards.length;
    fillRewardTile(tile, rewards[index]);
  }
}

/**
 * Shows a reward on a tile that was made with the kit's `rewardTile`. The tile's first two children
 * are the picture and the amount.
 */
export function fillRewardTile(tile: Node, reward: Reward | undefined): void {
  const [icon, amount] = tile.children as readonly [Node, Node];
  void setRewardPicture(icon.component(Sprite), reward ?? null);
  amount.component(Label).string = reward ? rewardAmountText(reward) : '';
}
