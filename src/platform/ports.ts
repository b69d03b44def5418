import { hook, slot } from '../core/port';
import { PromiseError } from '../core/promise-error';
import type { MessageClass } from '../protocol/messages';
import type { NetworkRequest } from '../protocol/network-request';
import type { NetworkResponse } from '../protocol/network-response';
import type { LoginWay } from './login/ways-in';

/** What the login shows on the loading screen. */
export const loadingScreen = slot('loadingScreen', {
  /** What the game does now; a key of the texts. */
  showHint: (_text: string): void => {},
  setUID: (_uid: string): void => {},
  /**
   * Lets the player choose how to log in; settles with the request of what was chosen. `ways` is asked again
   * when the player comes back to the game: they may have installed what was missing.
   */
  showLoginButtons: (_ways: () => readonly LoginWay[]): Promise<NetworkRequest> =>
    Promise.reject(new PromiseError('There are no login buttons.')),
  hideLoginButtons: (): void => {},
});

/** The reply to a login brings data for features that begin later. Each takes its own part. */
export const loginReplied = hook<(response: NetworkResponse) => void>('login.replied');

/**
 * A listener for `loginReplied` that gets one part of the reply, if that came and succeeded:
 *
 *     scope.add(loginReplied, onReplyPart(pbMsg.NsCardMatchData, (data) => seasons.set(data)));
 */
export function onReplyPart<T extends object>(type: MessageClass<T>, take: (part: T) => void) {
  return (response: NetworkResponse): void => {
    const part = response.takeResponsePart(type);
    if (part?.isSuccess) take(part.content);
  };
}
