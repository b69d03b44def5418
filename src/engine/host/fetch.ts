import { type HttpReply, type HttpRequest, type Network, NetworkError } from './host';

/** The network of every host that has `fetch`. */
export const fetchNetwork: Network = {
  resolve: (url) => (globalThis.location ? new URL(url, location.href).href : url),

  // Browsers open six connections to one address. The game's messages need one of them.
  filesAtOnce: 5,

  async request(request: HttpRequest): Promise<HttpReply> {
    const { url, method = 'GET', headers, form, timeout, patience, fresh, signal } = request;
    const abort = new AbortController();
    const giveUp = () => abort.abort();
    const limit = new Limit(timeout, giveUp);
    const silence = new Limit(patience, giveUp);
    if (signal?.aborted) giveUp();
    signal?.addEventListener('abort', giveUp);
    try {
      const reply = await fetch(url, {
        method,
        headers,
        body: form && new URLSearchParams(form),
        // Unlike "no-store", this also puts a damaged copy in the browser's cache right.
        cache: fresh ? 'reload' : 'default',
        signal: abort.signal,
      });
      return { status: reply.status, bytes: await readBody(reply, () => silence.restart()) };
    } catch {
      const late = limit.isOver || silence.isOver;
      throw new NetworkError(signal?.aborted ? 'aborted' : late ? 'timeout' : 'offline', url);
    } finally {
      limit.end();
      silence.end();
      signal?.removeEventListener('abort', giveUp);
    }
  },
};

/** Calls once after so many seconds; never without a number. */
class Limit {
  isOver = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly seconds: number | undefined,
    private readonly onOver: () => void,
  ) {
    this.restart();
  }

  restart(): void {
    this.end();
    if (!this.seconds) return;
    this.timer = setTimeout(() => {
      this.isOver = true;
      this.onOver();
    }, this.seconds * 1000);
  }

  end(): void {
    clearTimeout(this.timer);
  }
}

async function readBody(reply: Response, onArrival: () => void): Promise<Uint8Array> {
  const reader = reply.body?.getReader();
  const parts: Uint8Array<ArrayBuffer>[] = [];
  for (;;) {
    onArrival();
    const { value } = (await reader?.read()) ?? {};
    if (!value) return new Uint8Array(await new Blob(parts).arrayBuffer());
    parts.push(value);
  }
}
