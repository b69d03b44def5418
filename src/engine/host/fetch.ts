import { type HttpReply, type HttpRequest, type Network, NetworkError } from './host';

/** The network of every host that has `fetch`. */
export const fetchNetwork: Network = {
  resolve: (url) => (globalThis.location ? new URL(url, location.href).href : url),

  async request(request: HttpRequest): Promise<HttpReply> {
    const { url, method = 'GET', headers, form, timeout, fresh, signal } = request;
    const abort = new AbortController();
    let late = false;
    const limit = timeout
      ? setTimeout(() => {
          late = true;
          abort.abort();
        }, timeout * 1000)
      : undefined;
    const giveUp = () => abort.abort();
    if (signal?.aborted) giveUp();
    signal?.addEventListener('abort', giveUp);
    try {
      const reply = await fetch(url, {
        method,
        headers,
        body: form && new URLSearchParams(form),
        cache: fresh ? 'no-store' : 'default',
        signal: abort.signal,
      });
      return { status: reply.status, bytes: new Uint8Array(await reply.arrayBuffer()) };
    } catch {
      throw new NetworkError(signal?.aborted ? 'aborted' : late ? 'timeout' : 'offline', url);
    } finally {
      clearTimeout(limit);
      signal?.removeEventListener('abort', giveUp);
    }
  },
};
