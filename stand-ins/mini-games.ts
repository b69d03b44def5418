import { type SignedOrder, seal, unseal } from '../server/stand-ins/proofs';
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
import {
  amount,
  anyText,
  check,
  flag,
  insist,
  json,
  listOf,
  oneOf,
  optional,
  record,
  text,
  whole,
} from './contract';
import { done, type StandIn, type StandInButton } from './stand-in';

/** What the build was made for, by `settings.ts`. */
const APP_ID = 'stand-in';

const card = { title: text, imageUrl: anyText, query: anyText };

function miniGame(standIn: StandIn): MiniGameHost {
  const { options, permissions } = standIn;
  const files = new Set<string>();
  let clipboard = '';
  return {
    ...commonHost(standIn),
    getSystemInfoSync() {
      const { width = 390, height = 844 } = options.window?.() ?? {};
      const platform = options.system ?? 'android';
      const device = { platform, system: platform, model: 'stand-in', appName: 'Douyin' };
      return { ...device, windowWidth: width, windowHeight: height };
    },
    login: standIn.call('login', {}, () => ({ code: standIn.logIn() })),
    getSetting: standIn.call(null, { withSubscriptions: optional(flag) }, () => ({
      authSetting: permissions,
    })),
    authorize: standIn.call('permission', { scope: text }, ({ scope }) => {
      permissions[scope] = true;
    }),
    shareAppMessage(message) {
      check(message, card);
      void standIn.ask('share', `${message.title} ?${message.query}`);
    },
    vibrateShort: standIn.call(null, { type: optional(oneOf('light', 'medium')) }, done),
    setClipboardData: standIn.call(null, { data: text }, async ({ data }) => {
      clipboard = data;
      void followPayLink(standIn, data);
    }),
    // The player may forbid a game to read what others have copied.
    getClipboardData: standIn.call('permission', {}, () => ({ data: clipboard })),
    downloadFile: standIn.call(null, { url: text, filePath: optional(text) }, ({ filePath }) => {
      if (filePath) files.add(filePath);
      return { statusCode: 200 };
    }),
    saveImageToPhotosAlbum: standIn.call(null, { filePath: text }, ({ filePath }) => {
      insist(files.has(filePath), `there is no file "${filePath}"`);
      const isAllowed = permissions['scope.writePhotosAlbum'] || permissions['scope.album'];
      insist(isAllowed, 'the player was not asked');
    }),
    exitMiniProgram: standIn.call(null, {}, () => standIn.hide()),
  };
}

/** The player leaves the game with a link to pay by, and comes back. */
async function followPayLink(standIn: StandIn, copied: string): Promise<void> {
  const [, sealed] = /^stand-in:\/\/pay\?order=(.+)$/.exec(copied) ?? [];
  const order = unseal<SignedOrder>(sealed);
  if (order) await payOutside(standIn, 'qq', order);
}

async function payOutside(
  standIn: StandIn,
  channel: 'qq' | 'wechat',
  { orderId, amount: fen }: Pick<SignedOrder, 'orderId' | 'amount'>,
): Promise<void> {
  const { no } = await standIn.ask('pay', `￥${fen / 100}`);
  if (no) return;
  standIn.hide();
  await standIn.till.take(channel, { orderId, fen });
  standIn.show();
}

function button(standIn: StandIn, kind: StandInButton['kind'], options: ButtonOptions) {
  const { style } = options;
  const places = [style.left, style.top, style.width, style.height];
  insist(places.every(Number.isFinite) && style.width > 0 && style.height > 0, 'it has no place');
  const own: StandInButton = { kind, style, isShown: true, tap: () => standIn.record(kind) };
  const set = (isShown: boolean) => {
    insist(standIn.buttons.has(own), 'the button was taken away');
    own.isShown = isShown;
  };
  standIn.buttons.add(own);
  return standIn.watched(`${kind}.`, {
    style,
    show: () => set(true),
    hide: () => set(false),
    destroy: () => void standIn.buttons.delete(own),
    onTap(listener: (info: UserInfo) => void) {
      const tell = standIn.heard(listener);
      own.tap = async () => {
        const rawData = JSON.stringify(standIn.profile);
        const sealed = { ...sealedBy(standIn, standIn.profile), rawData };
        const { no, times } = await standIn.ask('profile');
        for (let time = 0; time < times; time++) tell(no ? {} : sealed);
      };
    },
  });
}

/** Only the game's server can open it, as long as the login lasts by which the host has sealed it. */
const sealedBy = ({ session: signature }: StandIn, value: object) => ({
  signature,
  encryptedData: seal(value),
  iv: 'stand-in',
});

const messenger = (standIn: StandIn): MessengerHost => ({
  ...miniGame(standIn),
  env: { USER_DATA_PATH: 'stand-in://files' },
  showShareMenu: standIn.call(null, { menus: listOf(text) }, done),
  onShareAppMessage: done,
  createUserInfoButton(options) {
    const { type, text: title, withCredentials } = options;
    insist(type === 'text' && title === '' && withCredentials, 'it would show no profile');
    return button(standIn, 'profile', options);
  },
  openCustomerServiceConversation: standIn.call(
    null,
    {
      showMessageCard: flag,
      sessionFrom: anyText,
      sendMessageTitle: anyText,
      sendMessagePath: anyText,
      sendMessageImg: anyText,
    },
    ({ sessionFrom }) => {
      const [, order] = sessionFrom.split('store-buy:');
      if (order) void payInConversation(standIn, JSON.parse(order));
    },
  ),
  restartMiniProgram: standIn.call(null, {}, () => standIn.restart()),
});

