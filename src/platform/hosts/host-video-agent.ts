import { Logger } from '../../core/logger';
import { RewardAdSpot, type VideoEnd } from '../ads/ad-define';
import { AdSDKAgent } from '../ads/ad-sdk-agent';
import { getAdUnitId } from './ad-units';

/** Some hosts answer `load` and `show` by a promise, others only by the events. */
export interface RewardedVideo {
  load(): Promise<void> | undefined;
  /** Resolves when the video covers the game. */
  show(): Promise<void> | undefined;
  onLoad(listener: () => void): void;
  onError(listener: (failure: unknown) => void): void;
  /** A host where players can't leave a video early passes no result. */
  onClose(listener: (result?: { readonly isEnded?: boolean }) => void): void;
}

export interface VideoHost {
  createRewardedVideoAd(options: { readonly adUnitId: string }): RewardedVideo;
}

/** The host's video for one ad unit. */
class UnitVideo {
  private isLoaded = false;
  /** Whether the video is on the screen, or was shown and the host hasn't reported its end. */
  private isInUse = false;
  private onLoaded = (): void => {};
  /**
   * Whether the host answers calls by promises. Then its error events are ignored, because the
   * promise reports the same failure. An event may even be about the next video, while the player
   * is still watching this one.
   */
  private answersCalls = false;

  constructor(
    private readonly video: RewardedVideo,
    onEnd: (how: VideoEnd) => void,
  ) {
    video.onLoad(() => {
      // A host may report late that the video is loaded, when it is already on the screen. This
      // report is ignored, because it doesn't mean that the next video is ready.
      if (this.isInUse) return;
      this.isLoaded = true;
      this.onLoaded();
    });
    video.onError((error) => {
      Logger.info('The host reported that a video failed:', error);
      this.isLoaded = false;
      if (!this.answersCalls) onEnd('failed');
    });
    video.onClose((result) => {
      this.isLoaded = false;
      this.isInUse = false;
      onEnd(result?.isEnded === false ? 'closed' : 'watched');
    });
  }

  async load(): Promise<void> {
    this.isInUse = false;
    const answer = this.video.load();
    this.answersCalls = answer !== undefined;
    if (answer) return answer;
    if (this.isLoaded) return;
    await new Promise<void>((resolve) => {
      this.onLoaded = resolve;
    });
  }

  async startPlaying(): Promise<void> {
    // The video is used up from here on, even if the host never reports its end.
    this.isInUse = true;
    this.isLoaded = false;
    await this.video.show();
  }
}

/**
 * Plays the videos of a mini-game or quick-game host. Such a host shows one video at a time, but
 * doesn't say for which request. So the end of any video counts for the latest request.
 */
export abstract class HostVideoAgent extends AdSDKAgent {
  private readonly videos = new Map<string, UnitVideo>();
  /** Ends the latest request with the result of its video. */
  private endRequest: (how: VideoEnd) => void = () => {};
  /** The ad unit of the latest request. */
  private adUnitId = '';

  protected abstract host(): VideoHost;

  override onLoadAd(): void {
    this.load(getAdUnitId(RewardAdSpot.VideoGetPower)).catch((error) =>
      Logger.info('No video could be loaded in advance:', error),
    );
  }

  showRewardAd(
    spot: RewardAdSpot,
    onShown: () => void,
    isAwaited: () => boolean,
  ): Promise<VideoEnd> {
    this.endRequest('failed');
    this.adUnitId = getAdUnitId(spot);
    return new Promise((end) => {
      this.endRequest = end;
      // A video that was loaded too late must not appear over that of a newer request.
      this.loadAndShow(this.adUnitId, () => this.endRequest === end && isAwaited())
        .then(onShown)
        .catch((error) => {
          Logger.info('The video could not be shown:', error);
          end('failed');
        });
    });
  }

  private async loadAndShow(adUnitId: string, isWanted: () => boolean): Promise<void> {
    const video = await this.load(adUnitId);
    if (isWanted()) await video.startPlaying();
  }

  /** Loads the video of an ad unit. Also rejects on an old host without videos. */
  private async load(adUnitId: string): Promise<UnitVideo> {
    const video = this.videos.get(adUnitId) ?? this.create(adUnitId);
    await video.load();
    return video;
  }

  private create(adUnitId: string): UnitVideo {
    const video = new UnitVideo(this.host().createRewardedVideoAd({ adUnitId }), (how) => {
      // A video that is loaded in advance may fail while the player is watching another one.
      if (how !== 'failed' || adUnitId === this.adUnitId) this.endRequest(how);
    });
    this.videos.set(adUnitId, video);
    return video;
  }
}
