import { decodeMessage } from '../../server/messages/endpoint';
import type { HttpRequest } from '../../src/engine/host/host';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import { NetworkResponse, type NetworkResponsePart } from '../../src/protocol/network-response';

/** What passed between a phone and the server. */
export interface Exchange {
  /** The request's; a retry has the same. */
  readonly id: string;
  /** Of the record that went along, and that the server has taken. */
  readonly uploadedVersion: number | undefined;
  /** The reply brought the whole record: the app begins with it. */
  readonly isLogin: boolean;
  /** All that the reply said besides. */
  readonly parts: readonly NetworkResponsePart[];
}

export const decodeReply = (bytes: Uint8Array): pbMsg.NsMessage =>
  pbMsg.NsMessage.decode(fromBase64(new TextDecoder().decode(bytes)));

export function readExchange({ form }: HttpRequest, reply: Uint8Array): Exchange {
  const { head, body } = decodeMessage(form?.data ?? '') ?? {};
  const message = decodeReply(reply);
  // It is long, and pays nothing.
  const others = message.bodies.filter(({ mid }) => mid !== pbMsg.EnMid.MID_NS_USER_DATA);
  const isLogin = others.length < message.bodies.length;
  const response = NetworkResponse.parseMessage(body?.mid ?? 0, { ...message, bodies: others });
  return {
    id: head?.msgId ?? '',
    uploadedVersion: response.isSuccess && body ? versionIn(body) : undefined,
    isLogin,
    parts: response.contents,
  };
}

/** Requests bring a save as their body, in it, or field by field. */
function versionIn({ mid, body }: pbMsg.NcBody): number | undefined {
  const message = NetworkConverter.messageClassFrom(mid)?.decode(body);
  if (message instanceof pbMsg.NcUserSaveData) return message.version;
  if (message instanceof pbMsg.NcIapFinishBuy) return message.dataVersion;
  const { saveData } = (message ?? {}) as { saveData?: pbMsg.NcUserSaveData | null };
  return saveData?.version;
}
