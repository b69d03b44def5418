import { Logger } from '../core/logger';
import { NetworkConfiguration } from './network-configuration';
import {
  GameUpdateInterpolator,
  GameVersionInterpolator,
  ServerClosedInterpolator,
  SyncTimestampInterpolator,
  UserDataVerifyInterpolator,
} from './network-interpolators';
import { NetworkRequest } from './network-request';
import { NetworkSession } from './network-session';

/** Holds the session that all of the game talks through. */
export class NetworkManager {
  private static present: NetworkSession | null = null;

  static get session(): NetworkSession {
    if (!NetworkManager.present) throw new Error('The network is set up with setupDefaultBaseURL.');
    return NetworkManager.present;
  }

  /** Begins a new session: its parameters have to be given again. */
  static setupDefaultBaseURL(url: string): void {
    if (/^http:/i.test(url) && !/^http:\/\/(localhost|127\.0\.0\.1)(:|\/)/i.test(url)) {
      // The reply to a login holds the player's token.
      throw new Error(`${url} can be overheard. Game servers are reached by https.`);
    }
    NetworkManager.present = new NetworkSession(new NetworkConfiguration(url));
    Logger.debug(`Set default base url: ${url}`);
  }

  static registerInterpolators(): void {
    for (const hook of [
      ServerClosedInterpolator,
      GameUpdateInterpolator,
      GameVersionInterpolator,
      SyncTimestampInterpolator,
      UserDataVerifyInterpolator,
    ]) {
      NetworkRequest.registerInterpolator(hook);
    }
  }
}
