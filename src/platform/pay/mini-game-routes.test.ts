/*
 * Runs purchases of both mini-game routes against scripted server replies, and checks how each
 * ends and what it told the server. Order placing, the login dialog and the host's charge are
 * replaced, so only the route's own decisions are tested. Two smaller tests cover the goods text
 * and the price format.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { stubSlot } from '../../core/stub-port';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { pbMsg } from '../../protocol/messages';
import { NetworkResponse } from '../../protocol/network-response';
import { getPayAttachStr, MiniGamePurchase } from './mini-game-routes';
import { PayFailCode, type PayRequest } from './pay-define';
import { PaySDKAgent } from './pay-sdk-agent';
import { placeOrder } from './place-order';
import { payWindows } from './ports';
import { formatPrice } from './price';

vi.mock('./place-order');
afterEach(() => vi.resetAllMocks());

const { EnCode, EnMid } = pbMsg;
const { None, Cancel, NetworkError } = PayFailCode;

const reply = (body: Partial<pbMsg.NsBody>) =>
  NetworkResponse.parseMessage(
    EnMid.MID_NC_IAP_BUY,
    pbMsg.NsMessage.create({ bodies: [pbMsg.NsBody.create({ body: new Uint8Array(), ...body })] }),
  );
/**
 * "short" says that the balance lacks money, and "silence" stands for no reply at all.
 */
const replies = {
  placed: reply({ mid: EnMid.MID_NS_IAP_BUY }),
  short: reply({ mid: EnMid.MID_NS_IAP_NEED_PAY }),
  expired: reply({ mid: EnMid.MID_NC_IAP_BUY, code: EnCode.CODE_INVALID_TOKEN }),
  silence: null,
};

class Agent extends PaySDKAgent {}

// Each row gives the route, the replies in order, the result of the charge, whether the player
// logs in again, and the expected end. The third row uses up all three logins and still succeeds;
// in the fourth, a fourth expired reply ends the purchase.
test.each([
  ['byWeChat', 'short placed', None, true, None],
  ['byWeChat', 'short', NetworkError, true, Cancel],
  ['byWeChat', 'expired expired short expired placed', None, true, None],
  ['byWeChat', 'expired expired expired expired', None, true, NetworkError],
  ['byWeChat', 'expired', None, false, Cancel],
  ['byPrepaidOrder', 'expired placed', None, true, None],
  ['byPrepaidOrder', 'placed', NetworkError, true, Cancel],
  ['byPrepaidOrder', 'silence', None, true, NetworkError],
] as const)('%s: server %s, host %i, login %s: %i', async (route, script, charged, login, end) => {
  setHost(new NodeHost());
  const steps = script.split(' ') as (keyof typeof replies)[];
  for (const step of steps) vi.mocked(placeOrder).mockResolvedValueOnce(replies[step]);
  stubSlot(payWindows, { logInAgain: async () => login });
  const agent = new Agent();
  vi.spyOn(agent, 'charge').mockResolvedValue(charged);
  expect(await new MiniGamePurchase({} as PayRequest, agent)[route]()).toBe(end);
  // Orders placed after the first "short" must carry afterPay, also when a login comes between.
  // The third row expects false, false, false, true, true.
  const asked = vi.mocked(placeOrder).mock.calls.map(([, , more]) => more?.afterPay);
  expect(asked).toEqual(steps.map((_, index) => steps.slice(0, index).includes('short')));
});

test.each([
  [[], '{}'],
  [[{ type: 2, amount: 120 }], '{"rewards":[{"type":2,"item_id":"","amount":120}]}'],
  [
    ['7', '8'].map((itemId) => ({ type: 19, itemId, amount: 1 })),
    '{"rewards":[{"item_id":"19_7_1|19_8_1"}]}',
  ],
])('the customer service reads %o as %s', (goods, text) => {
  // Creating the message fills in the missing itemId, hence the empty item_id in the expected
  // text.
  const rewards = goods.map((good) => pbMsg.RewardItem.create(good));
  expect(getPayAttachStr({ rewards })).toBe(text);
});

// In floating point 0.1 + 0.2 is slightly more than 0.3, so the price has to be rounded. Whole
// yuan show no decimals.
test('a price is shown to the fen', () => {
  expect([6, 6.48, 0.1 + 0.2].map(formatPrice)).toEqual(['￥6', '￥6.48', '￥0.30']);
});
