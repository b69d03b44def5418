/*
 * Lets the shared HostVideoAgent show its videos through Vivo's host object.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { qg } from './host';

@registered('AdVivoSDKAgent')
export class AdVivoSDKAgent extends HostVideoAgent {
  protected readonly host = qg;
}
