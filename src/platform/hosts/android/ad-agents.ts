import { registered } from '../../../engine';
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
}
