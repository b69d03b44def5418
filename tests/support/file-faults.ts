import { utf8ToBytes } from '@noble/hashes/utils.js';
import { timers } from '../../src/engine';
import { type HttpReply, type HttpRequest, NetworkError } from '../../src/engine/host/host';

/** What goes wrong when the game requests a file. */
export type FileFault =
  /** The connection fails. */
  | 'lost'
  /** The server replies that it has no such file. */
  | 'absent'
  /** Only half of the file arrives, without an error. */
  | 'cut'
  /**
   * A cache between game and server returns wrong bytes. Requests that bypass caches get the right
   * ones.
   */
  | 'damaged'
  /** A network with a login page, as on a train, replies with that page instead of the file. */
  | 'page'
  /** No reply ever arrives. */
  | 'silent'
  /** The reply takes this many seconds of the game's clock. */
  | { readonly after: number };

/**
 * Makes requests for files fail, both for files that ship with the game and for downloaded ones.
 * Every test host sends its file requests through this object, so a test can set and clear faults
 * at any moment:
 *
 *     fileFaults.set('gameassets_config', 'damaged');
 *     fileFaults.set(/room1060002_.*\/index\.json$/, { after: 70 });
 *     fileFaults.clear();
 *
 * Addresses of files that ship with the game contain "app/{bundle}_{version}/", those of others
 * "content/…/remote/{bundle}_{version}/". If several faults match, the one that was set last
 * counts.
 */
class FileFaults {
  /**
   * Counts requests that meet a fault, since the last `clear()`. A delayed request counts again
   * when its delay ends.
   */
  hitCount = 0;
  private readonly faults = new Map<string | RegExp, () => FileFault | undefined>();

  /**
   * Sets a fault for all files whose address contains the text `match` or fits the pattern `match`.
   * The fault ends by itself when `isOver` returns true.
   */
  set(match: string | RegExp, fault: FileFault, isOver = () => false): void {
    this.faults.delete(match);
    this.faults.set(match, () => (isOver() ? undefined : fault));
  }

  /** Removes the fault that was set for `match`, or all faults. */
  clear(match?: string | RegExp): void {
    if (match !== undefined) return void this.faults.delete(match);
    this.faults.clear();
    this.hitCount = 0;
  }

  /**
   * Called by test hosts for each request. Sends the request, or simulates the fault that was set
   * for its address.
   */
  async sendThroughFaults(
    request: HttpRequest,
    send: (request: HttpRequest) => Promise<HttpReply>,
  ): Promise<HttpReply> {
    const { url, bypassCaches, timeout = FOREVER, silenceTimeout = FOREVER } = request;
    const fault = this.faultFor(url);
    if (!fault || (fault === 'damaged' && bypassCaches)) return send(request);
    this.hitCount++;
    if (fault === 'lost') throw new NetworkError('offline', url);
    if (fault === 'absent') return { status: 404, bytes: new Uint8Array() };
    if (fault === 'page') return { status: 200, bytes: utf8ToBytes('<!DOCTYPE html> Welcome!') };
    if (fault === 'cut' || fault === 'damaged') {
      const { status, bytes } = await send(request);
      return { status, bytes: fault === 'cut' ? bytes.slice(0, bytes.length / 2) : corrupt(bytes) };
    }
    // Waits on the game's clock. The host doesn't count this as pending work, because it stops that
    // clock while such work is pending.
    const delay = fault === 'silent' ? FOREVER : fault.after;
    const limit = Math.min(timeout, silenceTimeout);
    await timers.sleep(Math.min(delay, limit));
    this.hitCount++;
    if (limit <= delay) throw new NetworkError('timeout', url);
    return send(request);
  }

  private faultFor(url: string): FileFault | undefined {
    const isMeant = (match: string | RegExp): boolean =>
      typeof match === 'string' ? url.includes(match) : match.test(url);
    const last = [...this.faults].findLast(([match, fault]) => isMeant(match) && fault());
    return last?.[1]();
  }
}

const FOREVER = Number.POSITIVE_INFINITY;

export const fileFaults = new FileFaults();

/** Changes bytes but keeps the length, so that only a check of the contents notices. */
const corrupt = (bytes: Uint8Array): Uint8Array =>
  bytes.map((byte, index) => (index % 64 === 0 ? byte ^ 0xff : byte));
