/*
 * Registers the video agent that reaches its host through `qg`.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { qg } from './host';

@registered('AdOppoSDKAgent')
export class AdOppoSDKAgent extends HostVideoAgent {
  /**
   * This is the function itself, so creating the agent doesn't look up the global yet.
   */
  protected readonly host = qg;
}
