import { slot } from '../../core/port';
import { PrefUtils } from '../../core/pref-utils';
import { clock, host } from '../../engine';

const KEY = 'framework.setting.vibration';

type Strength = 'light' | 'medium';

/** Makes the device vibrate. In apps and mini-games, the platform provides these functions. */
export const vibrator = slot('vibrator', {
  isThere: (): boolean => host().device.canVibrate,
  vibrate: (strength: Strength): void => host().device.vibrate(strength),
});

let lastFrame = -1;

/** Short vibrations in response to taps, unless the player has switched them off. */
export const vibration = {
  get isOffered(): boolean {
    return vibrator.isThere();
  },
  get isOn(): boolean {
    return PrefUtils.getBool(KEY, true);
  },
  set isOn(value: boolean) {
    PrefUtils.setBool(KEY, value);
  },

  /**
   * Vibrates at most once in each frame. For example, a button that also changes the page asks for
   * two vibrations, but it was only one tap.
   */
  play(strength: Strength = 'light'): void {
    if (!vibration.isOn || clock.frame === lastFrame) return;
    lastFrame = clock.frame;
    vibrator.vibrate(strength);
  },
};
