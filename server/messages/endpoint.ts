import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { chooseEncoding, compress } from '../compress';
import type { Handler } from '../http';
import { limits } from '../limits';
import { senderNetwork } from '../sender-address';
import { readBody, send } from '../transfer';
import type { Dispatcher } from './dispatcher';
import { guestCookieHeader, readGuestCookie } from './guest-cookie';
import { PendingBytes } from './pending-bytes';

/**
 * Receives the game's messages. A request is a form with one field `data`, and the reply is plain
 * text. Both contain a message in base64.
 */
export function messageEndpoint(dispatcher: Dispatcher, behindProxy: boolean): Handler {
  const pending = new PendingBytes();
  return async (request, response, path) => {
    if (path !== DefaultBaseURL) return false;
    const respond = (status: number, text: string | Buffer, headers = {}): true => {
      send(response, status, text, headers);
      return true;
    };
    if (request.method !== 'POST')
      return respond(405, 'Send messages with POST.', { Allow: 'POST' });
    const form = await readBody(request, limits.requestBytes);
    // The phone has lost its network. Nobody can receive a reply, and this is too common to be
    // logged.
    if (form === 'aborted') return true;
    if (form === 'too long') return respond(413, 'The message is too long.');
    const address = senderNetwork(request, behindProxy);
    if (!pending.hasRoom(address, form.length))
      return respond(429, 'Too many requests from this address at the same time.');
    const message = decodeMessage(readDataField(form.toString()));
    if (!message) return respond(400, 'This is not a message of the game.');
    const cookie = readGuestCookie(request);
    const handling = dispatcher.dispatch({ ...message, address, cookie });
    const reply = await pending.countDuring(address, form.length, handling);
    if (!reply) {
      response.destroy();
      return true;
    }
    const text = Buffer.from(encodeReply(reply));
    const headers = guestCookieHeader(request, reply);
    const encoding = chooseEncoding(request, text.length);
    if (!encoding) return respond(200, text, headers);
    return respond(200, await compress(text, encoding), {
      ...headers,
      'Content-Encoding': encoding,
    });
  };
}

/**
 * Returns the field `data` of a form. Doesn't use `URLSearchParams`, because that is many times
 * slower: it would take longer than everything else that a save needs.
 */
function readDataField(form: string): string {
  const field = form.split('&').find((one) => one.startsWith('data=')) ?? '';
  return field.slice('data='.length);
}

export const encodeReply = (reply: pbMsg.NsMessage): string =>
  Buffer.from(pbMsg.NsMessage.encode(reply)).toString('base64');

/**
 * Decodes a message from base64, which may still be escaped as in a form. Returns null if the
 * message is invalid.
 */
export function decodeMessage(data: string): { head: pbMsg.NcHead; body: pbMsg.NcBody } | null {
  try {
    const bytes = Buffer.from(decodeURIComponent(data), 'base64');
    const { head, body } = pbMsg.NcMessage.decode(bytes);
    return head && body && /^[0-9a-f]{32}$/.test(head.msgId) ? { head, body } : null;
  } catch {
    return null;
  }
}
