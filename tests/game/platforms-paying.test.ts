import { expect, onTestFinished, test, vi } from 'vitest';
import { ShopModel } from '../../src/config/models';
import { attachDuringTest, stubSlot } from '../../src/core/stub-port';
import type { HttpRequest } from '../../src/engine/host/host';
import { deleteAccountAndRestart } from '../../src/platform/login/delete-account';
import { type PaymentAnswer, payWindows } from '../../src/platform/pay/ports';
import { purchase } from '../../src/platform/pay/purchase';
import { SDKManager } from '../../src/platform/sdk-manager';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { orderGranted } from '../../src/store/fulfilment/ports';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { ProductShop } from '../../stand-ins/payments';
import type { Answer } from '../../stand-ins/stand-in';
import { type Target, targets } from '../../tools/platforms/targets';
import { type HostSession, startSessionOn } from '../support/host-driver';
import { passSeconds } from '../support/shopper';

const { EnMid, EnPayPointType } = pbMsg;

const DAY = 86_400;
/** Days from Monday, on which the simulated time begins, to Saturday. */
const SATURDAY = 5;
/** Longer than the game waits for an answer from any host, in seconds. */
const TOO_LONG = 130;

/** A player who buys the gift that is only sold on weekends. */
class Shopper {
  /** The ids of all goods that were delivered. */
  readonly delivered: string[] = [];

  /** Kinds of requests whose replies get lost. */
  private readonly unanswered = new Set<pbMsg.EnMid>();
  private webPaymentAnswer: PaymentAnswer = 'pay';

  private constructor(readonly play: HostSession) {
    attachDuringTest(orderGranted, ({ pid }) => this.delivered.push(pid));
    play.session.phone.fateOf = (request) =>
      this.unanswered.has(idOf(request)) ? 'unanswered' : 'fine';
  }

  static async begin(target: Target): Promise<Shopper> {
    const shopper = new Shopper(await startSessionOn(target));
    await shopper.reopenOnSaturday();
    return shopper;
  }

  /** Opens the app again on the next Saturday, because each weekend has its own gift. */
  async reopenOnSaturday(): Promise<void> {
    const weekday = Math.floor(this.play.session.world.days) % 7;
    await this.reopenAfter((weekday < SATURDAY ? 0 : 7) * DAY + (SATURDAY - weekday) * DAY);
  }

  passSeconds(seconds: number): Promise<void> {
    return passSeconds(this.play.session, seconds);
  }

  /** The replies to these requests get lost until the app is opened again. */
  loseRepliesTo(id: pbMsg.EnMid): void {
    this.unanswered.add(id);
  }

  /** Kills the app, and opens it again after this many seconds. */
  async reopenAfter(seconds: number): Promise<void> {
    const { driver, world } = this.play.session;
    await driver.kill();
    this.unanswered.clear();
    world.skipTime(seconds);
    let isOpen = false;
    void driver.open().then(() => {
      isOpen = true;
    });
    while (!isOpen) await this.passSeconds(1);
    stubSlot(payWindows, { showPaymentWindow: async () => this.webPaymentAnswer });
    void SDKManager.Pay.queryOrder();
    await this.passSeconds(5);
  }

  /** Returns whether the gift was paid, or undefined if the game doesn't know that in time. */
  async buyGift(answer: Answer): Promise<boolean | undefined> {
    const { pid = '' } = limitGift.giftModel ?? {};
    const options = { details: '限时礼包', propCount: 3 };
    return this.payWithAnswer(answer, () =>
      purchase(EnPayPointType.POINT_GIFT, { id: pid, price: 18.8 }, options),
    );
  }

  buyDiamonds(): Promise<boolean | undefined> {
    const row = ShopModel.getModelById('1090201')!;
    return this.payWithAnswer('agree', () =>
      purchase(EnPayPointType.POINT_SHOP, row, { details: '钻石' }),
    );
  }

