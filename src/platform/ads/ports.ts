import { slot } from '../../core/port';
import type { RewardAdSpot, VideoEnd } from './ad-define';

/** The store's cards that give a video's reward without the video. */
export const skipAdCard = slot('skipAdCard', {
  isValid: (): boolean => false,
  /**
   * May offer one before a video; settles when that offer is gone, with false for a player who has turned to
   * something else before it came.
   */
  offer: async (): Promise<boolean> => true,
});

export type CouponAnswer = 'coupon' | 'video' | 'neither';

/** Where a video needs the player. Each promise settles when its window is gone. */
export const adWindows = slot('adWindows', {
  askCoupon: async (_spot: RewardAdSpot): Promise<CouponAnswer> => 'video',
  playStandInVideo: async (): Promise<VideoEnd> => 'failed',
});
