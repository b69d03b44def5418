import { registered } from '../../../engine';
import type { RewardAdSpot, VideoEnd } from '../../ads/ad-define';
import { AdSDKAgent } from '../../ads/ad-sdk-agent';
import { adWindows } from '../../ads/ports';

/**
 * The browser's stand-in for an ad network. Its video is a few seconds of the game's own pictures.
 */
@registered('AdDefaultSDKAgent')
export class AdDefaultSDKAgent extends AdSDKAgent {
  override readonly coversGame = false;

  showRewardAd(_spot: RewardAdSpot, onShown: () => void): Promise<VideoEnd> {
    onShown();
    return adWindows.playStandInVideo();
  }
}
