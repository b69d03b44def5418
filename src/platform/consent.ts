import { PrefUtils } from '../core/pref-utils';
import { PlatformManager } from './platform-manager';

/** Preference that says whether the player has agreed to the privacy terms on this device. */
export const PrivacyAgreedKey = 'arggered_privacy';

/**
 * Whether the player has agreed to the privacy terms, or needs no question because the host has
 * asked already. As long as this is false, nothing is reported, and nobody is logged in.
 */
export const hasConsent = (): boolean =>
  !PlatformManager.instance.platform.mustAskForConsent() ||
  PrefUtils.getBool(PrivacyAgreedKey, false);