/** The customer service sends a link to pay with. */
async function payInConversation(standIn: StandIn, order: Record<string, string>): Promise<void> {
  const env = oneOf('dev', 'release');
  check(order, { uid: text, pid: text, type: text, attach: json, env });
  const { uid, pid, type, attach } = order as Record<'uid' | 'pid' | 'type' | 'attach', string>;
  const enquiry = { uid, pid, pointType: Number(type), attach };
  const quote = await standIn.till.quote('wechat', enquiry);
  if (quote) await payOutside(standIn, 'wechat', quote);
}

export function wechat(standIn: StandIn): void {
  standIn.expose<WechatHost>('wx', {
    ...messenger(standIn),
    login: standIn.call('login', {}, () => ({ code: standIn.logIn() }), 'promise'),
    requestMidasPayment: standIn.call(
      'pay',
      {
        mode: oneOf('game'),
        currencyType: oneOf('CNY'),
        offerId: oneOf(APP_ID),
        buyQuantity: amount,
      },
      ({ buyQuantity: fen }) => standIn.till.take('wechat', { account: standIn.account, fen }),
    ),
    requestSubscribeMessage: subscribe(standIn, 3),
    createGameClubButton: (options) => button(standIn, 'club', options),
    // The player has done everything once.
    getGameClubData: standIn.call(
      null,
      { dataTypeList: listOf(record({ type: whole, subKey: anyText })) },
      ({ dataTypeList }) => {
        insist(standIn.permissions['scope.gameClubData'], 'the player was not asked');
        const dataList = dataTypeList.map((dataType) => ({ dataType, value: 1 }));
        return sealedBy(standIn, { dataList });
      },
    ),
    getStorageSync: () => '',
  });
}

const subscribe = (standIn: StandIn, most?: number): SubscribeCall =>
  standIn.call('subscribe', { tmplIds: listOf(text, most) }, ({ tmplIds }) =>
    Object.fromEntries(tmplIds.map((id) => [id, 'accept'])),
  );

export function qq(standIn: StandIn): void {
  standIn.expose<QqHost>('qq', {
    ...messenger(standIn),
    requestMidasPayment: standIn.call(
      'pay',
      { prepayId: text, starCurrency: amount },
      async ({ prepayId: orderId, starCurrency: fen }) => {
        // The host's own window covers the game.
        standIn.hide();
        await standIn.till.take('qq', { orderId, fen });
        standIn.show();
      },
    ),
    saveAppToDesktop: standIn.call('shortcut', {}, done),
    addColorSign: standIn.call('shortcut', {}, done),
    subscribeAppMsg: standIn.call('subscribe', { subscribe: flag }, done),
  });
}

function recorder(standIn: StandIn): GameRecorder {
  let isRunning = false;
  let onStart = () => {};
  let onStop = (_result: { videoPath: string }) => {};
  const stop = (): void => {
    if (isRunning) onStop({ videoPath: 'stand-in://video' });
    isRunning = false;
  };
  return standIn.watched('recorder.', {
    start(options) {
      check(options, { duration: amount });
      insist(!isRunning, 'it is recording already');
      isRunning = true;
      onStart();
      setTimeout(standIn.heard(stop), options.duration * 1000);
    },
    stop,
    onStart(listener) {
      onStart = listener;
    },
    onStop(listener) {
      onStop = listener;
    },
  } satisfies GameRecorder);
}

/** As the channel's service names them, which must come back unchanged. */
const coins = {
  mode: oneOf('game'),
  env: whole,
  currencyType: oneOf('CNY'),
  platform: optional(text),
  buyQuantity: amount,
  zoneId: optional(text),
  customId: text,
};

export function bytedance(standIn: StandIn): void {
  const storage = new Map<string, unknown>();
  const forGame: ByteDanceHost = {
    ...miniGame(standIn),
    shareAppMessage(message) {
      const video = { channel: text, templateId: anyText, extra: record({ videoPath: text }) };
      standIn.call('share', 'channel' in message ? video : card, done)(message);
    },
    getGameRecorderManager: () => recorder(standIn),
    openCustomerServiceConversation: standIn.call(
      null,
      { type: whole, sessionFrom: anyText },
      done,
    ),
    requestSubscribeMessage: subscribe(standIn),
    addShortcut: standIn.call('shortcut', {}, done),
    checkScene: standIn.call(null, { scene: text }, () => ({ isExist: true })),
    navigateToScene: standIn.call(null, { scene: oneOf('sidebar') }, () => {
      standIn.hide();
      standIn.show({
        scene: '021036',
        query: {},
        launch_from: 'homepage',
        location: 'sidebar_card',
      });
    }),
    restartMiniProgramSync: () => standIn.restart(),
  };
  // The host tells the channel's service of a payment, and that tells the game's server.
  const collect = ({ customId, buyQuantity }: { customId: string; buyQuantity: number }) =>
    standIn.till.takeFor('/channel/host/paid', { customId, fen: buyQuantity * 10 });
  const forChannel: ChannelHost = {
    checkSession: standIn.call(null, {}, done),
    getUserInfo: standIn.call('profile', {}, () => ({ userInfo: standIn.profile })),
    getStorageSync: (key) => storage.get(key) ?? '',
    setStorageSync: (key, value) => storage.set(key, value),
    removeStorageSync: (key) => storage.delete(key),
    requestGamePayment: standIn.call('pay', coins, collect),
    // In a conversation, of whose end the game hears nothing.
    openAwemeCustomerService: standIn.call(null, coins, (order) => {
      void standIn.ask('pay').then(({ no }) => no ?? collect(order));
    }),
  };
  standIn.expose('tt', { ...forChannel, ...forGame });
}
