/*
 * Plays rewarded videos on Huawei by giving the shared video agent access to `qg`.
 */
import { registered } from '../../../engine';
import { HostVideoAgent } from '../host-video-agent';
import { qg } from './host';

@registered('AdHuaweiSDKAgent')
export class AdHuaweiSDKAgent extends HostVideoAgent {
  protected readonly host = qg;
}
