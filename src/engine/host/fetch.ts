import { concatBytes } from '@noble/hashes/utils.js';
import { type HttpReply, type HttpRequest, type Network, NetworkError } from './host';
import { SilenceTimeout } from './silence-timeout';

/**
 * Greatest total length of all pending messages that may outlive their page, in characters.
 * Browsers refuse more than 64 kB.
 */
const MOST_OUTLIVING = 60_000;
let outliving = 0;

/** Sends requests with `fetch`, for all hosts that have this function. */
export const fetchNetwork: Network = {
  resolve: (url) => (globalThis.location ? new URL(url, location.href).href : url),

  async request(request: HttpRequest): Promise<HttpReply> {
    const {
      url,
      method = 'GET',
      headers,
      form,
      timeout,
      silenceTimeout,
      bypassCaches,
      signal,
    } = request;
    const body = form && new URLSearchParams(form);
    const length = body ? String(body).length : 0;
    // With `keepalive`, a message is sent even if the page is closed meanwhile. This matters
    // because the game saves when the player leaves it.
    const keepalive = length > 0 && outliving + length <= MOST_OUTLIVING;
    if (keepalive) outliving += length;
    const abort = new AbortController();
    let isLate = false;
    const giveUp = () => abort.abort();
    const endLate = () => {
      isLate = true;
      giveUp();
    };
    const limit = timeout ? setTimeout(endLate, timeout * 1000) : undefined;
    const silence = silenceTimeout ? new SilenceTimeout(silenceTimeout, endLate) : null;
    if (signal?.aborted) giveUp();
    signal?.addEventListener('abort', giveUp);
    try {
      const reply = await fetch(url, {
        method,
        headers,
        body,
        keepalive,
        // Browsers open only a few connections, and a message must not wait behind all files of a
        // new page.
        priority: body ? 'high' : 'low',
        // Unlike "no-store", this also replaces a damaged copy in the browser's cache.
        cache: bypassCaches ? 'reload' : 'default',
        signal: abort.signal,
      });
      return {
        status: reply.status,
        bytes: await readBody(reply, () => silence?.extendThisAndNewer()),
      };
    } catch {
      throw new NetworkError(signal?.aborted ? 'aborted' : isLate ? 'timeout' : 'offline', url);
    } finally {
      if (keepalive) outliving -= length;
      clearTimeout(limit);
      silence?.stop();
      signal?.removeEventListener('abort', giveUp);
    }
  },
};

async function readBody(reply: Response, onArrival: () => void): Promise<Uint8Array> {
  const reader = reply.body?.getReader();
  const parts: Uint8Array[] = [];
  for (;;) {
    onArrival();
    const { value } = (await reader?.read()) ?? {};
    if (!value) return concatBytes(...parts);
    parts.push(value);
  }
}
