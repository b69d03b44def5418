import { AudioManager } from '../../core/audio-manager';
import { PrefUtils } from '../../core/pref-utils';
import { vibration } from './vibration';

/** A setting that the player can switch on and off. */
export interface Setting {
  /** False if the setting would have no effect on this device. */
  readonly isOffered: boolean;
  isOn: boolean;
}

const music: Setting = {
  isOffered: true,
  get isOn() {
    return AudioManager.instance.isMusicOn;
  },
  set isOn(value) {
    AudioManager.instance.isMusicOn = value;
    if (value) AudioManager.instance.resumeMusic();
    else AudioManager.instance.pauseMusic();
  },
};

const sound: Setting = {
  isOffered: true,
  get isOn() {
    return AudioManager.instance.isAudioOn;
  },
  set isOn(value) {
    AudioManager.instance.isAudioOn = value;
  },
};

const QUICK_BUILD = 'setting_close_quick_upgrade';

/** Shows price markers on the objects of a room, so that the player can build them with one tap. */
export const quickBuild: Setting = {
  isOffered: true,
  get isOn() {
    return !PrefUtils.getBool(QUICK_BUILD, false);
  },
  set isOn(value) {
    PrefUtils.setBool(QUICK_BUILD, !value);
  },
};

/** All settings, by the names of their nodes in the drawer. */
export const settings = { music, sound, vibration, quickBuild } satisfies Record<string, Setting>;
