import { Logger } from '../../core/logger';
import { whileWaiting } from '../../player/while-waiting';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { ANSWER_PATIENCE, within } from './host-call';

interface Store {
  readonly payType: pbMsg.EnPayType;
  /** The purchases that are not cleared, by their ids at the store. */
  list(): Promise<readonly string[]>;
  clear(linkOrder: string): Promise<unknown>;
}

/**
 * A store sells a product again only when its last purchase is cleared. The store itself knows which are
 * not: the game may never have heard of their end, or somebody else has played on the device then.
 */
export class UnclearedOrders {
  constructor(private readonly store: Store) {}

  /** Before each purchase. */
  async makeWay(): Promise<void> {
    await PaySDKManager.instance.untilFinished();
    await whileWaiting(this.clearAll());
  }

  /** Those that the server has counted. Of others it may still have to hear. */
  async clearAll(): Promise<void> {
    const { payType } = this.store;
    const linkOrders = await within(ANSWER_PATIENCE, this.store.list()).catch(warn);
    if (!linkOrders?.length) return;
    const request = pbMsg.NcIapClearable.create({ payType, linkOrders: [...linkOrders] });
    const { reply } = await ask(request, pbMsg.NsIapClearable);
    await Promise.all((reply?.linkOrders ?? []).map((linkOrder) => this.clear(linkOrder)));
  }

  async clear(linkOrder: string): Promise<void> {
    // The next purchase waits for it.
    if (linkOrder) await within(ANSWER_PATIENCE, this.store.clear(linkOrder)).catch(warn);
  }
}

const warn = (error: unknown): void => Logger.info(`Orders stay to be cleared: ${error}`);
