import { Logger } from '../../../core/logger';
import type { RewardAdSpot, VideoEnd } from '../../ads/ad-define';
import { AdSDKAgent } from '../../ads/ad-sdk-agent';
import { adUnitOf, LOAD_PATIENCE, VIDEO_PATIENCE } from '../ad-units';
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
    let stop = (): void => {};
    const shown = new Promise((resolve) => {
      stop = NativeManager.on('AD_SHOWN', resolve);
    });
    try {
      const playing = this.video.send(JSON.stringify({ spot, id: adUnitOf(spot) || '0' }));
      await within(LOAD_PATIENCE, Promise.race([shown, playing]));
      onShown();
      return (await within(VIDEO_PATIENCE, playing)).end;
    } catch (error) {
      Logger.info(`The video failed: ${error}`);
      // One that came up after all would be watched for nothing.
      NativeManager.call(this.className, 'cancelVideoAd');
      return 'failed';
    } finally {
      stop();
    }
  }
}
