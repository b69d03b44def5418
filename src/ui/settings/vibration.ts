import { PrefUtils } from '../../core/pref-utils';
import { host } from '../../engine';

const KEY = 'framework.setting.vibration';

/** Short ticks under the finger, unless the player switched them off. */
export const vibration = {
  get isOn(): boolean {
    return PrefUtils.getBool(KEY, true);
  },
  set isOn(value: boolean) {
    PrefUtils.setBool(KEY, value);
  },

  play(strength: 'light' | 'medium' = 'light'): void {
    if (vibration.isOn) host().device.vibrate(strength);
  },
};
