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

const thisDevice = /^http:\/\/(([\w-]+\.)*localhost|127(\.\d+){3}|\[::1\])(:\d+)?(\/|$)/i;

/** Holds the session that all of the game talks through. */
export class NetworkManager {
  private static currentSession: NetworkSession | null = null;

  static get hasSession(): boolean {
    return NetworkManager.currentSession !== null;
  }

  static get session(): NetworkSession {
    if (!NetworkManager.currentSession)
      throw new Error('The network is set up with setupDefaultBaseURL.');
    return NetworkManager.currentSession;
  }

  /** Begins a new session: its parameters have to be given again. */
  static setupDefaultBaseURL(url: string): void {
    const address = host().network.resolve?.(url) ?? url;
    if (/^http:/i.test(address) && !thisDevice.test(address)) {
      // The reply to a login holds the player's token.
      throw new Error(`${address} can be overheard. Game servers are reached by https.`);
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
