import type { BoardType } from '../../board/model/game-board-define';
import { requestItemFrame } from '../../board/model/item-sprites';
import { Logger } from '../../core/logger';
import {
  Atlas,
  type Frame,
  fade,
  fadeInNewContent,
  Label,
  Node,
  type Point,
  Prefab,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import { ChildView, setFrameAndFadeInIfLate } from '../../ui';
import type { TaskReward } from '../base-task';
import { rewardKinds } from '../reward-kinds';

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

/** Seconds in which the rewards move when another one appears or disappears. */
const GLIDE = 0.15;

/**
 * Whether the reward is shown as a tile. A single item needs no count, so its picture can be
 * larger.
 */
const isTile = ({ goodId, count }: TaskReward): boolean => goodId !== undefined && count === 1;

/** The rewards on an order card: first those with a count, then single items. */
export class TaskRewards extends ChildView {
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
    for (const sign of unused) fade(sign.node, false);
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

interface Place {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
}

class RewardSign extends ChildView {
  private reward: TaskReward | null = null;
  private way: Tween | null = null;
  private readonly parts = this.needs({
    pill: Node,
    pill_icon: Sprite,
    count: Label,
    tile: Node,
    tile_icon: Sprite,
  });

  constructor(private readonly common: Atlas) {
    super();
  }

  showsSameKind(reward: TaskReward): boolean {
    const { reward: own } = this;
    return (
      own?.type === reward.type && own.goodId === reward.goodId && isTile(own) === isTile(reward)
    );
  }

  /**
   * Moves the sign to this place. The sign glides there if the player can see it, and otherwise
   * jumps.
   */
  moveTo(place: Place): void {
    const { node } = this;
    this.way?.stop();
    if (node.wasVisibleLastFrame)
      this.way = tween(node).to(GLIDE, place, { easing: 'sineOut' }).start();
    else Object.assign(node, place);
  }

  setReward(reward: TaskReward, board: BoardType): void {
    const { pill, pill_icon, count, tile, tile_icon } = this.parts;
    const isSame = this.showsSameKind(reward);
    this.reward = reward;
    fade(this.node, true);
    if (!isSame) fadeInNewContent(this.node);
    tile.active = isTile(reward);
    pill.active = !tile.active;
    count.string = `×${reward.count}`;
    const setFrame = (frame: Frame | null, isLate = false) => {
      if (this.reward !== reward) return;
      const icon = tile.active ? tile_icon : pill_icon;
      if (isLate) setFrameAndFadeInIfLate(icon, frame);
      else icon.frame = frame;
    };
    // Keeps the picture if the reward is the same, because it would otherwise blink each time that
    // the strip changes.
    if (!isSame) setFrame(null);
    const picture = rewardKinds[reward.type]?.picture?.(reward, board);
    if (typeof picture === 'string') setFrame(this.common.frame(picture));
    else if (picture) {
      const arrive = (frame: Frame | null) => setFrame(frame, true);
      picture.then(arrive, (error) =>
        Logger.warn(`The icon of a reward can't be loaded: ${error}`),
      );
    } else if (reward.goodId) requestItemFrame(reward.goodId, setFrame);
  }
}
