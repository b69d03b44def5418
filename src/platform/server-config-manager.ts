import { BaseManager } from '../core/base-manager';
import { registered } from '../engine';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';

/** Settings for a build that the server decides before anybody is logged in. */
@registered('ServerConfigManager')
export class ServerConfigManager extends BaseManager {
  /** Whether an app store is reviewing this build before players get it. */
  static isInReview = false;

  /**
   * Loads the settings. Does nothing for builds that no store reviews. Rejects if the server
   * doesn't answer.
   */
  static async requestServerConfig(isReviewedByStore: boolean): Promise<void> {
    ServerConfigManager.isInReview = false;
    if (!isReviewedByStore) return;
    const request = NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG);
    const { response } = await request.sendAsync();
    const switches = response?.takeResponsePart(pbMsg.NsGameVersionConfig)?.content;
    ServerConfigManager.isInReview = switches?.enableIosReview ?? false;
  }
}
