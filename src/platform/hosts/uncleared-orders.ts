import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';
import { whileWaiting } from '../../player/while-waiting';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { ANSWER_PATIENCE, within } from './host-call';

export const UNCLEARED_KEY = 'pay/uncleared';

const read = (): string[] => PrefUtils.getString(UNCLEARED_KEY, '').split('\n').filter(Boolean);
const write = (linkOrders: string[]) => PrefUtils.setString(UNCLEARED_KEY, linkOrders.join('\n'));

/** A store sells a product again only when its last purchase is cleared, so none may be forgotten. */
export class UnclearedOrders {
  constructor(private readonly clearAtStore: (linkOrder: string) => Promise<unknown>) {}

  add(linkOrder: string): void {
    if (!linkOrder) return;
    write([...new Set([...read(), linkOrder])]);
    void this.clear(linkOrder);
  }

  /** At the game's start. */
  resume(): void {
    void this.clearAll();
    PaySDKManager.instance.finishUnheard();
  }

  /** Before each purchase. Only the reply to an order's finish names what has to be cleared. */
  async makeWay(): Promise<void> {
    PaySDKManager.instance.finishUnheard();
    await PaySDKManager.instance.untilFinished();
    await whileWaiting(this.clearAll());
  }

  /** The store may have been out of reach for a moment. */
  private async clearAll(): Promise<void> {
    await Promise.all(read().map((linkOrder) => this.clear(linkOrder)));
  }

  private async clear(linkOrder: string): Promise<void> {
    try {
      // The next purchase waits for it.
      await within(ANSWER_PATIENCE, this.clearAtStore(linkOrder));
      write(read().filter((one) => one !== linkOrder));
    } catch (error) {
      Logger.info(`An order stays to be cleared: ${error}`);
    }
  }
}
