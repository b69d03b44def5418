import { type MessageClass, pbMsg } from './messages';
import { NetworkConverter } from './network-converter';
import { NetworkManager } from './network-manager';
import type { NetworkRequest } from './network-request';
import type { NetworkResponse } from './network-response';

export interface Answer<Reply> {
  readonly isSuccess: boolean;
  /** Null after a failure, or if the reply has no body. */
  readonly reply: Reply | null;
  /**
   * Code with which the server refused the message. 0 if it succeeded or the server couldn't be
   * reached.
   */
  readonly code: number;
  /**
   * The server's reply, even if it refused the message. Null if no reply arrived that can be
   * trusted.
   */
  readonly response: NetworkResponse | null;
}

export const noAnswer: Answer<never> = { isSuccess: false, reply: null, code: 0, response: null };

export const messageIdOf = (message: object): pbMsg.EnMid =>
  NetworkConverter.idOfClass(message.constructor) ?? pbMsg.EnMid.MID_UNKNOWN;

/**
 * Creates the request for a message, or for the id of a message without fields. The caller must
 * send it.
 */
export function createRequest(message: object | pbMsg.EnMid): NetworkRequest {
  const { session } = NetworkManager;
  return typeof message === 'number'
    ? session.POST(message)
    : session.POST(messageIdOf(message), message);
}

/**
 * Sends a message, or the id of a message without fields. Never rejects. It can't be used for
 * messages that contain the player's save: see `PlayerManager.request`.
 */
export async function askServer<Reply extends object = never>(
  message: object | pbMsg.EnMid,
  replyClass?: MessageClass<Reply>,
): Promise<Answer<Reply>> {
  if (!NetworkManager.hasServerAddress) return noAnswer;
  const request = createRequest(message);
  await request.sendAsync().catch(() => {});
  const { isSuccess, refusalCode: code } = request;
  const response = isSuccess || code ? request.response : null;
  const part = replyClass && response?.takeResponsePart(replyClass);
  return { isSuccess, reply: part?.isSuccess ? part.content : null, code, response };
}
