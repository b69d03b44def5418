import type { HuaweiHost } from '../src/platform/hosts/huawei/host';
import type { OppoHost } from '../src/platform/hosts/oppo/host';
import type { QuickGameHost, TokenLogin } from '../src/platform/hosts/quick-game/host';
import type { VivoHost } from '../src/platform/hosts/vivo/host';
import { commonHost } from './common';
import { done, type StandIn } from './stand-in';

/** Huawei's code for a login that the player has closed. */
const LOGIN_CLOSED = 7004;

const quickGame = (standIn: StandIn): QuickGameHost => ({
  ...commonHost(standIn),
  vibrateShort: done,
  vibrateLong: done,
  exitApplication: standIn.call(null, () => standIn.hide()),
});

const tokenLogin = (standIn: StandIn): TokenLogin =>
  standIn.call('login', () => ({ data: { token: standIn.proof } }));

export function huawei(standIn: StandIn): void {
  standIn.expose<HuaweiHost>('qg', {
    ...quickGame(standIn),
    getLaunchOptionsSync: () => standIn.options.launch?.query ?? {},
    async gameLoginWithReal({ success, fail }) {
      const answer = await standIn.ask('login');
      if (answer !== 'agree') return fail?.(answer, answer === 'cancel' ? LOGIN_CLOSED : -1);
      const { nickName: displayName, avatarUrl: imageUri } = standIn.profile;
      success?.({ playerId: displayName, displayName, imageUri, gameAuthSign: standIn.proof });
    },
    createPurchaseIntent: standIn.call(
      'pay',
      ({ developerPayload }: { developerPayload: string }) => {
        const { orderId, amount } = JSON.parse(developerPayload);
        return standIn.notify('huawei', { orderId, fen: amount });
      },
    ),
    consumeOwnedPurchase: standIn.call(null, done),
    hasShortcutInstalled: standIn.call(null, () => false),
    installShortcut: standIn.call('shortcut', done),
    setClipboardData: standIn.call(null, done),
  });
}

export function oppo(standIn: StandIn): void {
  standIn.expose<OppoHost>('qg', {
    ...quickGame(standIn),
    login: tokenLogin(standIn),
    getUserInfo: standIn.call('profile', () => {
      const { nickName, avatarUrl: avatar } = standIn.profile;
      return { data: { nickName, avatar } };
    }),
    getSystemInfo: standIn.call(null, () => ({ platformVersionCode: 1100 })),
    pay: standIn.call('pay', ({ orderNo, token }: { orderNo: string; token: string }) =>
      standIn.notify('oppo', { orderId: orderNo, fen: Number(token) }),
    ),
  });
}

export function vivo(standIn: StandIn): void {
  standIn.expose<VivoHost>('qg', {
    ...quickGame(standIn),
    login: tokenLogin(standIn),
    pay: standIn.call('pay', ({ orderInfo }: { orderInfo: string }) => {
      const { orderId, amount } = JSON.parse(orderInfo);
      return standIn.notify('vivo', { orderId, fen: amount });
    }),
    setClipboardData: standIn.call(null, done),
  });
}
