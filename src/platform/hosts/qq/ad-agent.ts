/*
 * Registers the video agent that reaches its host through `qq`.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { qq } from './host';

@registered('AdQQSDKAgent')
export class AdQQSDKAgent extends HostVideoAgent {
  protected readonly host = qq;
}
