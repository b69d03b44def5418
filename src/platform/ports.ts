import { hook, slot } from '../core/port';
import { PromiseError } from '../core/promise-error';
import type { MessageClass } from '../protocol/messages';
import type { NetworkRequest } from '../protocol/network-request';
import type { NetworkResponse } from '../protocol/network-response';
import type { LoginWay } from './login/ways-in';

/** What the login shows on the loading screen. */
export const loadingScreen = slot('loadingScreen', {
  /** Shows what the game is doing now. The text is a key of the language table. */
  showHint: (_text: string): void => {},
  setUID: (_uid: string): void => {},
  /**
   * Shows buttons for the ways to log in. Resolves with the request for the way that the player has
   * chosen. `_ways` is called again whenever the player returns to the game, because they may have
   * installed an app that was missing.
   */
  showLoginButtons: (_ways: () => readonly LoginWay[]): Promise<NetworkRequest> =>
    Promise.reject(new PromiseError('There is no loading screen that could show login buttons.')),
  hideLoginButtons: (): void => {},
});

/**
 * Called with the server's reply to each login, which also contains data for features that start
 * later. Each feature takes its own part.
 */
export const loginReplied = hook<(response: NetworkResponse) => void>('login.replied');

/**
 * Creates a listener for `loginReplied`. It passes one part of the reply to `take`, if the reply
 * contains that part and the part succeeded:
 *
 *     scope.add(loginReplied, replyListener(pbMsg.NsCardMatchData, (data) => seasons.set(data)));
 */
export function replyListener<T extends object>(type: MessageClass<T>, take: (part: T) => void) {
  return (response: NetworkResponse): void => {
    const part = response.takeResponsePart(type);
    if (part?.isSuccess) take(part.content);
  };
}