  /** Lets the host deliver all answers and payment notices that it has held back. */
  async deliverLateAnswers(): Promise<void> {
    const { standIn } = this.play;
    standIn?.giveLateAnswers();
    if (standIn) standIn.payments.holdsNotices = false;
    await standIn?.payments.sendNotices();
    await this.passSeconds(30);
  }

  private async payWithAnswer(
    answer: Answer,
    work: () => Promise<boolean>,
  ): Promise<boolean | undefined> {
    if (this.play.standIn) this.play.standIn.answerNext('pay', answer);
    else this.setWebPaymentAnswer(answer);
    let result: boolean | undefined;
    void work().then((isPaid) => {
      result = isPaid;
    });
    await this.passSeconds(3);
    if (answer === 'late') await this.passSeconds(TOO_LONG);
    return result;
  }

  /**
   * Sets how a payment in the browser ends. The browser's payment window has no host that could
   * answer late, never or wrongly. In these cases, the server's reply to the payment gets lost
   * instead.
   */
  private setWebPaymentAnswer(answer: Answer): void {
    this.webPaymentAnswer = answer === 'cancel' ? answer : answer === 'refuse' ? 'fail' : 'pay';
    if (answer === 'late' || answer === 'unheard' || answer === 'denied')
      this.loseRepliesTo(EnMid.MID_NC_TILL_PAY);
    else this.unanswered.delete(EnMid.MID_NC_TILL_PAY);
  }
}

/** Returns the id of the request's message, or 0 if it goes to another service. */
function idOf({ url, form }: HttpRequest): pbMsg.EnMid {
  if (!url.endsWith(DefaultBaseURL)) return 0;
  return pbMsg.NcMessage.decode(fromBase64(form?.data ?? '')).body?.mid ?? 0;
}

/**
 * Each case has a name, the number of gifts that must be delivered, and what happens to the
 * payment.
 */
const cases: readonly (readonly [string, number, (shopper: Shopper) => Promise<void>])[] = [
  [
    'paid and answered',
    1,
    async (shopper) => {
      expect(await shopper.buyGift('agree')).toBe(true);
    },
  ],
  [
    'paid, and answered twice',
    1,
    async (shopper) => {
      expect(await shopper.buyGift('twice')).toBe(true);
    },
  ],
  [
    'paid, the app is killed, and opened again when the sale is over',
    1,
    async (shopper) => {
      await shopper.buyGift('unheard');
      await shopper.reopenAfter(3 * DAY);
    },
  ],
  [
    'paid, the app is killed, and the channel tells the server of it when it is open again',
    1,
    async (shopper) => {
      const { standIn } = shopper.play;
      if (standIn) standIn.payments.holdsNotices = true;
      await shopper.buyGift('unheard');
      await shopper.reopenAfter(0);
      await shopper.deliverLateAnswers();
    },
  ],
  [
    'paid, but the host speaks of a failure',
    1,
    async (shopper) => {
      // In the browser, the reply is lost, so the game can't know that the gift was paid.
      expect(await shopper.buyGift('denied')).toBe(shopper.play.standIn !== null);
      await shopper.passSeconds(15);
    },
  ],
  [
    'slow beyond all time-outs',
    1,
    async (shopper) => {
      expect(await shopper.buyGift('late')).toBe(false);
      await shopper.deliverLateAnswers();
    },
  ],
  [
    'paid, but the channel tells the server of it much later',
    1,
    async (shopper) => {
      const { standIn } = shopper.play;
      if (standIn) standIn.payments.holdsNotices = true;
      await shopper.buyGift(standIn ? 'agree' : 'late');
      await shopper.passSeconds(30);
      await shopper.deliverLateAnswers();
    },
  ],
  [
    'paid twice, and the app is killed before it could clear the first purchase',
    2,
    async (shopper) => {
      shopper.loseRepliesTo(EnMid.MID_NC_IAP_FINISH_BUY);
      await shopper.buyGift('agree');
      await shopper.reopenAfter(0);
      expect(await shopper.buyGift('agree')).toBe(true);
    },
  ],
  [
    'refused by the host, and cancelled by the player',
    0,
    async (shopper) => {
      expect(await shopper.buyGift('refuse')).toBe(false);
      expect(await shopper.buyGift('cancel')).toBe(false);
    },
  ],
  [
    'two at once: the host is late with the first',
    2,
    async (shopper) => {
      expect(await shopper.buyGift('late')).toBe(false);
      // In the browser, the first gift is already paid and will soon arrive.
      for (let tries = 0; shopper.delivered.length === 0 && tries < 3; tries++) {
        await shopper.buyGift('agree');
      }
      await shopper.deliverLateAnswers();
      if (shopper.delivered.length === 1) await shopper.buyGift('agree');
    },
  ],
];

