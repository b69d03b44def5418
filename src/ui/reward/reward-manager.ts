import { AssetsManager } from '../../core/assets/assets-manager';
import { BaseManager } from '../../core/base-manager';
import { Logger } from '../../core/logger';
import { type Atlas, type Frame, registered, type Sprite, timers } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { type Reward, RewardStyle, rewardPictures } from './reward-define';
import { rewardIcon, UNKNOWN } from './reward-icons';

const COMMON = 'gameassets/common-5/common';
/** Seconds for which a reward may stand there without a picture. */
const PATIENCE = 1;

/** Finds the picture of any reward. */
@registered('RewardManager')
export class RewardManager extends BaseManager {
  private static common: Promise<Atlas> | null = null;

  /** Cached for the whole game: there is always something that needs it. */
  static loadCommonAtlas(): Promise<Atlas> {
    RewardManager.common ??= AssetsManager.instance.loadAtlasAsync(COMMON).catch((error) => {
      RewardManager.common = null;
      throw error;
    });
    return RewardManager.common;
  }

  /** Never fails: what has no picture is a wrapped gift. */
  static async loadFrame(reward: Reward, style?: RewardStyle): Promise<Frame | null> {
    try {
      const own = reward.itemId && (await rewardPictures[reward.type]?.(reward));
      if (own) return own;
    } catch (error) {
      Logger.info(`The picture of ${reward.itemId} did not come: ${error}`);
    }
    return RewardManager.loadCommonFrame(reward, style);
  }

  /** For those who can't wait for `picture`: while it is late, it is a wrapped gift too. */
  static async loadFrameSoon(
    reward: Reward,
    style?: RewardStyle,
    picture = RewardManager.loadFrame(reward, style),
  ): Promise<Frame | null> {
    return (await timers.atMost(PATIENCE, picture)) ?? RewardManager.loadCommonFrame(reward, style);
  }

  /** Funds open with a first reward that only stands for the fund itself. */
  static isHidden({ type, itemId }: Reward): boolean {
    return hidden[type] === itemId;
  }

  override onDestroy(): void {
    RewardManager.common = null;
  }

  private static async loadCommonFrame(reward: Reward, style?: RewardStyle): Promise<Frame | null> {
    const atlas = await RewardManager.loadCommonAtlas().catch(() => null);
    return atlas?.frame(rewardIcon(reward, style) ?? UNKNOWN) ?? null;
  }
}

const hidden: Readonly<Partial<Record<number, string>>> = {
  [pbMsg.EnRewardType.REWARD_TYPE_GROWTH_FUND]: '170012',
  [pbMsg.EnRewardType.REWARD_TYPE_LIFELONG__FUND]: '170016',
};

/** What each sprite is to show: a picture that comes late must not replace a later one. */
const wanted = new WeakMap<Sprite, Reward | null>();

/** Empties the sprite until another picture is there. One of a kind has no number, so it is no heap. */
export async function showReward(
  sprite: Sprite,
  reward: Reward | null,
  style = reward?.amount === 1 ? RewardStyle.Box : undefined,
): Promise<void> {
  if (!reward || !wanted.has(sprite)) sprite.frame = null;
  wanted.set(sprite, reward);
  if (!reward) return;
  const put = (frame: Frame | null): void => {
    if (sprite.isValid && wanted.get(sprite) === reward) sprite.frame = frame;
  };
  // What is loaded is there by then: emptied at once, it would blink whenever its window is refreshed.
  const emptying = timers.nextFrame(() => put(null));
  const picture = RewardManager.loadFrame(reward, style);
  const first = await RewardManager.loadFrameSoon(reward, style, picture);
  timers.cancel(emptying);
  put(first);
  put(await picture);
}
