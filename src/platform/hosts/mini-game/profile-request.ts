import { timers } from '../../../engine';
import { LOGIN_TIMEOUT, type PlatformLogin } from '../../login/login-agent';
import { callHost, HostError } from '../host-call';
import type { MessengerHost, UserInfo } from './host';

/**
 * Seconds for which a login code is used before it is replaced by a new one. An older code might be
 * refused by the host's servers.
 */
const CODE_LIFETIME = 240;

export interface ProfileRequest {
  /**
   * The player's profile, with the code that proves it. Rejects if the player doesn't show it, or
   * after `cancel`.
   */
  readonly profile: Promise<PlatformLogin & UserInfo>;
  cancel(): void;
}

/**
 * Waits until the player taps the host's button, which `createButton` creates. The login code is
 * requested before that, because the request starts a session at the host, and the host encrypts
 * the profile with the key of that session.
 */
export function requestProfile(
  { login }: MessengerHost,
  createButton: (onTap: (info: UserInfo) => void) => { destroy(): void },
): ProfileRequest {
  let button: { destroy(): void } | null = null;
  let renewal = 0;
  let isOver = false;
  let cancel = (): void => {};

  const tapped = new Promise<PlatformLogin & UserInfo>((resolve, reject) => {
    cancel = () =>
      reject(new HostError('The profile button was removed before the player tapped it.'));
    const renewCode = async (): Promise<void> => {
      const { code } = await callHost(login, {}, LOGIN_TIMEOUT);
      if (isOver) return;
      renewal = timers.delay(CODE_LIFETIME, () => renewCode().catch(reject));
      button?.destroy();
      button = createButton((info) => {
        const isShown = info.rawData && info.signature && info.encryptedData && info.iv;
        if (isShown) resolve({ ...info, code });
        else reject(new HostError('The host returned no profile. The player may have refused.'));
      });
    };
    renewCode().catch(reject);
  });
  const profile = tapped.finally(() => {
    isOver = true;
    timers.cancel(renewal);
    button?.destroy();
  });
  return { profile, cancel };
}
