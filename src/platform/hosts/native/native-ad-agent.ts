import { Logger } from '../../../core/logger';
import type { RewardAdSpot, VideoEnd } from '../../ads/ad-define';
import { AdSDKAgent } from '../../ads/ad-sdk-agent';
import { adUnitOf, VIDEO_PATIENCE } from '../ad-units';
import { within } from '../host-call';
import { NativeManager, NativeRequest } from './native-manager';

/** Plays videos through a class of the shell. */
export abstract class NativeAdAgent extends AdSDKAgent {
  private readonly video: NativeRequest<{ readonly end: VideoEnd }>;
  private isStarted = false;

  constructor(private readonly className: string) {
    super();
    this.video = new NativeRequest(className, 'showVideoAd', 'AD_RESULT');
  }

  /** Not at the set-up: a network reads the device, and the player has not agreed to that by then. */
  override onLoadAd(): void {
    if (!this.isStarted) NativeManager.call(this.className, 'init', this.info.appId ?? '');
    this.isStarted = true;
  }

  async showRewardAd(spot: RewardAdSpot, onShown: () => void): Promise<VideoEnd> {
    this.onLoadAd();
    const stop = NativeManager.on('AD_SHOWN', onShown);
    try {
      const playing = this.video.send(JSON.stringify({ spot, id: adUnitOf(spot) || '0' }));
      return (await within(VIDEO_PATIENCE, playing)).end;
    } catch (error) {
      Logger.info(`The video failed: ${error}`);
      return 'failed';
    } finally {
      stop();
    }
  }
}
