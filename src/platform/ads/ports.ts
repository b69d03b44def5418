import { hook, slot } from '../../core/port';
import type { RewardAdSpot, VideoEnd } from './ad-define';

/** The store's skip-ad cards, which give a video's reward without the video. */
export const skipAdCard = slot('skipAdCard', {
  isValid: (): boolean => false,
  /**
   * May offer a skip-ad card before a video. Resolves when that offer is closed. The result is
   * false if the player turned to something else before the offer appeared.
   */
  offer: async (): Promise<boolean> => true,
});

/**
 * Called when the player has asked for a video, before anything covers the game. From then on,
 * `GameAdManager.isWatching` is true until the video is over, or until the player has decided
 * against it.
 */
export const videoRequested = hook('ads.videoRequested');

export type CouponAnswer = 'coupon' | 'video' | 'neither';

/**
 * Windows that may open when the player wants to watch a video. Each promise resolves when its
 * window is closed.
 */
export const adWindows = slot('adWindows', {
  askVideoOrCoupon: async (_spot: RewardAdSpot): Promise<CouponAnswer> => 'video',
  playStandInVideo: async (): Promise<VideoEnd> => 'failed',
});
