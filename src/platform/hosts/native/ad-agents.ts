/*
 * Loading this module registers two ad agents, which differ only in the shell class that
 * `NativeAdAgent` calls.
 */
import { registered } from '../../../engine';
import { NativeAdAgent } from './native-ad-agent';

@registered('AdToBidSDKAgent')
export class AdToBidSDKAgent extends NativeAdAgent {
  constructor() {
    super('ToBidAd');
  }
}

@registered('AdTopOnSDKAgent')
export class AdTopOnSDKAgent extends NativeAdAgent {
  constructor() {
    super('TopOnAd');
  }
}
