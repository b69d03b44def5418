import type { Handler } from '../http';
import { limits } from '../limits';
import { readBody, send } from '../transfer';
import { ChannelService, type ChannelServiceOptions } from './channel-service';

const BASE = '/channel';
const headers = { 'Content-Type': 'application/json' };

/**
 * Serves the stand-in for the channel's service, for testing without the real one, under /channel.
 * A request is a form with one field `data` in JSON, and the reply is JSON too.
 */
export function channelEndpoint(options?: ChannelServiceOptions): Handler {
  const service = new ChannelService(options);
  return async (request, response, path) => {
    if (!path.startsWith(`${BASE}/`) || request.method !== 'POST') return false;
    const form = await readBody(request, limits.requestBytes);
    if (form === 'aborted') return true;
    const text = form.toString();
    // The host reports a payment to the service, and repeats this until it gets status 200.
    if (path === `${BASE}/host/paid`) {
      const isKnown = await service.takePayment(JSON.parse(text));
      send(response, isKnown ? 200 : 409, isKnown ? 'success' : 'The payment fits no order.');
      return true;
    }
    const data = readData(text);
    if (data) {
      const reply = await service.reply(path.slice(BASE.length), data);
      send(response, 200, JSON.stringify(reply), headers);
    } else {
      send(response, 400, 'This is not a request to the channel.');
    }
    return true;
  };
}

function readData(form: string): object | null {
  try {
    return Object(JSON.parse(new URLSearchParams(form).get('data') ?? ''));
  } catch {
    return null;
  }
}
