import { PlayerPrefs } from '../../player/player-prefs';

const KEY = 'pay/heard';
/** More than are looked up. */
const KEPT = 20;

const read = (): string[] => PlayerPrefs.getString(KEY, '').split('\n').filter(Boolean);

/**
 * The orders of whose finish this device has heard: only that reply names what has to be cleared at the
 * store. Of others the device doesn't know, as after a lost reply, or where the game was installed anew.
 */
export const heardFinishes = {
  has: (orderId: string): boolean => read().includes(orderId),

  add(orderId: string): void {
    const others = read().filter((one) => one !== orderId);
    PlayerPrefs.setString(KEY, [...others, orderId].slice(-KEPT).join('\n'));
  },
};
