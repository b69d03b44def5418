import { afterEach, expect, test, vi } from 'vitest';
import { installStandIn, removeStandIn } from '../../../../stand-ins';
import { stubSlot } from '../../../core/stub-port';
import { setHost } from '../../../engine';
import { NodeHost } from '../../../engine/host/node/node-host';
import { pbMsg } from '../../../protocol/messages';
import { NetworkResponse } from '../../../protocol/network-response';
import { PayFailCode, type PayRequest } from '../../pay/pay-define';
import { orderAtConfirmedPrice } from '../../pay/place-order';
import { payWindows } from '../../pay/ports';
import { PayQQSDKAgent } from '../qq/pay-agent';
import { PayMidasSDKAgent } from './pay-agent';

// Vitest moves this call above the imports, so the pay agents get the mock too.
vi.mock('../../pay/place-order');
// Drops recorded calls and unused replies, which would otherwise leak into the next case.
afterEach(() => {
  vi.resetAllMocks();
  removeStandIn();
});

const { EnCode, EnMid } = pbMsg;
const { None, Cancel, NetworkError, Dismissed } = PayFailCode;

/**
 * Builds the server's answer to a purchase. The empty body comes before the spread, so it counts
 * only where a case gives none, as in 'expired'.
 */
const reply = (body: Partial<pbMsg.NsBody>) =>
  NetworkResponse.parseMessage(
    EnMid.MID_NC_IAP_BUY,
    pbMsg.NsMessage.create({ bodies: [pbMsg.NsBody.create({ body: new Uint8Array(), ...body })] }),
  );
const order = pbMsg.NsIapBuy.encode({ PrePayId: '7-1', amount: 600 });
const shortage = pbMsg.NsIapNeedPay.encode({ needBuy: 600, offerId: 'stand-in' });
/**
 * The keys are the words used in the scripts below. 'silence' is null, which is what the agent
 * sees when no reply arrives.
 */
const replies = {
  placed: reply({ mid: EnMid.MID_NS_IAP_BUY, body: order }),
  short: reply({ mid: EnMid.MID_NS_IAP_NEED_PAY, body: shortage }),
  expired: reply({ mid: EnMid.MID_NC_IAP_BUY, code: EnCode.CODE_INVALID_WX_SESSION_KEY }),
  silence: null,
};

const agents = { wechat: PayMidasSDKAgent, qq: PayQQSDKAgent };

// The columns are the host, the server's replies in order, the host's answer to the payment,
// whether the player logs in again, and the expected end.
test.each([
  ['wechat', 'short placed', 'agree', true, None],
  // The server hasn't heard of the top-up yet. The purchase ends here, because the player must not
  // be asked for a second top-up.
  ['wechat', 'short short', 'agree', true, Dismissed],
  ['wechat', 'short', 'refuse', true, Cancel],
  ['wechat', 'expired expired short expired placed', 'agree', true, None],
  ['wechat', 'expired expired expired expired', 'agree', true, NetworkError],
  ['wechat', 'expired', 'agree', false, Cancel],
  ['qq', 'expired placed', 'agree', true, None],
  ['qq', 'placed', 'refuse', true, Cancel],
  ['qq', 'silence', 'agree', true, NetworkError],
] as const)(
  'on %s, with the server\'s replies "%s", the host\'s answer "%s" and a renewed login (%s), a payment ends with code %i',
  async (host, script, answer, login, end) => {
    setHost(new NodeHost());
    const standIn = installStandIn(host, { server: '' });
    standIn.answerNext('pay', answer);
    vi.spyOn(standIn.payments, 'takeChannelPaymentAndNotify').mockResolvedValue('');
    const steps = script.split(' ') as (keyof typeof replies)[];
    // There is one reply for each order that the agent should place.
    for (const step of steps) vi.mocked(orderAtConfirmedPrice).mockResolvedValueOnce(replies[step]);
    stubSlot(payWindows, { logInAgain: async () => login });
    expect(await new agents[host]().pay({} as PayRequest)).toBe(end);
    expect(standIn.complaints).toEqual([]);
    // Collects the afterPay flag of each order. An order without the option counts as false.
    const asked = vi
      .mocked(orderAtConfirmedPrice)
      .mock.calls.map(([, , more]) => more?.afterPay ?? false);
    // Orders after a shortage must be marked as placed after a payment. For 'expired expired short
    // expired placed', that is false, false, false, true, true. The comparison also fixes the
    // number of orders: 'expired expired expired expired' must lead to exactly four, and 'short'
    // with a refused payment to one.
    expect(asked).toEqual(steps.map((_, index) => steps.slice(0, index).includes('short')));
  },
);
