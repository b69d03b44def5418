import { type MessageClass, pbMsg } from './messages';
import { NetworkConverter } from './network-converter';
import { NetworkManager } from './network-manager';
import type { NetworkRequest } from './network-request';
import type { NetworkResponse } from './network-response';

export interface Answer<Reply> {
  readonly isSuccess: boolean;
  /** Null after a failure, and for a reply without a body. */
  readonly reply: Reply | null;
  /** With which the server refused; 0 also when it could not be reached. */
  readonly code: number;
  /** Null when none came that can be trusted. It may be a refusal. */
  readonly response: NetworkResponse | null;
}

export const noAnswer: Answer<never> = { isSuccess: false, reply: null, code: 0, response: null };

export const messageIdOf = (message: object): pbMsg.EnMid =>
  NetworkConverter.idOfClass(message.constructor) ?? pbMsg.EnMid.MID_UNKNOWN;

/** The request of a message, or of the id of one that has no fields. Its caller sends it. */
export function createRequest(message: object | pbMsg.EnMid): NetworkRequest {
  const { session } = NetworkManager;
  return typeof message === 'number'
    ? session.POST(message)
    : session.POST(messageIdOf(message), message);
}

/** Sends a message that takes no save along, or the id of one that has no fields. Never rejects. */
export async function askServer<Reply extends object = never>(
  message: object | pbMsg.EnMid,
  replyClass?: MessageClass<Reply>,
): Promise<Answer<Reply>> {
  if (!NetworkManager.hasSession) return noAnswer;
  const request = createRequest(message);
  await request.sendAsync().catch(() => {});
  const { isSuccess, refusalCode: code } = request;
  const response = isSuccess || code ? request.response : null;
  const part = replyClass && response?.takeResponsePart(replyClass);
  return { isSuccess, reply: part?.isSuccess ? part.content : null, code, response };
}
