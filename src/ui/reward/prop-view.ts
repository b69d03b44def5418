import { Label, type Node, type Prefab, Sprite, setGrey } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { ChildView } from '../child-view';
import { RewardStyle } from './reward-define';
import { rewardAmountText } from './reward-icons';
import { setRewardPicture } from './reward-manager';

/** A tile that shows one reward. */
export class PropView extends ChildView {
  private readonly parts = this.needs({ icon: Sprite, amount: Label, tick: Sprite });

  updateWithPbData(reward: pbMsg.RewardItem): void {
    this.parts.amount.string = rewardAmountText(reward);
    void setRewardPicture(this.parts.icon, reward, RewardStyle.Box);
  }

  setTaken(isTaken: boolean): void {
    setGrey(this.parts.icon.node, isTaken);
    this.parts.tick.node.active = isTaken;
  }
}

/**
 * The tiles that were created for each layout node. They need no cleanup, because they listen to
 * nothing and are destroyed with the node.
 */
const tilesOf = new WeakMap<Node, PropView[]>();

/** Shows a tile for each reward in `layout`, and reuses the tiles that are already there. */
export function showRewardTiles(
  layout: Node,
  tile: Prefab,
  rewards: readonly pbMsg.RewardItem[],
  isTaken: boolean,
): void {
  const tiles = tilesOf.get(layout) ?? [];
  tilesOf.set(layout, tiles);
  for (const spare of tiles.slice(rewards.length)) spare.hide();
  for (const [index, reward] of rewards.entries()) {
    const view = tiles[index] ?? addTile(layout, tile);
    tiles[index] = view;
    view.show();
    view.updateWithPbData(reward);
    view.setTaken(isTaken);
  }
}

function addTile(layout: Node, tile: Prefab): PropView {
  const node = tile.instantiate();
  layout.addChild(node);
  const view = new PropView();
  view.bindNode(node);
  return view;
}
