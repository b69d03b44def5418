import { SDKAgent } from '../sdk-agent';
import type { AdChannel } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';

/** Plays the videos of one ad network. */
export abstract class AdSDKAgent extends SDKAgent<AdChannel> {
  /** False where a touch of the video is one of the game. */
  readonly coversGame: boolean = true;

  /**
   * Calls `onShown` when the video covers the game, or needs no loading indicator any more. Once
   * `isAwaited` says no, the player is back in the game: a video that can still be held back is.
   */
  abstract showRewardAd(
    spot: RewardAdSpot,
    onShown: () => void,
    isAwaited: () => boolean,
  ): Promise<VideoEnd>;

  isRewardAdReady(_spot: RewardAdSpot): boolean {
    return true;
  }
  /** Loads a video ahead. */
  onLoadAd(): void {}
}
