import type { HuaweiHost } from '../src/platform/hosts/huawei/host';
import type { OppoHost } from '../src/platform/hosts/oppo/host';
import type { QuickGameHost, TokenLogin } from '../src/platform/hosts/quick-game/host';
import type { VivoHost } from '../src/platform/hosts/vivo/host';
import { commonHost } from './common';
import { anyText, check, HostsNo, json, oneOf, text, whole } from './contract';
import { done, type StandIn, type Verdict } from './stand-in';
import { ProductShop, signedOrder } from './till';

/** Huawei's code for a login that the player has closed; some versions write it as a text. */
const LOGIN_CLOSED = '7004';
/** What the build was made for, by `settings.ts`. */
const ours = oneOf('stand-in');

const quickGame = (standIn: StandIn, answersVideoCalls = false): QuickGameHost => ({
  ...commonHost(standIn, answersVideoCalls),
  vibrateShort: standIn.call(null, {}, done),
  vibrateLong: standIn.call(null, {}, done),
  exitApplication: standIn.call(null, {}, () => standIn.hide()),
});

const tokenLogin = (standIn: StandIn, by?: 'promise'): TokenLogin =>
  standIn.call('login', {}, () => ({ data: { token: standIn.logIn() } }), by);

export function huawei(standIn: StandIn): void {
  const shop = new ProductShop(standIn.memory);
  const access = { applicationID: ours, publicKey: ours };
  standIn.expose<HuaweiHost>('qg', {
    ...quickGame(standIn),
    getLaunchOptionsSync: () => standIn.options.launch?.query ?? {},
    gameLoginWithReal(options) {
      check(options, { forceLogin: oneOf(1), appid: ours });
      const answer = standIn.heard(({ no, times }: Verdict) => {
        if (no) return options.fail?.(no, no === 'cancel' ? LOGIN_CLOSED : -1);
        const { nickName: displayName, avatarUrl: imageUri } = standIn.profile;
        const proof = { gameAuthSign: standIn.logIn(), ts: '1' };
        const player = { playerId: displayName, playerLevel: 1, displayName, imageUri, ...proof };
        for (let time = 0; time < times; time++) options.success?.(player);
      });
      void standIn.ask('login').then(answer);
    },
    createPurchaseIntent: standIn.call(
      'pay',
      { ...access, productId: text, developerPayload: json },
      ({ productId, developerPayload }) =>
        shop.sell(productId, (fen) => {
          const { orderId } = JSON.parse(developerPayload);
          return standIn.till.take('huawei', { orderId, fen });
        }),
    ),
    obtainOwnedPurchases: standIn.call(null, access, () => ({
      inAppPurchaseDataList: shop.open().map((purchaseToken) => JSON.stringify({ purchaseToken })),
    })),
    consumeOwnedPurchase: standIn.call(null, { ...access, purchaseToken: text }, (purchase) => {
      if (!shop.clear(purchase.purchaseToken)) throw new HostsNo('There is nothing to clear.');
    }),
    hasShortcutInstalled: standIn.call(null, {}, () => false),
    installShortcut: standIn.call('shortcut', {}, done),
    setClipboardData: standIn.call(null, { data: text }, done),
  });
}

export function oppo(standIn: StandIn): void {
  standIn.expose<OppoHost>('qg', {
    ...quickGame(standIn),
    login: tokenLogin(standIn),
    getUserInfo: standIn.call('profile', {}, () => {
      const { nickName, avatarUrl: avatar } = standIn.profile;
      return { data: { nickName, avatar } };
    }),
    getSystemInfo: standIn.call(null, {}, () => ({ platformVersionCode: 1100 })),
    pay: standIn.call(
      'pay',
      { appId: ours, token: text, timestamp: whole, paySign: text, orderNo: text },
      ({ paySign, orderNo: orderId, token, timestamp: timeStamp }) => {
        const { amount: fen } = signedOrder(paySign, { orderId, timeStamp, token });
        return standIn.till.take('oppo', { orderId, fen });
      },
    ),
  });
}

export function vivo(standIn: StandIn): void {
  standIn.expose<VivoHost>('qg', {
    ...quickGame(standIn, true),
    login: tokenLogin(standIn, 'promise'),
    pay: standIn.call('pay', { orderInfo: json }, ({ orderInfo }) => {
      const { appId, name, notifyUrl, orderId, amount, paySign, ...unknown } =
        JSON.parse(orderInfo);
      check({ appId, name, ...unknown }, { appId: ours, name: anyText });
      signedOrder(paySign, { orderId, amount, notifyUrl });
      return standIn.till.take('vivo', { orderId, fen: amount });
    }),
    setClipboardData: standIn.call(null, { text }, done),
  });
}
