/*
 * Plugs ByteDance's host object into the shared agent for video ads.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { tt } from './host';

@registered('AdTTSDKAgent')
export class AdTTSDKAgent extends HostVideoAgent {
  protected readonly host = tt;
}
