import { BaseManager } from '../core/base-manager';
import { registered } from '../engine';

/** What the server decides about a build before anybody is logged in. */
@registered('ServerConfigManager')
export class ServerConfigManager extends BaseManager {
  /** An app store looks at this build before it lets players have it. */
  static isInReview = false;

  /** Pages reach players without a review, so there is nothing to ask. */
  static async requestServerConfig(): Promise<void> {}
}
