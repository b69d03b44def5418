import { SDKAgent } from '../sdk-agent';
import type { AdChannel } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';

/** Plays the videos of one ad network. */
export abstract class AdSDKAgent extends SDKAgent<AdChannel> {
  /**
   * Whether a video keeps touches away from the game, so that a touch of the game means that the
   * video is gone.
   */
  readonly coversGame: boolean = true;

  /**
   * Plays a video, and returns how it ended. Calls `onShown` when the loading indicator can
   * disappear, usually because the video covers the game. `isAwaited` returns false when the player
   * is already back in the game. A video that hasn't started by then should not start any more.
   */
  abstract showRewardAd(
    spot: RewardAdSpot,
    onShown: () => void,
    isAwaited: () => boolean,
  ): Promise<VideoEnd>;

  /** Always true, because a missing video is loaded when it is to be shown. */
  isRewardAdReady(_spot: RewardAdSpot): boolean {
    return true;
  }
  /** Loads a video in advance. */
  onLoadAd(): void {}
}
