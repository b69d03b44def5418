import { canPay, payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import type { RewardAdSpot } from './ad-define';
import { GameAdManager, refuseWithTip } from './game-ad-manager';
import { adWindows, skipAdCard, videoRequested } from './ports';

export interface VideoOptions {
  /** Whether a player who has a video coupon is asked to spend it instead. */
  readonly takesCoupon?: boolean;
  /**
   * Whether the reward still makes sense. Called when the video was watched or the coupon chosen,
   * so that a pointless reward costs nothing. For example, a late video may end after another video
   * has already earned a reward that players get only once.
   */
  readonly isStillUseful?: () => boolean;
}

/**
 * Lets the player earn a reward by a video, a coupon or a skip-ad card. Returns whether it was
 * earned, and tells the player what goes wrong. A second tap while this is under way earns nothing.
 *
 * `grant` runs immediately after the video is counted or the coupon is taken, so one save contains
 * both. It also runs if a video appears only after the player was told of a failure, and they still
 * watch it to its end.
 */
export async function earnByVideoOrCoupon(
  spot: RewardAdSpot,
  grant: () => void,
  { takesCoupon = false, isStillUseful = () => true }: VideoOptions = {},
): Promise<boolean> {
  const videos = GameAdManager.instance;
  if (videos.isWatching) return false;
  videos.isWatching = true;
  videoRequested.emit();
  try {
    const hasChoice = takesCoupon && !skipAdCard.isValid() && canPay(ResourceType.Video, 1);
    const answer = hasChoice ? await adWindows.askVideoOrCoupon(spot) : 'video';
    if (answer === 'video') return await videos.showRewardAd(spot, grant, isStillUseful);
    if (answer === 'neither') return false;
    if (!isStillUseful()) return refuseWithTip('ad_needless');
    if (!payOrExplain(ResourceType.Video, 1)) return false;
    grant();
    PlayerManager.sync();
    return true;
  } finally {
    videos.isWatching = false;
  }
}

/**
 * Does the same as `earnByVideoOrCoupon`, but never takes a coupon. Returns the result of `grant`,
 * or undefined if the reward was not earned.
 */
export async function earnByVideo<Reward>(
  spot: RewardAdSpot,
  grant: () => Reward,
  options?: Omit<VideoOptions, 'takesCoupon'>,
): Promise<Awaited<Reward> | undefined> {
  let reward: Reward | undefined;
  const take = () => {
    reward = grant();
  };
  await earnByVideoOrCoupon(spot, take, options);
  return await reward;
}
