import { PromiseError } from '../../core/promise-error';
import { createRequest } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkRequest } from '../../protocol/network-request';
import { SDKAgent } from '../sdk-agent';
import type { LoginChannel, LoginKey } from '../sdk-info';

/** Result of a platform's own login. Each platform fills in only some of the fields. */
export interface PlatformLogin {
  readonly code?: string;
  readonly userToken?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/** Data about the player that channels ask for. */
export interface RoleInfo {
  readonly roleID: string;
  readonly nickName: string;
  readonly level: number;
  readonly isCreateRole: boolean;
  /** Current time by the game's clock, in seconds. */
  readonly time: number;
  readonly key: LoginKey;
}

/**
 * A platform's login rejects with this value if the player has closed it. The player then gets a
 * button to start it again, because the login must not reappear by itself.
 */
export const RETRY_LOGIN = 'retry';

/** Maximum seconds that a host may take for a login that needs no input from the player. */
export const LOGIN_TIMEOUT = 8;
/**
 * Maximum seconds that a host may take for a login in which it may ask the player for a password or
 * a name.
 */
export const SIGN_IN_TIMEOUT = 120;

/** Logs players in through one platform or channel, and proves to the game server who they are. */
export abstract class LoginSDKAgent extends SDKAgent<LoginChannel> {
  /** Logs the player in at the platform itself. */
  abstract login(): Promise<PlatformLogin>;
  /**
   * Creates the request that gives the platform's login to the game server. The server asks the
   * platform whether the login is valid. The caller sends the request.
   */
  abstract serverLoginRequest(result: PlatformLogin): NetworkRequest;
  /** Creates the login request for a player who has been logged in on this device before. */
  autoLoginRequest(): NetworkRequest {
    return createRequest(pbMsg.EnMid.MID_NC_AUTO_LOGIN);
  }

  /** Whether this device has everything that the login needs, such as another app. */
  isAvailable(): boolean {
    return true;
  }

  appId(): string {
    return this.info.appId ?? '';
  }

  /**
   * Returns the player's profile from the host. Rejects if the host gives the profile only after a
   * tap.
   */
  userInfo(): Promise<PlatformLogin> {
    return Promise.reject(new PromiseError('Not implemented.'));
  }

  /** Signs the player out of the channel; the game server's login stays. */
  logout(): void {}

  setGameRoleInfo?(isNew: boolean, role: RoleInfo): void;
  needSetRoleInfoWhenLevelUp(): boolean {
    return false;
  }
}
