import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { pbMsg } from './messages';

const { EnMid } = pbMsg;

/** These requests concern no player, so they need no signature. */
export const unsignedRequests: ReadonlySet<number> = new Set([
  EnMid.MID_NC_GAME_CONFIG,
  EnMid.MID_NC_GAME_VERSION_CONFIG,
]);

/**
 * Replies to these requests aren't signed. Most of them bring the player's first token, and the
 * game can't check a signature before it has that. Only the repeated message id shows that they are
 * genuine.
 */
const unsignedReplies: ReadonlySet<number> = new Set([
  ...unsignedRequests,
  EnMid.MID_NC_AUTO_LOGIN,
  EnMid.MID_NC_ACCOUNT_LOGIN,
  EnMid.MID_NC_QQ_AUTH_LOGIN,
  EnMid.MID_NC_TT_AUTH_LOGIN,
  EnMid.MID_NC_VISITOR_LOGIN,
  EnMid.MID_NC_WX_AUTH_LOGIN,
  EnMid.MID_NC_KV_AUTH_LOGIN,
  EnMid.MID_NC_HUA_WEI_AUTH_LOGIN,
  EnMid.MID_NC_VIVO_AUTH_LOGIN,
  EnMid.MID_NC_OPPO_AUTH_LOGIN,
  EnMid.MID_NC_ENERGY_AUTH_LOGIN,
  EnMid.MID_NC_W_Z_SDK_AUTH_LOGIN,
  EnMid.MID_NC_APPLE_AUTH_LOGIN,
  EnMid.MID_NC_T_O_L_SDK_AUTH_LOGIN,
  EnMid.MID_NC_QUICK_AUTH_LOGIN,
]);

type Head = Pick<pbMsg.NcHead, 'cTime' | 'uid' | 'msgId'>;

export function signRequest({ cTime, uid, msgId }: Head, token: string): string {
  return sign(cTime, uid, msgId, token);
}

export function signReply(head: Head, reply: pbMsg.NsMessage, token: string): string {
  return sign(reply.cTime, reply.sTime, head.uid, head.msgId, token);
}

/** Signs the log of gains and expenses, because no other signature covers it. */
export function signOperations(
  { cTime, uid, msgId }: Head,
  token: string,
  operationsAsBase64: string,
): string {
  return sign(cTime, uid, msgId, token, operationsAsBase64);
}

/**
 * Returns what is wrong with a reply, or null if it can be trusted. Any of the `tokens` may have
 * signed it.
 */
export function findReplyFault(
  { head, body }: pbMsg.NcMessage,
  reply: pbMsg.NsMessage,
  tokens: readonly string[],
): string | null {
  if (!head || reply.msgId !== head.msgId) return 'msgId invalid';
  const id = body?.mid ?? EnMid.MID_UNKNOWN;
  if (unsignedReplies.has(id)) return null;
  const trusted = tokens.some((token) => reply.sign === signReply(head, reply, token));
  return trusted ? null : `cmd ${id} sign invalid`;
}

function sign(...parts: readonly (string | number)[]): string {
  return bytesToHex(md5(utf8ToBytes(parts.join(''))));
}
