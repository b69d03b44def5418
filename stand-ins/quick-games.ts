import type { HuaweiHost } from '../src/platform/hosts/huawei/host';
import type { OppoHost } from '../src/platform/hosts/oppo/host';
import type { QuickGameHost, TokenLogin } from '../src/platform/hosts/quick-game/host';
import type { VivoHost } from '../src/platform/hosts/vivo/host';
import { createCommonHost } from './common';
import {
  anyText,
  checkArguments,
  HostRefusal,
  jsonObject,
  nonEmptyText,
  oneOf,
  wholeNumber,
} from './contract';
import { checkSignedOrder, ProductShop } from './payments';
import { emptyResult, type StandIn, type Verdict } from './stand-in';

/**
 * Huawei's error code for a login that the player has closed. It is a text here, because some
 * versions of the host return it as text.
 */
const LOGIN_CLOSED = '7004';
/** Rule for the app's id and key: accepts only the value that `settings.ts` sets for this build. */
const ours = oneOf('stand-in');

/**
 * Calls with a null matter skip `decide`, so planned answers don't affect them. Exiting only runs
 * the `onHide` listeners: the app doesn't count as ended, so answers under way still reach the
 * game.
 */
const createQuickGameHost = (standIn: StandIn, answersVideoCalls = false): QuickGameHost => ({
  ...createCommonHost(standIn, answersVideoCalls),
  vibrateShort: standIn.createCall(null, {}, emptyResult),
  vibrateLong: standIn.createCall(null, {}, emptyResult),
  exitApplication: standIn.createCall(null, {}, () => standIn.hideApp()),
});

const createTokenLogin = (standIn: StandIn, by?: 'promise'): TokenLogin =>
  standIn.createCall('login', {}, () => ({ data: { token: standIn.logIn() } }), by);

export function installHuawei(standIn: StandIn): void {
  // The shop keeps its purchases in `standIn.memory`, so a new shop after a restart still knows
  // the uncleared ones.
  const shop = new ProductShop(standIn.memory);
  const access = { applicationID: ours, publicKey: ours };
  standIn.installGlobal<HuaweiHost>('qg', {
    ...createQuickGameHost(standIn),
    getLaunchOptionsSync: () => standIn.options.launch?.query ?? {},
    // Built without `createCall`, because `fail` takes two arguments here: "cancel" gives the text
    // code, "refuse" gives -1.
    gameLoginWithReal(options) {
      checkArguments(options, { forceLogin: oneOf(1), appid: ours });
      const answer = standIn.whileAppRuns(({ no, times }: Verdict) => {
        if (no) return options.fail?.(no, no === 'cancel' ? LOGIN_CLOSED : -1);
        const { nickName: displayName, avatarUrl: imageUri } = standIn.profile;
        // The login happens once, before the loop. An answer given twice carries the same proof,
        // and an unheard one (`times` is 0) still starts a new session.
        const proof = { gameAuthSign: standIn.logIn(), ts: '1' };
        const player = { playerId: displayName, playerLevel: 1, displayName, imageUri, ...proof };
        for (let time = 0; time < times; time++) options.success?.(player);
      });
      void standIn.decide('login').then(answer);
    },
    createPurchaseIntent: standIn.createCall(
      'pay',
      { ...access, productId: nonEmptyText, developerPayload: jsonObject },
      ({ productId, developerPayload }) =>
        shop.sell(productId, (fen) => {
          // Runs only after the shop has found the price and no uncleared purchase. The payment's
          // id that it returns becomes the purchase token, which the game later passes to
          // `consumeOwnedPurchase`.
          const { orderId } = JSON.parse(developerPayload);
          return standIn.payments.takeChannelPaymentAndNotify('huawei', { orderId, fen });
        }),
    ),
    obtainOwnedPurchases: standIn.createCall(null, access, () => ({
      inAppPurchaseDataList: shop
        .unclearedPurchases()
        .map((purchaseToken) => JSON.stringify({ purchaseToken })),
    })),
    consumeOwnedPurchase: standIn.createCall(
      null,
      { ...access, purchaseToken: nonEmptyText },
      (purchase) => {
        // False for an unknown or already cleared token. A `HostRefusal` fails the call without
        // recording a complaint.
        if (!shop.clearPurchase(purchase.purchaseToken))
          throw new HostRefusal('There is nothing to clear.');
      },
    ),
    hasShortcutInstalled: standIn.createCall(null, {}, () => false),
    installShortcut: standIn.createCall('shortcut', {}, emptyResult),
    setClipboardData: standIn.createCall(null, { data: nonEmptyText }, emptyResult),
  });
}

export function installOppo(standIn: StandIn): void {
  standIn.installGlobal<OppoHost>('qg', {
    ...createQuickGameHost(standIn),
    login: createTokenLogin(standIn),
    getUserInfo: standIn.createCall('profile', {}, () => {
      const { nickName, avatarUrl: avatar } = standIn.profile;
      return { data: { nickName, avatar } };
    }),
    getSystemInfo: standIn.createCall(null, {}, () => ({ platformVersionCode: 1100 })),
    pay: standIn.createCall(
      'pay',
      {
        appId: ours,
        token: nonEmptyText,
        timestamp: wholeNumber,
        paySign: nonEmptyText,
        orderNo: nonEmptyText,
      },
      ({ paySign, orderNo: orderId, token, timestamp: timeStamp }) => {
        // The call itself has no amount, so the signed order supplies it. Claims are compared by
        // name, which is why `timestamp` is passed as `timeStamp`.
        const { amount: fen } = checkSignedOrder(paySign, { orderId, timeStamp, token });
        return standIn.payments.takeChannelPaymentAndNotify('oppo', { orderId, fen });
      },
    ),
  });
}

export function installVivo(standIn: StandIn): void {
  standIn.installGlobal<VivoHost>('qg', {
    ...createQuickGameHost(standIn, true),
    login: createTokenLogin(standIn, 'promise'),
    pay: standIn.createCall('pay', { orderInfo: jsonObject }, ({ orderInfo }) => {
      const { appId, name, notifyUrl, orderId, amount, paySign, ...unknown } =
        JSON.parse(orderInfo);
      checkArguments({ appId, name, ...unknown }, { appId: ours, name: anyText });
      // Must come before the payment, which uses the amount that the game claims. The comparison
      // is strict, so "600" doesn't match a signed 600.
      checkSignedOrder(paySign, { orderId, amount, notifyUrl });
      return standIn.payments.takeChannelPaymentAndNotify('vivo', { orderId, fen: amount });
    }),
    setClipboardData: standIn.createCall(null, { text: nonEmptyText }, emptyResult),
  });
}
