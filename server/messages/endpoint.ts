import type { IncomingMessage } from 'node:http';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { type Handler, send } from '../http';
import { limits } from '../limits';
import { senderAddress } from '../sender-address';
import type { Dispatcher } from './dispatcher';
import { readGuestCookie, setGuestCookie } from './guest-cookie';

/** The page may come from another address. Requests prove themselves, so any page may send them. */
const headers = { 'Access-Control-Allow-Origin': '*' };

/** Takes the game's messages: a form with one field `data`, and text in reply, both in base64. */
export function messageEndpoint(dispatcher: Dispatcher, behindProxy: boolean): Handler {
  const openRequests = new Map<string, number>();
  const count = (address: string, change: number): number => {
    const open = (openRequests.get(address) ?? 0) + change;
    if (open > 0) openRequests.set(address, open);
    else openRequests.delete(address);
    return open;
  };

  return async (request, response, path) => {
    if (path !== DefaultBaseURL) return false;
    const respond = (status: number, text: string, more = {}): true => {
      send(response, status, text, { ...headers, ...more });
      return true;
    };
    if (request.method !== 'POST') return respond(405, 'Messages are posted.', { Allow: 'POST' });
    const address = senderAddress(request, behindProxy);
    try {
      if (count(address, 1) > limits.openRequests) {
        return respond(429, 'Too many requests at once.', { Connection: 'close' });
      }
      const form = await readBody(request);
      // That is how phones lose their network: nobody is left to tell, and nothing is to be logged.
      if (form === 'aborted') return true;
      if (form === 'too long') return respond(413, 'The message is too long.');
      const message = readMessage(dataOf(form.toString()));
      if (!message) return respond(400, 'This is no message of the game.');
      const cookie = readGuestCookie(request);
      const reply = await dispatcher.dispatch({ ...message, address, cookie });
      if (reply) return respond(200, replyText(reply), setGuestCookie(request, reply));
      response.destroy();
      return true;
    } finally {
      count(address, -1);
    }
  };
}

/** What is too much is read and dropped: a sender that is cut off would not see the refusal. */
export async function readBody(request: IncomingMessage): Promise<Buffer | 'aborted' | 'too long'> {
  const chunks: Buffer[] = [];
  let length = 0;
  try {
    for await (const chunk of request) {
      length += chunk.length;
      if (length <= limits.requestBytes) chunks.push(chunk);
    }
  } catch {
    return 'aborted';
  }
  return length > limits.requestBytes ? 'too long' : Buffer.concat(chunks);
}

/** Many times faster than URLSearchParams, which would take longer than all the rest of a save. */
function dataOf(form: string): string {
  const field = form.split('&').find((one) => one.startsWith('data=')) ?? '';
  return field.slice('data='.length);
}

export const replyText = (reply: pbMsg.NsMessage): string =>
  Buffer.from(pbMsg.NsMessage.encode(reply)).toString('base64');

/** `data` is base64, escaped as in a form or not. */
export function readMessage(data: string): { head: pbMsg.NcHead; body: pbMsg.NcBody } | null {
  try {
    const bytes = Buffer.from(decodeURIComponent(data), 'base64');
    const { head, body } = pbMsg.NcMessage.decode(bytes);
    return head && body && /^[0-9a-f]{32}$/.test(head.msgId) ? { head, body } : null;
  } catch {
    return null;
  }
}
