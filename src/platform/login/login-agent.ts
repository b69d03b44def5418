import { PromiseError } from '../../core/promise-error';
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

/** A platform fails with this when the player should be offered a button to try again. */
export const RETRY_LOGIN = 'retry';

/** One way to prove to the game server who plays. */
export abstract class LoginSDKAgent extends SDKAgent<LoginChannel> {
  /** The platform's own login. */
  abstract login(): Promise<PlatformLogin>;
  /** The request with which the game server takes that login; its caller sends it. */
  abstract serverLoginRequest(result: PlatformLogin): NetworkRequest;
  /** The same for a player who was logged in on this device. */
  abstract autoLoginRequest(): NetworkRequest;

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
