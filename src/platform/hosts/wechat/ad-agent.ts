/*
 * Lets the shared HostVideoAgent show its videos through WeChat's host object.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { wx } from './host';

@registered('AdWXSDKAgent')
export class AdWXSDKAgent extends HostVideoAgent {
  protected readonly host = wx;
}
