import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';

const KEY = 'pay/finishing';

export type Finish = Pick<pbMsg.PayOrder, 'pointType' | 'pid' | 'orderId'>;

const write = (finishes: readonly Finish[]) => PlayerPrefs.setString(KEY, JSON.stringify(finishes));

/**
 * Orders whose finish this device has asked for, and not heard of. The server may have closed one all
 * the same, and only its reply names what has to be cleared at the store.
 */
export const unheardFinishes = {
  get all(): readonly Finish[] {
    try {
      return JSON.parse(PlayerPrefs.getString(KEY, '[]'));
    } catch {
      // Cut short by the app's end. Orders that are still open are finished again without it.
      return [];
    }
  },

  add({ pointType, pid, orderId }: Finish): void {
    unheardFinishes.remove(orderId);
    write([...unheardFinishes.all, { pointType, pid, orderId }]);
  },

  remove(orderId: string): void {
    const { all } = unheardFinishes;
    const others = all.filter((one) => one.orderId !== orderId);
    if (others.length < all.length) write(others);
  },
};
