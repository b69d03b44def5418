import { Logger } from '../../core/logger';
import { RewardAdSpot, type VideoEnd } from '../ads/ad-define';
import { AdSDKAgent } from '../ads/ad-sdk-agent';
import { getAdUnitId } from './ad-units';

/** Some hosts answer both calls by a promise, others only by the events. */
export interface RewardedVideo {
  load(): Promise<void> | undefined;
  /** Settles when the video covers the game. */
  show(): Promise<void> | undefined;
  onLoad(listener: () => void): void;
  onError(listener: (failure: unknown) => void): void;
  /** A host without a way to leave early tells nothing. */
  onClose(listener: (result?: { readonly isEnded?: boolean }) => void): void;
}

export interface VideoHost {
  createRewardedVideoAd(options: { readonly adUnitId: string }): RewardedVideo;
}

/** The video of one ad unit. */
class UnitVideo {
  private isLoaded = false;
  /** On the screen, or it was there last. */
  private isInUse = false;
  private onLoaded = (): void => {};
  /** The host answers calls, so an event tells nothing new: it may be of the next video, while one is watched. */
  private answersCalls = false;

  constructor(
    private readonly video: RewardedVideo,
    onEnd: (how: VideoEnd) => void,
  ) {
    video.onLoad(() => {
      // Who asks for one that is there already may hear of it only when it is on the screen.
      if (this.isInUse) return;
      this.isLoaded = true;
      this.onLoaded();
    });
    video.onError((error) => {
      Logger.info('The host tells of a failed video:', error);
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

  async show(): Promise<void> {
    // Also where the host never tells of its end.
    this.isInUse = true;
    this.isLoaded = false;
    await this.video.show();
  }
}

/**
 * The videos of a mini-game or quick-game host. It has one screen, and doesn't say for whom it shows
 * what: so the latest request gets whatever is watched.
 */
export abstract class HostVideoAgent extends AdSDKAgent {
  private readonly videos = new Map<string, UnitVideo>();
  /** Ends the latest request. */
  private endRequest: (how: VideoEnd) => void = () => {};
  /** The ad unit of that request. */
  private adUnitId = '';

  protected abstract host(): VideoHost;

  override onLoadAd(): void {
    this.load(getAdUnitId(RewardAdSpot.VideoGetPower)).catch((error) =>
      Logger.info('No video is loaded ahead:', error),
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
      // A second one would come up over the first.
      this.show(this.adUnitId, () => this.endRequest === end && isAwaited())
        .then(onShown)
        .catch((error) => {
          Logger.info('The video failed:', error);
          end('failed');
        });
    });
  }

  private async show(adUnitId: string, isWanted: () => boolean): Promise<void> {
    const video = await this.load(adUnitId);
    if (isWanted()) await video.show();
  }

  /** Rejects also where an old host has no videos. */
  private async load(adUnitId: string): Promise<UnitVideo> {
    const video = this.videos.get(adUnitId) ?? this.create(adUnitId);
    await video.load();
    return video;
  }

  private create(adUnitId: string): UnitVideo {
    const video = new UnitVideo(this.host().createRewardedVideoAd({ adUnitId }), (how) => {
      // One that was to be loaded ahead may fail while another is watched.
      if (how !== 'failed' || adUnitId === this.adUnitId) this.endRequest(how);
    });
    this.videos.set(adUnitId, video);
    return video;
  }
}
