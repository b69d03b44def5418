import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';
import { TickManager } from '../../core/tick-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { ANSWER_TIMEOUT, withHostTimeout } from './host-call';

/**
 * Preference with the ids of the purchases that the store may clear, one in each line. The device
 * remembers them because the store may fail to clear them at once, and because a server that is
 * restored from a backup may forget them.
 */
export const CLEARABLE_PURCHASES_KEY = 'pay/uncleared';
/**
 * Number of purchases that are remembered. A player never has that many uncleared purchases at
 * once.
 */
const MAX_REMEMBERED = 20;
/**
 * Preference with the purchases that the server doesn't know. Each line has the time of the
 * server's first answer, in seconds, and the purchase's id. The list belongs to the device and not
 * to a player, because the store's account stays the same when another player logs in.
 */
const UNKNOWN_KEY = `${CLEARABLE_PURCHASES_KEY}/unknown`;
/**
 * Seconds after which a purchase that the server doesn't know counts as lost. Until then, the
 * store's notice to the server may only be late.
 */
const LOST_AFTER = 7 * 86_400;

interface Store {
  readonly payType: pbMsg.EnPayType;
  /** Returns the ids of the purchases that the store hasn't cleared. */
  list(): Promise<readonly string[]>;
  clear(linkOrder: string): Promise<unknown>;
}

/**
 * Clears purchases at a store that doesn't sell a product again until its last purchase is cleared.
 * The store is asked which purchases aren't cleared yet, because the game can't know all of them:
 * it may have missed the end of a purchase, or another player may have used the device.
 */
export class UnclearedOrders {
  constructor(private readonly store: Store) {}

  /**
   * Waits for orders that are being finished, and then clears purchases. Called before each
   * purchase, because the store would refuse it otherwise.
   */
  async unblockNextPurchase(): Promise<void> {
    await PaySDKManager.instance.showWaitingUntilOrdersFinish();
    await withWaitingScreen(this.clearFinishedPurchases());
  }

  /**
   * Clears the purchases that the server has counted as paid. The others stay, because the server
   * may not have heard of them yet. If the server still doesn't know a purchase after seven days,
   * for example because it was restored from a backup, it logs the purchase for a refund. Then the
   * purchase is cleared too, because otherwise nothing could be bought at its price again.
   */
  async clearFinishedPurchases(): Promise<void> {
    const { payType } = this.store;
    const open = await withHostTimeout(ANSWER_TIMEOUT, this.store.list()).catch(warn);
    if (!open?.length) return;
    const remembered = readClearable();
    const lostOrders = open.filter((id) => !remembered.includes(id) && isLost(id));
    const { reply } = await askServer(
      pbMsg.NcIapClearable.create({ payType, linkOrders: [...open], lostOrders }),
      pbMsg.NsIapClearable,
    );
    for (const id of reply?.linkOrders ?? []) this.rememberClearablePurchase(id);
    const clearable = readClearable();
    if (reply) storeUnknown(open.filter((id) => !clearable.includes(id)));
    await Promise.all(open.filter((id) => clearable.includes(id)).map((id) => this.clear(id)));
  }

  /** Remembers a purchase that the server has counted as paid, or has logged for a refund. */
  rememberClearablePurchase(linkOrder: string): void {
    if (!linkOrder || readClearable().includes(linkOrder)) return;
    PrefUtils.setString(
      CLEARABLE_PURCHASES_KEY,
      [...readClearable(), linkOrder].slice(-MAX_REMEMBERED).join('\n'),
    );
  }

  async clear(linkOrder: string): Promise<void> {
    // The next purchase waits until this is done, so there is a time limit in case the store
    // doesn't answer.
    if (linkOrder) await withHostTimeout(ANSWER_TIMEOUT, this.store.clear(linkOrder)).catch(warn);
  }
}

const readClearable = (): string[] => PrefUtils.getString(CLEARABLE_PURCHASES_KEY, '').split('\n');

/**
 * Returns the purchases that the server doesn't know: their ids, each with the time when the server
 * first said so.
 */
function readUnknown(): Map<string, number> {
  const lines = PrefUtils.getString(UNKNOWN_KEY, '').matchAll(/^(\d+) (.+)$/gm);
  return new Map([...lines].map(([, time, id = '']) => [id, Number(time)]));
}

const isLost = (id: string): boolean =>
  TickManager.timestamp - (readUnknown().get(id) ?? Infinity) >= LOST_AFTER;

/**
 * Stores these ids of purchases in place of the previous ones. An id that was already stored keeps
 * its time.
 */
function storeUnknown(ids: readonly string[]): void {
  const known = readUnknown();
  const now = TickManager.timestamp;
  const lines = ids.map((id) => `${Math.min(known.get(id) ?? now, now)} ${id}`);
  PrefUtils.setString(UNKNOWN_KEY, lines.join('\n'));
}

const warn = (error: unknown): void =>
  Logger.info(`Purchases could not be cleared at the store. The game tries again later: ${error}`);
