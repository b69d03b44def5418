import { takePayment } from '../features/payment/channel-payments';
import type { Handler } from '../http';
import { limits } from '../limits';
import type { Dispatcher } from '../messages/dispatcher';
import { Refusal } from '../messages/refusal';
import { readBody, send } from '../transfer';
import { channelNames, type Verifiers } from './verifier';

/** Where a channel posts what it has collected. It repeats a notice until it gets a 200. */
export function paymentEndpoint(dispatcher: Dispatcher, verifiers: Verifiers): Handler {
  return async (request, response, path) => {
    if (request.method !== 'POST') return false;
    const channel = channelNames.find((name) => path === `/paid/${name}`);
    if (!channel) return false;
    const notice = await readBody(request, limits.noticeBytes);
    const payment =
      typeof notice === 'string' ? null : await verifiers[channel]?.readPayment(notice.toString());
    try {
      if (payment) await dispatcher.act((context) => takePayment(context, channel, payment));
      send(response, payment ? 200 : 403, payment ? 'success' : 'The notice is not believed.');
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      console.error(`The payment ${payment?.id} at ${channel} buys nothing and needs a refund.`);
      send(response, 409, 'The payment fits no order.');
    }
    return true;
  };
}
