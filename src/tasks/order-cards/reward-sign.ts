import type { BoardType } from '../../board/model/game-board-define';
import { requestItemFrame } from '../../board/model/item-sprites';
import { Logger } from '../../core/logger';
import {
  type Atlas,
  type Frame,
  fade,
  fadeInNewContent,
  Label,
  Node,
  Sprite,
  type Tween,
  tween,
} from '../../engine';
import { ChildView, setFrameAndFadeInIfLate } from '../../ui';
import type { TaskReward } from '../base-task';
import { rewardKinds } from '../reward-kinds';

/** Seconds in which the rewards move when another one appears or disappears. */
export const GLIDE = 0.15;

/**
 * Whether the reward is shown as a tile. A single item needs no count, so its picture can be
 * larger.
 */
export const isTile = ({ goodId, count }: TaskReward): boolean =>
  goodId !== undefined && count === 1;

interface Place {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
}

/** The icon and count of one reward on an order card. */
export class RewardSign extends ChildView {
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
