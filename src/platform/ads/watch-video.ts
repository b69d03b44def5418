import { canPay, pay } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import type { RewardAdSpot } from './ad-define';
import { GameAdManager, refuseWithTip } from './game-ad-manager';
import { adWindows, skipAdCard } from './ports';

export interface VideoOptions {
  /** A player who has a video coupon is asked whether to spend it instead. */
  readonly takesCoupon?: boolean;
  /**
   * Asked when the video was watched or the coupon chosen: a reward that has become pointless costs
   * nothing. What can be had only once may have come by another video, which was begun when this one was late.
   */
  readonly isStillUseful?: () => boolean;
}

/**
 * Lets the player earn a reward by a video, a coupon or a skip-ad card, tells what goes wrong, and
 * returns whether it was earned. `grant` runs in the step that counts the video or takes the
 * coupon, so one save holds both. It also runs for a video that came up after the player was told of a
 * failure, and was watched all the same. A second tap earns nothing.
 */
export async function watchVideo(
  spot: RewardAdSpot,
  grant: () => void,
  { takesCoupon = false, isStillUseful = () => true }: VideoOptions = {},
): Promise<boolean> {
  const videos = GameAdManager.instance;
  if (videos.isWatching) return false;
  videos.isWatching = true;
  try {
    const hasChoice = takesCoupon && !skipAdCard.isValid() && canPay(ResourceType.Video, 1);
    const answer = hasChoice ? await adWindows.askCoupon(spot) : 'video';
    if (answer === 'video') return await videos.showRewardAd(spot, grant, isStillUseful);
    if (answer === 'neither') return false;
    if (!isStillUseful()) return refuseWithTip('ad_needless');
    if (!pay(ResourceType.Video, 1)) return false;
    grant();
    PlayerManager.sync();
    return true;
  } finally {
    videos.isWatching = false;
  }
}

/** As `watchVideo`, but returns what `grant` does, or nothing if the reward was not earned. */
export async function earnByVideo<Reward>(
  spot: RewardAdSpot,
  grant: () => Reward,
  options?: VideoOptions,
): Promise<Awaited<Reward> | undefined> {
  let reward: Reward | undefined;
  const take = () => {
    reward = grant();
  };
  await watchVideo(spot, take, options);
  return await reward;
}
