/*
 * Registers an ad agent that plays its videos through the shell's `ToBidAd` class.
 */
import { registered } from '../../../engine';
import { NativeAdAgent } from './native-ad-agent';

@registered('AdToBidSDKAgent')
export class AdToBidSDKAgent extends NativeAdAgent {
  constructor() {
    super('ToBidAd');
  }
}
