import type { BoardType } from '../../board/model/game-board-define';
import { Atlas, fade, Node, type Point, Prefab, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import type { TaskReward } from '../base-task';
import { GLIDE, isTile, RewardSign } from './reward-sign';

/**
 * Heights of rewards, including the gap below them: of a pill (a reward with its count), of a
 * single tile, and of tiles side by side.
 */
const PILL = 38;
const TILE = 56;
const SMALL_TILE = 43;
const TILE_IN_PREFAB = 68;

/** How far the rewards may rise above the awning. If they need more, they are scaled down. */
const RISE = 52;

/** The rewards on an order card: first those with a count, then single items. */
export class TaskRewards extends ChildView {
  /** The signs of the shown rewards, followed by unused ones. */
  private signs: readonly RewardSign[] = [];
  private readonly stack = new Node('stack');
  private height = 0;
  private readonly parts = this.needs({ task_reward: Prefab, common: Atlas });

  protected override onInit(): void {
    this.node.addChild(this.stack);
  }

  /** Screen position of the first reward, where the reward icons start to fly. */
  get firstIconPosition(): Point {
    return (this.signs[0] ?? this).node.worldPosition;
  }

  setRewards(rewards: readonly TaskReward[], board: BoardType): void {
    // The stars come last in an order's rewards, but players look for them first.
    const pills = rewards.filter((reward) => !isTile(reward)).reverse();
    const tiles = rewards.filter(isTile);
    const tile = tiles.length > 1 ? SMALL_TILE : TILE;
    const signs = this.getOrCreateSigns([...pills, ...tiles]);
    for (const { node } of this.signs.slice(signs.length)) fade(node, false);
    for (const [index, [reward, sign]] of signs.entries()) {
      const nth = index - pills.length;
      if (nth < 0) sign.moveTo({ x: 0, y: -(index + 0.5) * PILL, scale: 1 });
      else {
        const isAlone = nth === tiles.length - 1 && nth % 2 === 0;
        const x = isAlone ? 0 : ((nth % 2) - 0.5) * tile;
        const y = -pills.length * PILL - (Math.floor(nth / 2) + 0.5) * tile;
        sign.moveTo({ x, y, scale: tile / TILE_IN_PREFAB });
      }
      sign.setReward(reward, board);
    }
    this.height = pills.length * PILL + Math.ceil(tiles.length / 2) * tile;
  }

  /**
   * Shrinks and raises the rewards if necessary, so that they reach at most `maxDepth` below their
   * node. If the player can see them, this is animated and takes at least `minSeconds`.
   */
  fitHeight(maxDepth: number, minSeconds = 0): void {
    const { stack } = this;
    const time = Math.max(minSeconds, GLIDE);
    const scale = Math.min(1, (maxDepth + RISE) / (this.height || 1));
    const y = Math.max(0, this.height * scale - maxDepth);
    tweens.stopAllOf(stack);
    if (stack.wasVisibleLastFrame)
      tween(stack).to(time, { scale, y }, { easing: 'cubicOut' }).start();
    else stack.setScale(scale).y = y;
  }

  /**
   * Returns a sign (icon and count) for each reward. A reward that was already shown keeps its
   * sign, so that it doesn't blink when the rewards of an event appear or disappear next to it.
   */
  private getOrCreateSigns(rewards: readonly TaskReward[]): [TaskReward, RewardSign][] {
    const unused = new Set(this.signs);
    const take = (sign: RewardSign | undefined) => {
      if (sign) unused.delete(sign);
      return sign;
    };
    const kept = rewards.map((reward) =>
      take([...unused].find((sign) => sign.showsSameKind(reward))),
    );
    const signs = kept.map((sign) => sign ?? take([...unused][0]) ?? this.addSign());
    this.signs = [...signs, ...unused];
    return rewards.map((reward, index) => [reward, signs[index]!]);
  }

  private addSign(): RewardSign {
    const sign = this.addChildView(new RewardSign(this.parts.common));
    const node = this.parts.task_reward.instantiate();
    this.stack.addChild(node);
    sign.bindNode(node);
    return sign;
  }
}
