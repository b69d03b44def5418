import type { IncomingMessage } from 'node:http';
import { fromBase64, toBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { type Handler, send } from '../http';
import type { Dispatcher } from './dispatcher';

const path = '/kesto/api/msg';

/** Many times the record of a player who has played for years. */
const LONGEST_REQUEST = 8 * 1024 * 1024;

/** The page may come from another address. Requests prove themselves, so any page may send them. */
const headers = { 'Access-Control-Allow-Origin': '*' };

/** Takes the game's messages: a form with one field `data`, answered by text, both in base64. */
export function messageEndpoint(dispatcher: Dispatcher): Handler {
  return async (request, response, asked) => {
    if (asked !== path) return false;
    if (request.method !== 'POST') {
      send(response, 405, 'Messages are posted.', { ...headers, Allow: 'POST' });
      return true;
    }
    const form = await readText(request);
    if (form === null) {
      send(response, 413, 'The message is too long.', { ...headers, Connection: 'close' });
      return true;
    }
    const message = readMessage(form);
    if (!message) {
      send(response, 400, 'This is no message of the game.', headers);
      return true;
    }
    const reply = await dispatcher.answer(message.head, message.body);
    if (reply) send(response, 200, toBase64(pbMsg.NsMessage.encode(reply)), headers);
    else response.destroy();
    return true;
  };
}

/** Null when there is too much of it. */
async function readText(request: IncomingMessage): Promise<string | null> {
  const chunks: Buffer[] = [];
  let length = 0;
  for await (const chunk of request) {
    length += chunk.length;
    if (length > LONGEST_REQUEST) return null;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

function readMessage(form: string): { head: pbMsg.NcHead; body: pbMsg.NcBody } | null {
  try {
    const data = new URLSearchParams(form).get('data') ?? '';
    const { head, body } = pbMsg.NcMessage.decode(fromBase64(data));
    return head && body && /^[0-9a-f]{32}$/.test(head.msgId) ? { head, body } : null;
  } catch {
    return null;
  }
}
