import { PrefUtils } from '../core/pref-utils';
import { PlatformManager } from './platform-manager';

/** The player has agreed to the privacy terms, on this device. */
export const PrivacyAgreedKey = 'arggered_privacy';

/** Until then nothing is reported, and nobody is logged in. */
export const hasConsent = (): boolean =>
  !PlatformManager.instance.platform.asksForConsent() || PrefUtils.getBool(PrivacyAgreedKey, false);
