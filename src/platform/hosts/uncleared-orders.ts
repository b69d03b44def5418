import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';
import { whileWaiting } from '../../player/while-waiting';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { ANSWER_PATIENCE, within } from './host-call';

/** The payments that are known here to have counted, one a line. */
export const UNCLEARED_KEY = 'pay/uncleared';
/** More than stay open. */
const KEPT = 20;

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

  /** Those that have counted. Of others the server may still have to hear. */
  async clearAll(): Promise<void> {
    const { payType } = this.store;
    const open = await within(ANSWER_PATIENCE, this.store.list()).catch(warn);
    if (!open?.length) return;
    const { reply } = await ask(
      pbMsg.NcIapClearable.create({ payType, linkOrders: [...open] }),
      pbMsg.NsIapClearable,
    );
    const counted = [...(reply?.linkOrders ?? []), ...read()];
    await Promise.all(open.filter((id) => counted.includes(id)).map((id) => this.clear(id)));
  }

  /** The server has told of its order. One that was restored from a backup may forget that. */
  noteCounted(linkOrder: string): void {
    if (!linkOrder || read().includes(linkOrder)) return;
    PrefUtils.setString(UNCLEARED_KEY, [...read(), linkOrder].slice(-KEPT).join('\n'));
  }

  async clear(linkOrder: string): Promise<void> {
    // The next purchase waits for it.
    if (linkOrder) await within(ANSWER_PATIENCE, this.store.clear(linkOrder)).catch(warn);
  }
}

const read = (): string[] => PrefUtils.getString(UNCLEARED_KEY, '').split('\n');

const warn = (error: unknown): void => Logger.info(`Orders stay to be cleared: ${error}`);
