import type { ChannelHost } from '../src/platform/channel/channel-host';
import type { ByteDanceHost, GameRecorder } from '../src/platform/hosts/bytedance/host';
import type {
  ButtonOptions,
  MessengerHost,
  MiniGameHost,
  SubscribeCall,
  UserInfo,
} from '../src/platform/hosts/mini-game/host';
import type { QqHost } from '../src/platform/hosts/qq/host';
import type { WechatHost } from '../src/platform/hosts/wechat/host';
import { commonHost } from './common';
import { done, type StandIn, type StandInButton } from './stand-in';

/** In fen; more than any good costs. A conversation names no price: its server looks it up. */
const ANY_PRICE = 1_000_000;

function miniGame(standIn: StandIn): MiniGameHost {
  const { options } = standIn;
  const authSetting: Record<string, boolean> = {};
  let clipboard = '';
  return {
    ...commonHost(standIn),
    getSystemInfoSync() {
      const { width = 390, height = 844 } = options.window?.() ?? {};
      const platform = options.system ?? 'android';
      const device = { platform, system: platform, model: 'stand-in', appName: 'Douyin' };
      return { ...device, windowWidth: width, windowHeight: height };
    },
    login: standIn.call('login', () => ({ code: standIn.proof })),
    getSetting: standIn.call(null, () => ({ authSetting })),
    authorize: standIn.call('permission', ({ scope }: { scope: string }) => {
      authSetting[scope] = true;
    }),
    shareAppMessage: ({ title, query }) => void standIn.ask('share', `${title} ?${query}`),
    vibrateShort: done,
    setClipboardData: standIn.call(null, async ({ data }: { data: string }) => {
      clipboard = data;
      await followPayLink(standIn, data);
    }),
    getClipboardData: standIn.call(null, () => ({ data: clipboard })),
    downloadFile: standIn.call(null, () => ({ statusCode: 200 })),
    saveImageToPhotosAlbum: standIn.call(null, done),
    exitMiniProgram: standIn.call(null, () => standIn.hide()),
  };
}

/** The player leaves the game with a link to pay by, and comes back. */
async function followPayLink(standIn: StandIn, text: string): Promise<void> {
  const [, orderId, fen] = /^stand-in:\/\/pay\?orderId=(.+)&fen=(\d+)$/.exec(text) ?? [];
  if (orderId) void payOutside(standIn, () => standIn.notify('qq', { orderId, fen: Number(fen) }));
}

async function payOutside(standIn: StandIn, pay: () => Promise<void>): Promise<void> {
  if ((await standIn.ask('pay')) !== 'agree') return;
  standIn.hide();
  await pay().finally(() => standIn.show());
}

function button(standIn: StandIn, kind: StandInButton['kind'], { style }: ButtonOptions) {
  const own: StandInButton = { kind, style, isShown: true, tap: () => standIn.record(kind) };
  standIn.buttons.add(own);
  return {
    style,
    show: () => Object.assign(own, { isShown: true }),
    hide: () => Object.assign(own, { isShown: false }),
    destroy: () => standIn.buttons.delete(own),
    onTap(listener: (info: UserInfo) => void) {
      const rawData = JSON.stringify(standIn.profile);
      const info = { rawData, signature: 'stand-in', encryptedData: 'stand-in', iv: 'stand-in' };
      own.tap = async () => listener((await standIn.ask('profile')) === 'agree' ? info : {});
    },
  };
}

const messenger = (standIn: StandIn): MessengerHost => ({
  ...miniGame(standIn),
  env: { USER_DATA_PATH: 'stand-in://files' },
  showShareMenu: done,
  onShareAppMessage: done,
  createUserInfoButton: (options) => button(standIn, 'profile', options),
  openCustomerServiceConversation: standIn.call(
    null,
    ({ sessionFrom }: { sessionFrom: string }) => {
      const [, order] = sessionFrom.split('store-buy:');
      if (!order) return;
      const { uid, pid, type } = JSON.parse(order);
      const payment = { uid, pid, pointType: Number(type), fen: ANY_PRICE };
      void payOutside(standIn, () => standIn.notify('wechat', payment));
    },
  ),
  restartMiniProgram: standIn.call(null, () => globalThis.location?.reload()),
});

const subscribe = (standIn: StandIn): SubscribeCall =>
  standIn.call('subscribe', ({ tmplIds }: { tmplIds: readonly string[] }) =>
    Object.fromEntries(tmplIds.map((id) => [id, 'accept'])),
  );

export function wechat(standIn: StandIn): void {
  standIn.expose<WechatHost>('wx', {
    ...messenger(standIn),
    requestMidasPayment: standIn.call('pay', ({ buyQuantity }: { buyQuantity: number }) =>
      standIn.notify('wechat', { account: standIn.proof, fen: buyQuantity }),
    ),
    requestSubscribeMessage: subscribe(standIn),
    createGameClubButton: (options) => button(standIn, 'club', options),
    // The player has done everything once.
    getGameClubData: standIn.call(null, ({ dataTypeList }: { dataTypeList: readonly object[] }) => {
      const dataList = dataTypeList.map((dataType) => ({ dataType, value: 1 }));
      return { signature: 'stand-in', encryptedData: btoa(JSON.stringify({ dataList })), iv: '' };
    }),
    getStorageSync: () => '',
  });
}

export function qq(standIn: StandIn): void {
  standIn.expose<QqHost>('qq', {
    ...messenger(standIn),
    requestMidasPayment: standIn.call('pay', (order: { prepayId: string; starCurrency: number }) =>
      standIn.notify('qq', { orderId: order.prepayId, fen: order.starCurrency }),
    ),
    saveAppToDesktop: standIn.call('shortcut', done),
    addColorSign: standIn.call('shortcut', done),
    subscribeAppMsg: standIn.call('subscribe', done),
  });
}

function recorder(): GameRecorder {
  let onStart = () => {};
  let onStop = (_result: { videoPath: string }) => {};
  return {
    start: () => onStart(),
    stop: () => onStop({ videoPath: 'stand-in://video' }),
    onStart(listener) {
      onStart = listener;
    },
    onStop(listener) {
      onStop = listener;
    },
  };
}

export function bytedance(standIn: StandIn): void {
  const storage = new Map<string, unknown>();
  const forGame: ByteDanceHost = {
    ...miniGame(standIn),
    shareAppMessage: standIn.call('share', done),
    getGameRecorderManager: recorder,
    openCustomerServiceConversation: standIn.call(null, done),
    requestSubscribeMessage: subscribe(standIn),
    addShortcut: standIn.call('shortcut', done),
    checkScene: standIn.call(null, () => ({ isExist: true })),
    navigateToScene: standIn.call(null, () => {
      standIn.hide();
      standIn.show({
        scene: '021036',
        query: { launch_from: 'homepage', location: 'sidebar_card' },
      });
    }),
    restartMiniProgramSync: () => globalThis.location?.reload(),
  };
  // The channel's service tells the game server of these payments.
  const forChannel: ChannelHost = {
    checkSession: standIn.call(null, done),
    getUserInfo: standIn.call('profile', () => ({ userInfo: standIn.profile })),
    getStorageSync: (key) => storage.get(key) ?? '',
    setStorageSync: (key, value) => storage.set(key, value),
    removeStorageSync: (key) => storage.delete(key),
    requestGamePayment: standIn.call('pay', done),
    openAwemeCustomerService: standIn.call('pay', done),
  };
  standIn.expose('tt', { ...forChannel, ...forGame });
}
