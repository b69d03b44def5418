import { BaseManager } from '../core/base-manager';
import { registered } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';

/** What the server decides about a build before anybody is logged in. */
@registered('ServerConfigManager')
export class ServerConfigManager extends BaseManager {
  /** An app store looks at this build before it lets players have it. */
  static isInReview = false;

  /** Builds that no store reviews have nothing to ask. Rejects when the server does not answer. */
  static async requestServerConfig(isReviewed: boolean): Promise<void> {
    ServerConfigManager.isInReview = false;
    if (!isReviewed) return;
    const request = NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG);
    const { response } = await request.sendAsync();
    const switches = response?.takeResponsePart(pbMsg.NsGameVersionConfig)?.content;
    ServerConfigManager.isInReview = switches?.enableIosReview ?? false;
  }
}
