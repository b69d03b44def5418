import { timers } from '../../../engine';
import { LOGIN_TIMEOUT, type PlatformLogin } from '../../login/login-agent';
import { callHost, HostError } from '../host-call';
import type { MessengerHost, UserInfo } from './host';

/** Seconds for which a code is used. After that, the host's servers might refuse it. */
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
 * Waits for a tap on the host's button, which `createButton` puts in its place. The code is
 * requested before that, because it starts a session at the host. The host encrypts the profile
 * with the key of that session.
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
