import { Logger } from '../core/logger';
import { host } from '../engine';
import { NetworkConfiguration } from './network-configuration';
import {
  GameUpdateInterpolator,
  GameVersionInterpolator,
  ServerClosedInterpolator,
  SessionEndInterpolator,
  SyncTimestampInterpolator,
  UserDataVerifyInterpolator,
} from './network-interpolators';
import { NetworkRequest } from './network-request';
import { NetworkSession } from './network-session';

const addressOfThisDevice = /^http:\/\/(([\w-]+\.)*localhost|127(\.\d+){3}|\[::1\])(:\d+)?(\/|$)/i;

/** Holds the session through which the whole game talks to the server. */
export class NetworkManager {
  private static currentSession: NetworkSession | null = null;

  static get hasServerAddress(): boolean {
    return NetworkManager.currentSession !== null;
  }

  static get session(): NetworkSession {
    if (!NetworkManager.currentSession)
      throw new Error('There is no session yet. Call setupDefaultBaseURL first.');
    return NetworkManager.currentSession;
  }

  /**
   * Sets the server's address and starts a new session. The new session has no parameters yet, so
   * the caller must add them again.
   */
  static setupDefaultBaseURL(url: string): void {
    const address = host().network.resolve?.(url) ?? url;
    if (/^http:/i.test(address) && !addressOfThisDevice.test(address)) {
      // The reply to a login contains the player's token, so nobody else may read it.
      throw new Error(`${address} isn't encrypted. Use https for the game's server.`);
    }
    NetworkManager.currentSession = new NetworkSession(new NetworkConfiguration(url));
    Logger.debug(`Set default base url: ${url}`);
  }

  static registerInterpolators(): void {
    for (const hook of [
      ServerClosedInterpolator,
      GameUpdateInterpolator,
      GameVersionInterpolator,
      SyncTimestampInterpolator,
      UserDataVerifyInterpolator,
      SessionEndInterpolator,
    ]) {
      NetworkRequest.registerInterpolator(hook);
    }
  }
}
