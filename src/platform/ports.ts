import { PromiseError } from '../core/promise-error';
import type { MessageClass } from '../protocol/messages';
import type { NetworkRequest } from '../protocol/network-request';

/** What the login shows on the loading screen. */
export const loadingScreen = {
  setUID: (_uid: string): void => {},
  /** Lets the player choose how to log in; settles with the request of what was chosen. */
  showLoginButtons: (): Promise<NetworkRequest> =>
    Promise.reject(new PromiseError('There are no login buttons.')),
  hideLoginButtons: (): void => {},
};

const takers = new Map<object, (part: never) => void>();

/**
 * The reply to a login brings news for features that begin later. Each takes its own:
 *
 *     takeFromLogin(pbMsg.NsCardMatchData, (data) => { CardController.loginData = data; });
 */
export function takeFromLogin<T extends object>(
  type: MessageClass<T>,
  take: (part: T) => void,
): void {
  takers.set(type, take);
}

/** For the login: who takes which message. */
export const loginTakers: ReadonlyMap<object, (part: never) => void> = takers;