test.each(targets)('%s delivers everything that was paid, once', async (target) => {
  const shopper = await Shopper.begin(target);
  const gifts: Record<string, number> = {};
  for (const [name, , play] of cases) {
    await play(shopper);
    gifts[name] = shopper.delivered.splice(0).length;
    // However the purchase of the gift has ended, it must not prevent another purchase.
    expect(await shopper.buyDiamonds(), name).toBe(true);
    expect(shopper.delivered.splice(0), name).toHaveLength(1);
    await shopper.reopenOnSaturday();
  }
  expect(gifts).toEqual(Object.fromEntries(cases.map(([name, count]) => [name, count])));
});

test.each(['ios', 'huawei'] as const)(
  'after a restored server has forgotten a purchase, %s can sell at the same price again a week later',
  async (target) => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    onTestFinished(() => void vi.restoreAllMocks());
    const shopper = await Shopper.begin(target);
    const { operator, accounts, driver, phone } = shopper.play.session;
    const backup = operator.backUp(accounts);
    shopper.loseRepliesTo(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
    await shopper.buyDiamonds();
    await driver.kill();
    await operator.restore(backup, accounts);
    // The player can buy again after a week, which begins only with the server's first reply. So
    // this start without a reply must not count.
    const { fateOf } = phone;
    phone.fateOf = (request) =>
      idOf(request) === EnMid.MID_NC_IAP_CLEARABLE ? 'unanswered' : fateOf(request);
    await shopper.reopenAfter(0);
    phone.fateOf = fateOf;
    await shopper.reopenAfter(3 * DAY);
    const sales = [await shopper.buyDiamonds()];
    // A new player on the same phone must wait, too, because the phone keeps its account at the app
    // store.
    await Promise.all([deleteAccountAndRestart(), shopper.passSeconds(5)]);
    for (let day = 1; day <= 6; day++) {
      await shopper.reopenAfter(DAY);
      sales.push(await shopper.buyDiamonds());
    }
    expect(sales).toEqual(Array(7).fill(false));
    // The store fails to clear the purchase, and then the server forgets that it has allowed this.
    vi.spyOn(ProductShop.prototype, 'clearPurchase').mockReturnValueOnce(false);
    await shopper.reopenAfter(DAY);
    await driver.kill();
    await operator.restore(backup, accounts);
    for (let sale = 1; sale <= 2; sale++) {
      await shopper.reopenAfter(0);
      expect(await shopper.buyDiamonds()).toBe(true);
    }
    expect(log.mock.calls).toEqual([[expect.stringMatching(/refund/)]]);
  },
);

test('goods that WeChat has sold from a balance are delivered once, even if the reply was lost', async () => {
  const shopper = await Shopper.begin('wechat');
  const { standIn } = shopper.play;
  await standIn?.payments.takeChannelPaymentAndNotify('wechat', {
    account: standIn.account,
    fen: 2000,
  });
  // The player agrees to try again, but only after the goods have arrived.
  const goods = new Promise<void>((resolve) => attachDuringTest(orderGranted, () => resolve()));
  stubSlot(payWindows, { askRetry: () => goods.then(() => true) });
  shopper.loseRepliesTo(EnMid.MID_NC_IAP_BUY);
  void shopper.buyDiamonds();
  await shopper.passSeconds(60);
  expect([shopper.delivered, SDKManager.Pay.isBuying]).toEqual([['1090201'], false]);
});
