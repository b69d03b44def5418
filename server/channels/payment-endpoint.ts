/*
 * Turns a channel's POST into either a credited payment or a priced order, and its outcome into a
 * status: 200 when the work is done, 403 for a notice that wasn't confirmed, 409 for one that was
 * refused. Other errors leave the handler, so no status is sent here.
 */
import {
  creditPayment,
  placeCustomerServiceOrder,
  rememberRefusedPayment,
} from '../features/payment/channel-payments';
import type { Handler } from '../http';
import { limits } from '../limits';
import type { Dispatcher } from '../messages/dispatcher';
import { Refusal } from '../messages/refusal';
import { readBody, send } from '../transfer';
import { type ChannelName, channelNames, type Notice, type Verifiers } from './verifier';

/**
 * Receives the notices of payment channels: about payments that they have collected, and about
 * goods for which a player wants to pay at their customer service. A channel repeats a notice until
 * it gets status 200.
 */
export function paymentEndpoint(dispatcher: Dispatcher, verifiers: Verifiers): Handler {
  const take = (channel: ChannelName, notice: Notice): Promise<string> =>
    dispatcher.runAsServer(async (context) => {
      // Only an enquiry has a `uid`. Its reply carries the order and price as JSON, while a
      // payment is answered with a fixed word.
      if ('uid' in notice) return JSON.stringify(await placeCustomerServiceOrder(context, notice));
      await creditPayment(context, channel, notice);
      return 'success';
    });

  return async (request, response, path) => {
    if (request.method !== 'POST') return false;
    const channel = channelNames.find((name) => path === `/paid/${name}`);
    if (!channel) return false;
    const text = await readBody(request, limits.paymentNoticeBytes);
    // A string from `readBody`, or a channel without a verifier, leaves no notice and leads to
    // 403.
    const notice =
      typeof text === 'string' ? null : await verifiers[channel]?.readNotice(text.toString());
    try {
      // The reply is sent only after `take` has finished, so a refusal can still be answered with
      // 409 below.
      if (notice) send(response, 200, await take(channel, notice));
      else send(response, 403, 'The notice could not be verified.');
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      // Only a payment has an `id`. A refused enquiry has collected no money, so there is nothing
      // to refund or remember.
      if (notice && 'id' in notice) {
        console.error(
          `The payment ${notice.id} at ${channel} matches no order. Refund it at ${channel}.`,
        );
        await dispatcher.runAsServer((context) => rememberRefusedPayment(context, channel, notice));
      }
      send(response, 409, 'The notice fits no order.');
    }
    return true;
  };
}
