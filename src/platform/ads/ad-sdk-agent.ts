import { SDKAgent } from '../sdk-agent';
import type { AdChannel } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';

/** Plays the videos of one ad network. */
export abstract class AdSDKAgent extends SDKAgent<AdChannel> {
  /** Calls `onShown` when the video covers the game, or needs no loading indicator any more. */
  abstract showRewardAd(spot: RewardAdSpot, onShown: () => void): Promise<VideoEnd>;

  isRewardAdReady(_spot: RewardAdSpot): boolean {
    return true;
  }
  /** Loads a video ahead. */
  onLoadAd(): void {}
}
