import { fetchNetwork } from '../../../src/engine/host/fetch';
import type { HttpReply, HttpRequest } from '../../../src/engine/host/host';
import { TIME } from './time';

/** The one that this page is from. It learns the time from each message. */
export class ListeningServer {
  readonly address = location.origin;
  readonly restores = 0;
  private now = () => 0;

  async start({ clock }: { clock: () => number }): Promise<void> {
    this.now = clock;
  }

  request(request: HttpRequest): Promise<HttpReply> {
    const headers = { ...request.headers, [TIME]: String(this.now()) };
    return fetchNetwork.request({ ...request, headers });
  }

  async stop(): Promise<void> {}
}

export { ListeningServer as DirectServer, ListeningServer as SessionServer };
export const tables = undefined;
