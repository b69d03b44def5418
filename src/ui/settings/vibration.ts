import { slot } from '../../core/port';
import { PrefUtils } from '../../core/pref-utils';
import { clock, host } from '../../engine';

const KEY = 'framework.setting.vibration';

type Strength = 'light' | 'medium';

/** In apps and mini-games the host vibrates. */
export const vibrator = slot('vibrator', {
  isThere: (): boolean => host().device.canVibrate,
  vibrate: (strength: Strength): void => host().device.vibrate(strength),
});

let lastFrame = -1;

/** Short ticks under the finger, unless the player switched them off. */
export const vibration = {
  get isOffered(): boolean {
    return vibrator.isThere();
  },
  get isOn(): boolean {
    return PrefUtils.getBool(KEY, true);
  },
  /** Whoever switches it on feels that it works. */
  set isOn(value: boolean) {
    PrefUtils.setBool(KEY, value);
    vibration.play();
  },

  /** Once a frame: a button that turns the page is one tap. */
  play(strength: Strength = 'light'): void {
    if (!vibration.isOn || clock.frame === lastFrame) return;
    lastFrame = clock.frame;
    vibrator.vibrate(strength);
  },
};
