import type { RewardAdSpot, VideoEnd } from '../../ads/ad-define';
import { AdSDKAgent } from '../../ads/ad-sdk-agent';
import { getAdUnitId } from '../ad-units';
import { NativeManager, NativeRequest, type NativeValue } from './native-manager';

/** Plays videos through a class of the native shell. */
export abstract class NativeAdAgent extends AdSDKAgent {
  private readonly video: NativeRequest<{ readonly end: VideoEnd }>;
  private isStarted = false;

  constructor(private readonly className: string) {
    super();
    this.video = new NativeRequest(className, 'showVideoAd', 'AD_RESULT');
  }

  /**
   * Starts the ad network. This can't happen at the setup, because the network reads data of the
   * device, and the player hasn't agreed to that by then.
   */
  override onLoadAd(): void {
    if (!this.isStarted) NativeManager.call(this.className, 'init', this.info.appId ?? '');
    this.isStarted = true;
  }

  async showRewardAd(spot: RewardAdSpot, onShown: () => void): Promise<VideoEnd> {
    this.onLoadAd();
    const stop = NativeManager.on('AD_SHOWN', onShown);
    const request = JSON.stringify({ spot, id: this.getAdUnit(spot) });
    return (await this.video.send(request).finally(stop)).end;
  }

  protected getAdUnit(spot: RewardAdSpot): NativeValue {
    return getAdUnitId(spot);
  }
}
