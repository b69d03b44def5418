import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { BaseManager } from '../../core/base-manager';
import { Logger } from '../../core/logger';
import { type Atlas, clock, type Frame, registered, type Sprite, timers } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { crossfadeFrame, setFrameAndFadeInIfLate } from '../change-frame';
import { type Reward, RewardStyle, rewardPictures } from './reward-define';
import { rewardIconName, UNKNOWN } from './reward-icons';

const COMMON = 'gameassets/common-5/common';
/** Seconds to wait for a reward's own picture. After that, a common picture takes its place. */
const PICTURE_TIMEOUT = 1;

/** Finds the picture of any reward. */
@registered('RewardManager')
export class RewardManager extends BaseManager {
  private static common: Promise<Atlas> | null = null;

  /**
   * Returns the atlas with the common pictures. It stays loaded as long as the game runs, because
   * something always needs it.
   */
  static loadCommonAtlas(): Promise<Atlas> {
    RewardManager.common ??= AssetsManager.instance.loadAtlasAsync(COMMON).catch((error) => {
      RewardManager.common = null;
      throw error;
    });
    return RewardManager.common;
  }

  /** Returns the reward's own picture, or null if the reward looks like all others of its type. */
  static async loadOwnFrame(reward: Reward): Promise<Frame | null> {
    return (reward.itemId && (await rewardPictures[reward.type]?.(reward))) || null;
  }

  /**
   * Returns the reward's own picture. If there is none, or it loads too slowly, the result is the
   * common picture of the reward's type or a wrapped gift. Never rejects.
   */
  static async loadFrameOrFallback(
    reward: Reward,
    style?: RewardStyle,
    own = RewardManager.loadOwnFrame(reward),
  ): Promise<Frame | null> {
    const picture = await timers.withTimeout(PICTURE_TIMEOUT, own).catch((error) => {
      Logger.info(
        `The reward ${reward.itemId} shows a common picture, because its own did not load: ${error}`,
      );
      return null;
    });
    return picture ?? RewardManager.loadCommonFrame(reward, style);
  }

  /**
   * Whether windows leave out this reward. This is the case for the first reward of a fund, which
   * only represents the fund itself.
   */
  static isHidden({ type, itemId }: Reward): boolean {
    return hidden[type] === itemId;
  }

  override onDestroy(): void {
    RewardManager.common = null;
  }

  private static async loadCommonFrame(reward: Reward, style?: RewardStyle): Promise<Frame | null> {
    const atlas = await RewardManager.loadCommonAtlas().catch(() => null);
    return atlas?.frame(rewardIconName(reward, style) ?? UNKNOWN) ?? null;
  }
}

const hidden: Readonly<Partial<Record<number, string>>> = {
  [pbMsg.EnRewardType.REWARD_TYPE_GROWTH_FUND]: '170012',
  [pbMsg.EnRewardType.REWARD_TYPE_LIFELONG__FUND]: '170016',
};

/**
 * The reward that each sprite should show. If the picture of an earlier reward arrives late, it is
 * compared with this and ignored.
 */
const wanted = new WeakMap<Sprite, Reward | null>();

export const rewardShownOn = (sprite: Sprite): Reward | null => wanted.get(sprite) ?? null;

/**
 * Shows the reward's picture on the sprite, which is empty until the picture has loaded. By
 * default, an amount of one is drawn as a single piece instead of a heap.
 */
export async function setRewardPicture(
  sprite: Sprite,
  reward: Reward | null,
  style = reward?.amount === 1 ? RewardStyle.Box : undefined,
): Promise<void> {
  if (!reward || !wanted.has(sprite)) sprite.frame = null;
  wanted.set(sprite, reward);
  if (!reward) return;
  const asked = clock.drawSteps;
  const isWanted = () => sprite.isValid && wanted.get(sprite) === reward;
  const put = (frame: Frame | null): void => {
    if (isWanted()) setFrameAndFadeInIfLate(sprite, frame, asked);
  };
  // Empties the sprite only in the next frame, because a picture that is already loaded arrives
  // before that. If the sprite were emptied at once, it would blink whenever its window is
  // refreshed.
  const emptying = timers.nextFrame(() => put(null));
  const load = () => RewardManager.loadOwnFrame(reward);
  const own = retryLoadWhileWanted(`The picture of ${reward.itemId}`, load, isWanted);
  const first = await RewardManager.loadFrameOrFallback(reward, style, own);
  timers.cancel(emptying);
  put(first);
  const late = await own;
  if (late && isWanted()) crossfadeFrame(sprite, late);
}
