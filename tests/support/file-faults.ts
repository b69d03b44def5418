import { utf8ToBytes } from '@noble/hashes/utils.js';
import { timers } from '../../src/engine';
import { type HttpReply, type HttpRequest, NetworkError } from '../../src/engine/host/host';

/** What becomes of a file on its way to the game. */
export type FileFault =
  /** The line breaks. */
  | 'lost'
  /** The server has no such file. */
  | 'absent'
  /** Only half of it arrives, and nobody says so. */
  | 'cut'
  /** A cache on the way holds wrong bytes; whoever asks past the caches gets the right ones. */
  | 'damaged'
  /** The train's network answers with its own page. */
  | 'page'
  /** No reply ever comes. */
  | 'silent'
  /** The reply takes so many seconds of the game. */
  | { readonly after: number };

/**
 * The switchboard for broken files, shipped and downloaded ones alike. Every test host asks it about
 * each request for a file, so a fault may be set and called off at any moment of a game:
 *
 *     fileFaults.set('gameassets_config', 'damaged');
 *     fileFaults.set(/room1060002_.*\/index\.json$/, { after: 70 });
 *     fileFaults.clear();
 *
 * Addresses of files that ship with the game hold "app/{bundle}_{version}/", those of others
 * "content/…/remote/{bundle}_{version}/". The fault that was set last counts.
 */
class FileFaults {
  /** Counts the requests that meet a fault, and those that end late, since the last `clear()`. */
  hitCount = 0;
  private readonly faults = new Map<string | RegExp, () => FileFault | undefined>();

  /** `match`: a part of the files' addresses. `isOver` tells when such a file is whole again by itself. */
  set(match: string | RegExp, fault: FileFault, isOver = () => false): void {
    this.faults.delete(match);
    this.faults.set(match, () => (isOver() ? undefined : fault));
  }

  /** Calls off one fault, or all. */
  clear(match?: string | RegExp): void {
    if (match !== undefined) return void this.faults.delete(match);
    this.faults.clear();
    this.hitCount = 0;
  }

  /** For hosts: sends the request, or lets it meet its fault. */
  async sendThroughFaults(
    request: HttpRequest,
    send: (request: HttpRequest) => Promise<HttpReply>,
  ): Promise<HttpReply> {
    const {
      url,
      bypassCaches: fresh,
      timeout = FOREVER,
      silenceTimeout: patience = FOREVER,
    } = request;
    const fault = this.faultOf(url);
    if (!fault || (fault === 'damaged' && fresh)) return send(request);
    this.hitCount++;
    if (fault === 'lost') throw new NetworkError('offline', url);
    if (fault === 'absent') return { status: 404, bytes: new Uint8Array() };
    if (fault === 'page') return { status: 200, bytes: utf8ToBytes('<!DOCTYPE html> Welcome!') };
    if (fault === 'cut' || fault === 'damaged') {
      const { status, bytes } = await send(request);
      return { status, bytes: fault === 'cut' ? bytes.slice(0, bytes.length / 2) : corrupt(bytes) };
    }
    // The game's time passes meanwhile: what the request waits for is no work of the host.
    const delay = fault === 'silent' ? FOREVER : fault.after;
    const limit = Math.min(timeout, patience);
    await timers.sleep(Math.min(delay, limit));
    this.hitCount++;
    if (limit <= delay) throw new NetworkError('timeout', url);
    return send(request);
  }

  private faultOf(url: string): FileFault | undefined {
    const isMeant = (match: string | RegExp): boolean =>
      typeof match === 'string' ? url.includes(match) : match.test(url);
    const last = [...this.faults].findLast(([match, fault]) => isMeant(match) && fault());
    return last?.[1]();
  }
}

const FOREVER = Number.POSITIVE_INFINITY;

export const fileFaults = new FileFaults();

/** As long as the right one: only a look at the contents tells. */
const corrupt = (bytes: Uint8Array): Uint8Array =>
  bytes.map((byte, index) => (index % 64 === 0 ? byte ^ 0xff : byte));
