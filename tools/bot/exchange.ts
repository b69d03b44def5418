import { decodeMessage } from '../../server/messages/endpoint';
import type { HttpRequest } from '../../src/engine/host/host';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import { NetworkResponse, type NetworkResponsePart } from '../../src/protocol/network-response';

/** A request of a phone, and the server's reply. */
export interface Exchange {
  /** Id of the request. A retry has the same id. */
  readonly id: string;
  /** Version of the record that the request contained, if the server has accepted it. */
  readonly uploadedVersion: number | undefined;
  /** Whether the reply contained the whole record, with which the app then starts. */
  readonly isLogin: boolean;
  /** All parts of the reply except the player's record. */
  readonly parts: readonly NetworkResponsePart[];
}

export const decodeReply = (bytes: Uint8Array): pbMsg.NsMessage =>
  pbMsg.NsMessage.decode(fromBase64(new TextDecoder().decode(bytes)));

export function readExchange({ form }: HttpRequest, reply: Uint8Array): Exchange {
  const { head, body } = decodeMessage(form?.data ?? '') ?? {};
  const message = decodeReply(reply);
  // The player's record is left out, because it is long and never contains a payment.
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

/**
 * Returns the version of the save that a request contains: the save can be the request itself, one
 * of its fields, or spread over several fields.
 */
function versionIn({ mid, body }: pbMsg.NcBody): number | undefined {
  const message = NetworkConverter.messageClassFrom(mid)?.decode(body);
  if (message instanceof pbMsg.NcUserSaveData) return message.version;
  if (message instanceof pbMsg.NcIapFinishBuy) return message.dataVersion;
  const { saveData } = (message ?? {}) as { saveData?: pbMsg.NcUserSaveData | null };
  return saveData?.version;
}
