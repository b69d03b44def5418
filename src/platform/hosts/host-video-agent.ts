import { Logger } from '../../core/logger';
import { RewardAdSpot, type VideoEnd } from '../ads/ad-define';
import { AdSDKAgent } from '../ads/ad-sdk-agent';
import { adUnitOf } from './ad-units';

export interface RewardedVideo {
  load(): Promise<void>;
  /** Settles when the video covers the game. */
  show(): Promise<void>;
  /** A host without a way to leave early tells nothing. */
  onClose(listener: (result?: { readonly isEnded?: boolean }) => void): void;
}

export interface VideoHost {
  createRewardedVideoAd(options: { readonly adUnitId: string }): RewardedVideo;
}

/**
 * The videos of a mini-game or quick-game host. It has one screen, and doesn't say for whom it shows
 * what: so the latest request gets whatever is watched.
 */
export abstract class HostVideoAgent extends AdSDKAgent {
  private readonly videos = new Map<string, RewardedVideo>();
  /** Ends the latest request. */
  private end: (how: VideoEnd) => void = () => {};

  protected abstract host(): VideoHost;

  override onLoadAd(): void {
    this.videoOf(RewardAdSpot.VideoGetPower)
      .load()
      .catch((error) => Logger.info('No video is loaded ahead:', error));
  }

  showRewardAd(
    spot: RewardAdSpot,
    onShown: () => void,
    isAwaited: () => boolean,
  ): Promise<VideoEnd> {
    this.end('failed');
    return new Promise((end) => {
      this.end = end;
      // A second one would come up over the first.
      this.show(this.videoOf(spot), () => this.end === end && isAwaited())
        .then(onShown)
        .catch((error) => {
          Logger.info('The video failed:', error);
          end('failed');
        });
    });
  }

  private async show(video: RewardedVideo, isWanted: () => boolean): Promise<void> {
    await video.load();
    if (isWanted()) await video.show();
  }

  private videoOf(spot: RewardAdSpot): RewardedVideo {
    const adUnitId = adUnitOf(spot);
    const known = this.videos.get(adUnitId);
    if (known) return known;
    const video = this.host().createRewardedVideoAd({ adUnitId });
    video.onClose((result) => this.end(result?.isEnded === false ? 'closed' : 'watched'));
    this.videos.set(adUnitId, video);
    return video;
  }
}
