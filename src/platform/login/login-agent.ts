import { PromiseError } from '../../core/promise-error';
import { createRequest } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkRequest } from '../../protocol/network-request';
import { SDKAgent } from '../sdk-agent';
import type { LoginChannel, LoginKey } from '../sdk-info';

/** What the login of a platform returns; each fills some of it. */
export interface PlatformLogin {
  readonly code?: string;
  readonly userToken?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/** What channels want to know about the player. */
export interface RoleInfo {
  readonly roleID: string;
  readonly nickName: string;
  readonly level: number;
  readonly isCreateRole: boolean;
  /** Of the game's clock, in seconds. */
  readonly time: number;
  readonly key: LoginKey;
}

/**
 * A platform fails with this when the player has closed its login: they get a button to begin it again. It must
 * not come back by itself.
 */
export const RETRY_LOGIN = 'retry';

/** Seconds that a host gets for a login in which the player has no part. */
export const LOGIN_TIMEOUT = 8;
/** The same for one in which the host may ask the player for a password or a name. */
export const SIGN_IN_TIMEOUT = 120;

/** One way to prove to the game server who plays. */
export abstract class LoginSDKAgent extends SDKAgent<LoginChannel> {
  /** The platform's own login. */
  abstract login(): Promise<PlatformLogin>;
  /**
   * Hands that login to the game server, which asks the platform whether it is true. The caller sends the
   * request.
   */
  abstract serverLoginRequest(result: PlatformLogin): NetworkRequest;
  /** The same for a player who was logged in on this device. */
  autoLoginRequest(): NetworkRequest {
    return createRequest(pbMsg.EnMid.MID_NC_AUTO_LOGIN);
  }

  /** Whether this device has what the login needs. */
  isAvailable(): boolean {
    return true;
  }

  appId(): string {
    return this.info.appId ?? '';
  }

  /** The host's profile of the player, where it gives one without a tap. */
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
