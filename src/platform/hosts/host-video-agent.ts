import { Logger } from '../../core/logger';
import { RewardAdSpot, type VideoEnd } from '../ads/ad-define';
import { AdSDKAgent } from '../ads/ad-sdk-agent';
import { adUnitOf, LOAD_PATIENCE, VIDEO_PATIENCE } from './ad-units';
import { within } from './host-call';

export interface RewardedVideo {
  load(): Promise<void>;
  /** Settles when the video covers the game. */
  show(): Promise<void>;
  onClose(listener: (result: { readonly isEnded: boolean }) => void): void;
  offClose(listener: (result: { readonly isEnded: boolean }) => void): void;
}

export interface VideoHost {
  createRewardedVideoAd(options: { readonly adUnitId: string }): RewardedVideo;
}

/** The videos of a mini-game or quick-game host. */
export abstract class HostVideoAgent extends AdSDKAgent {
  private readonly videos = new Map<string, RewardedVideo>();

  protected abstract host(): VideoHost;

  override onLoadAd(): void {
    this.videoOf(RewardAdSpot.VideoGetPower)
      .load()
      .catch((error) => Logger.info('No video is loaded ahead:', error));
  }

  async showRewardAd(spot: RewardAdSpot, onShown: () => void): Promise<VideoEnd> {
    const video = this.videoOf(spot);
    let onClose!: Parameters<RewardedVideo['onClose']>[0];
    const closed = new Promise<VideoEnd>((resolve) => {
      onClose = ({ isEnded }) => resolve(isEnded ? 'watched' : 'closed');
    });
    video.onClose(onClose);
    try {
      await within(LOAD_PATIENCE, video.load());
      await within(LOAD_PATIENCE, video.show());
      onShown();
      return await within(VIDEO_PATIENCE, closed);
    } catch (error) {
      Logger.info('The video failed:', error);
      return 'failed';
    } finally {
      video.offClose(onClose);
    }
  }

  private videoOf(spot: RewardAdSpot): RewardedVideo {
    const adUnitId = adUnitOf(spot);
    const video = this.videos.get(adUnitId) ?? this.host().createRewardedVideoAd({ adUnitId });
    this.videos.set(adUnitId, video);
    return video;
  }
}
