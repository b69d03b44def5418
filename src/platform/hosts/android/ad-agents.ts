import { registered } from '../../../engine';
import type { RewardAdSpot } from '../../ads/ad-define';
import { getAdUnitId } from '../ad-units';
import { NativeAdAgent } from '../native/native-ad-agent';

@registered('AdMpgSDKAgent')
export class AdMpgSDKAgent extends NativeAdAgent {
  constructor() {
    super('MpgAd');
  }
}

@registered('AdQHSDKAgent')
export class AdQHSDKAgent extends NativeAdAgent {
  constructor() {
    super('QHAd');
  }
}

@registered('AdTapTapSDKAgent')
export class AdTapTapSDKAgent extends NativeAdAgent {
  constructor() {
    super('TapTapAd');
  }

  /** This network identifies its ad units by numbers. A spot without an ad unit gets 0. */
  protected override getAdUnit(spot: RewardAdSpot): number {
    return Number(getAdUnitId(spot)) || 0;
  }
}
