import { Logger } from '../../core/logger';
import { PrefUtils } from '../../core/pref-utils';
import { TickManager } from '../../core/tick-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { PaySDKManager } from '../pay/pay-sdk-manager';
import { ANSWER_TIMEOUT, withHostTimeout } from './host-call';

/**
 * Preference with the ids of the purchases that the server is known to have counted as paid, one in
 * each line.
 */
export const COUNTED_PURCHASES_KEY = 'pay/uncleared';
/**
 * Number of purchases that are remembered. A player never has that many uncleared purchases at
 * once.
 */
const MAX_REMEMBERED = 20;
/**
 * Preference with the purchases that the server doesn't know. Each line has the time of the server's first
 * answer, in seconds, and the purchase's id. They belong to the device, because the store's account stays the
 * same when another player logs in.
 */
const UNKNOWN_KEY = `${COUNTED_PURCHASES_KEY}/unknown`;
/** Seconds after which the store's notice to the server is surely lost, and not just late. */
const LOST_AFTER = 7 * 86_400;

interface Store {
  readonly payType: pbMsg.EnPayType;
  /** Returns the ids of the purchases that the store hasn't cleared. */
  list(): Promise<readonly string[]>;
  clear(linkOrder: string): Promise<unknown>;
}

/**
 * Clears purchases at a store that sells a product again only after the last purchase of it was
 * cleared. Only the store knows which purchases aren't cleared yet: the game may never have heard
 * of their end, or somebody else has played on the device at that time.
 */
export class UnclearedOrders {
  constructor(private readonly store: Store) {}

  /**
   * Waits for orders that are being finished, and then clears purchases. Called before each
   * purchase, because the store would refuse it otherwise.
   */
  async finishAndClearPurchases(): Promise<void> {
    await PaySDKManager.instance.waitForFinishingOrders();
    await withWaitingScreen(this.clearFinishedPurchases());
  }

  /**
   * Clears the purchases that the server has counted as paid. The server may not have heard of the
   * others yet. If it doesn't know one for seven days, for example because it was restored from a
   * backup, it logs that purchase for a refund. Then the purchase is cleared too, because otherwise
   * nothing could be bought at its price again.
   */
  async clearFinishedPurchases(): Promise<void> {
    const { payType } = this.store;
    const open = await withHostTimeout(ANSWER_TIMEOUT, this.store.list()).catch(warn);
    if (!open?.length) return;
    const delivered = readCounted();
    const undelivered = open.filter((id) => !delivered.includes(id));
    const lostOrders = undelivered.filter(isLost);
    const { reply } = await askServer(
      pbMsg.NcIapClearable.create({ payType, linkOrders: [...open], lostOrders }),
      pbMsg.NsIapClearable,
    );
    const clearable = reply?.linkOrders ?? [];
    if (reply) storeUnknown(undelivered.filter((id) => !clearable.includes(id)));
    const counted = [...clearable, ...delivered];
    await Promise.all(open.filter((id) => counted.includes(id)).map((id) => this.clear(id)));
  }

  /**
   * Remembers that the server has counted a purchase as paid. A server that was restored from a
   * backup may have forgotten that.
   */
  rememberPaidPurchase(linkOrder: string): void {
    if (!linkOrder || readCounted().includes(linkOrder)) return;
    PrefUtils.setString(
      COUNTED_PURCHASES_KEY,
      [...readCounted(), linkOrder].slice(-MAX_REMEMBERED).join('\n'),
    );
  }

  async clear(linkOrder: string): Promise<void> {
    // The next purchase waits for this, so a silent store gets a time limit.
    if (linkOrder) await withHostTimeout(ANSWER_TIMEOUT, this.store.clear(linkOrder)).catch(warn);
  }
}

const readCounted = (): string[] => PrefUtils.getString(COUNTED_PURCHASES_KEY, '').split('\n');

/** Returns when the server first answered that it doesn't know a purchase, by the purchase's id. */
function readUnknown(): Map<string, number> {
  const lines = PrefUtils.getString(UNKNOWN_KEY, '').matchAll(/^(\d+) (.+)$/gm);
  return new Map([...lines].map(([, time, id = '']) => [id, Number(time)]));
}

const isLost = (id: string): boolean =>
  TickManager.timestamp - (readUnknown().get(id) ?? Infinity) >= LOST_AFTER;

/** Replaces the stored purchases by `ids`, and keeps the times of those that were stored before. */
function storeUnknown(ids: readonly string[]): void {
  const known = readUnknown();
  const now = TickManager.timestamp;
  const lines = ids.map((id) => `${Math.min(known.get(id) ?? now, now)} ${id}`);
  PrefUtils.setString(UNKNOWN_KEY, lines.join('\n'));
}

const warn = (error: unknown): void =>
  Logger.info(`Purchases could not be cleared at the store. The game tries again later: ${error}`);
