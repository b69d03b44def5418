import { Component, Label, type Node, registered, Sprite } from '../../engine';
import { decorateTypeOf } from '../../player/decorations';
import type { Reward } from './reward-define';
import { showReward } from './reward-manager';

/** A place for one reward in a window: its picture, and its number if there is a label for it. */
@registered('RewardImage')
export class RewardImage extends Component {
  /** The node of the picture; this one when it isn't set. */
  image: Node | null = null;

  /** `isBig` is for decorations only, which a preview shows at `bigScale`. */
  upImage(reward: Reward, isBig = false, bigScale = 1): void {
    if (decorateTypeOf(reward.type) !== undefined) this.sprite.node.scale = isBig ? bigScale : 1;
    void showReward(this.sprite, reward);
  }

  /** With its number, if it is more than one. */
  upOrgImage(reward: Reward, scale = 1, showCount = true): void {
    this.upImage(reward);
    this.sprite.node.scale = scale;
    const label = this.node.getComponentInChildren(Label);
    if (!label) return;
    // The amount of a decoration is the time that it lasts.
    label.node.active = showCount && reward.amount > 1 && decorateTypeOf(reward.type) === undefined;
    label.string = `×${reward.amount}`;
  }

  resetImage(): void {
    void showReward(this.sprite, null);
  }

  private get sprite(): Sprite {
    return (this.image ?? this.node).component(Sprite);
  }
}
