import type { pbMsg } from './messages';
import { NetworkManager } from './network-manager';
import type { NetworkResponse } from './network-response';

/** The server's reply, which may be a refusal; null when none came that can be trusted. */
export async function ask(id: pbMsg.EnMid, body?: object): Promise<NetworkResponse | null> {
  if (!NetworkManager.hasSession) return null;
  const request = NetworkManager.session.POST(id, body);
  await request.sendAsync().catch(() => {});
  return request.isSuccess || request.refusalCode ? request.response : null;
}
