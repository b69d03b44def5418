/*
 * Builds the globals `wx`, `qq` and `tt` in layers: calls common to the three, then messenger
 * calls shared by `wx` and `qq`, then each host's own, where a later entry replaces an earlier one
 * of the same name. Calls made with `standIn.createCall` combine a matter to decide (or null),
 * rules for the arguments and a handler. Permissions, buttons and the session live in the shared
 * `StandIn`, while downloaded files and the clipboard belong to one host object. Payments go to
 * `standIn.payments`, with amounts in fen.
 */
import { decodeUnprotected, encodeUnprotected, type SignedOrder } from '../server/stand-ins/proofs';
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
import { createCommonHost } from './common';
import {
  anyText,
  checkArguments,
  jsonObject,
  listOf,
  nonEmptyText,
  objectWith,
  oneOf,
  optional,
  positiveNumber,
  refuseUnless,
  trueOrFalse,
  wholeNumber,
} from './contract';
import { emptyResult, type StandIn, type StandInButton } from './stand-in';

/** App id of the build, as set in `settings.ts`. */
const APP_ID = 'stand-in';

/**
 * Rules for a shared card, used by the common `shareAppMessage` and by ByteDance's version when
 * the message has no `channel`.
 */
const card = { title: nonEmptyText, imageUrl: anyText, query: anyText };

function createMiniGameHost(standIn: StandIn): MiniGameHost {
  const { options, permissions } = standIn;
  // Holds only the paths of downloads, not their contents. `saveImageToPhotosAlbum` accepts a path
  // only if `downloadFile` has put it here.
  const files = new Set<string>();
  let clipboard = '';
  return {
    ...createCommonHost(standIn),
    getSystemInfoSync() {
      // The size is read at each call, so the game sees a resized window. A missing width or
      // height falls back on its own: `{ width: 500 }` gives 500 by 844.
      const { width = 390, height = 844 } = options.window?.() ?? {};
      const platform = options.system ?? 'android';
      const device = { platform, system: platform, model: 'stand-in', appName: 'Douyin' };
      return { ...device, windowWidth: width, windowHeight: height };
    },
    login: standIn.createCall('login', {}, () => ({ code: standIn.logIn() })),
    getSetting: standIn.createCall(null, { withSubscriptions: optional(trueOrFalse) }, () => ({
      authSetting: permissions,
    })),
    authorize: standIn.createCall('permission', { scope: nonEmptyText }, ({ scope }) => {
      // Changes the object that `getSetting` reports and that the photo album and the club data
      // check, so a granted scope counts at once in all of them.
      permissions[scope] = true;
    }),
    shareAppMessage(message) {
      checkArguments(message, card);
      // The decision isn't awaited, and its outcome is dropped: the game can't learn here whether
      // the player really shared.
      void standIn.decide('share', `${message.title} ?${message.query}`);
    },
    vibrateShort: standIn.createCall(
      null,
      { type: optional(oneOf('light', 'medium')) },
      emptyResult,
    ),
    setClipboardData: standIn.createCall(null, { data: nonEmptyText }, async ({ data }) => {
      clipboard = data;
      // Not awaited, so that copying is answered without waiting for the player to pay.
      void followPayLink(standIn, data);
    }),
    // Players can forbid a game to read the clipboard, because it may contain text from other apps.
    getClipboardData: standIn.createCall('permission', {}, () => ({ data: clipboard })),
    downloadFile: standIn.createCall(
      null,
      { url: nonEmptyText, filePath: optional(nonEmptyText) },
      ({ filePath }) => {
        // Without a `filePath` the download still succeeds, but there is no path with which the
        // image could be saved later.
        if (filePath) files.add(filePath);
        return { statusCode: 200 };
      },
    ),
    saveImageToPhotosAlbum: standIn.createCall(null, { filePath: nonEmptyText }, ({ filePath }) => {
      refuseUnless(files.has(filePath), `there is no file "${filePath}"`);
      // One of the two scopes is enough, so a host may use either name.
      const isAllowed = permissions['scope.writePhotosAlbum'] || permissions['scope.album'];
      refuseUnless(isAllowed, 'the player was not asked for permission');
    }),
    exitMiniProgram: standIn.createCall(null, {}, () => standIn.hideApp()),
  };
}

/** Plays a player who leaves the game, opens the copied link to pay, and returns. */
async function followPayLink(standIn: StandIn, copied: string): Promise<void> {
  const [, sealed] = /^stand-in:\/\/pay\?order=(.+)$/.exec(copied) ?? [];
  const order = decodeUnprotected<SignedOrder>(sealed);
  if (order) await payOutside(standIn, 'qq', order);
}

/**
 * Plays a payment in another app. The game is hidden before the money is taken and shown again
 * only after the payment call has finished, so it can look for the result when it returns.
 */
async function payOutside(
  standIn: StandIn,
  channel: 'qq' | 'wechat',
  { orderId, amount: fen }: Pick<SignedOrder, 'orderId' | 'amount'>,
): Promise<void> {
  // The amount is in fen, but the question shows yuan: 600 becomes ￥6.
  const { no } = await standIn.decide('pay', `￥${fen / 100}`);
  // A player who declines never leaves the game, so no hide or show event follows.
  if (no) return;
  standIn.hideApp();
  await standIn.payments.takeChannelPaymentAndNotify(channel, { orderId, fen });
  standIn.showApp();
}

/**
 * Adds a host button to `standIn.buttons`, where it stays until `destroy`. The object returned to
 * the game controls it, and whoever plays the player calls `tap` on the entry in the set.
 */
function createButton(standIn: StandIn, kind: StandInButton['kind'], options: ButtonOptions) {
  const { style } = options;
  // `Number.isFinite` converts nothing, so a missing value, a text or NaN is refused. Left and top
  // may be 0, but a button without an area is refused.
  const places = [style.left, style.top, style.width, style.height];
  refuseUnless(
    places.every(Number.isFinite) && style.width > 0 && style.height > 0,
    'the button needs a position and a size',
  );
  // Until the game calls `onTap`, a tap is only recorded.
  const own: StandInButton = { kind, style, isShown: true, tap: () => standIn.record(kind) };
  const set = (isShown: boolean) => {
    // Membership in the set tells whether the button still exists, so `show` and `hide` are
    // refused after `destroy`.
    refuseUnless(standIn.buttons.has(own), 'the button was already destroyed');
    own.isShown = isShown;
  };
  standIn.buttons.add(own);
  return standIn.withChecks(`${kind}.`, {
    style,
    show: () => set(true),
    hide: () => set(false),
    destroy: () => void standIn.buttons.delete(own),
    onTap(listener: (info: UserInfo) => void) {
      const tell = standIn.whileAppRuns(listener);
      // Replaces the previous handler, so only the listener set last hears a tap.
      own.tap = async () => {
        const rawData = JSON.stringify(standIn.profile);
        // Sealed before the player decides, with the session of that moment. A login while the
        // question is open doesn't change this signature.
        const sealed = { ...sealForServer(standIn, standIn.profile), rawData };
        const { no, times } = await standIn.decide('profile');
        // The listener hears the same answer `times` times, which may be 0. A refusal arrives as
        // an empty object, without any profile data.
        for (let time = 0; time < times; time++) tell(no ? {} : sealed);
      };
    },
  });
}

/**
 * Encrypts data, so that only the game's server can read it. The server can do that only until the
 * player logs in again, because that ends the session.
 */
const sealForServer = ({ session: signature }: StandIn, value: object) => ({
  signature,
  encryptedData: encodeUnprotected(value),
  iv: 'stand-in',
});

const createMessengerHost = (standIn: StandIn): MessengerHost => ({
  ...createMiniGameHost(standIn),
  env: { USER_DATA_PATH: 'stand-in://files' },
  showShareMenu: standIn.createCall(null, { menus: listOf(nonEmptyText) }, emptyResult),
  onShareAppMessage: emptyResult,
  // Accepts only a text button with an empty title that asks for credentials; another combination
  // is refused before a button is created.
  createUserInfoButton(options) {
    const { type, text: title, withCredentials } = options;
    refuseUnless(
      type === 'text' && title === '' && withCredentials,
      'a button with these options does not return the profile',
    );
    return createButton(standIn, 'profile', options);
  },
  openCustomerServiceConversation: standIn.createCall(
    null,
    {
      showMessageCard: trueOrFalse,
      sessionFrom: anyText,
      sendMessageTitle: anyText,
      sendMessagePath: anyText,
      sendMessageImg: anyText,
    },
    ({ sessionFrom }) => {
      // For 'store-buy:{"uid":"7"}' the second part is '{"uid":"7"}'. Without the marker `order`
      // is undefined, and the conversation opens without a payment.
      const [, order] = sessionFrom.split('store-buy:');
      if (order) void payInConversation(standIn, JSON.parse(order));
    },
  ),
  restartMiniProgram: standIn.createCall(null, {}, () => standIn.restartApp()),
});

/** Acts as the customer service, which sends the player a link for the payment. */
async function payInConversation(standIn: StandIn, order: Record<string, string>): Promise<void> {
  const env = oneOf('dev', 'release');
  // The order comes from parsed text, so its fields are checked before the cast below relies on
  // them. `env` is checked too, but isn't part of the enquiry.
  checkArguments(order, {
    uid: nonEmptyText,
    pid: nonEmptyText,
    type: nonEmptyText,
    attach: jsonObject,
    env,
  });
  const { uid, pid, type, attach } = order as Record<'uid' | 'pid' | 'type' | 'attach', string>;
  // `type` travels as text and is turned into a number here: "3" becomes 3.
  const enquiry = { uid, pid, pointType: Number(type), attach };
  const quote = await standIn.payments.requestQuote('wechat', enquiry);
  // Without a quote the conversation ends and the player isn't asked to pay. Otherwise the quote
  // supplies the order id and the amount.
  if (quote) await payOutside(standIn, 'wechat', quote);
}

/**
 * Entries after the spread win, so the `login` here replaces the common one. A payment through
 * `requestMidasPayment` names the account instead of an order, and the game stays in the
 * foreground meanwhile.
 */
export function installWechat(standIn: StandIn): void {
  standIn.installGlobal<WechatHost>('wx', {
    ...createMessengerHost(standIn),
    login: standIn.createCall('login', {}, () => ({ code: standIn.logIn() }), 'promise'),
    requestMidasPayment: standIn.createCall(
      'pay',
      {
        mode: oneOf('game'),
        currencyType: oneOf('CNY'),
        offerId: oneOf(APP_ID),
        buyQuantity: positiveNumber,
      },
      ({ buyQuantity: fen }) =>
        standIn.payments.takeChannelPaymentAndNotify('wechat', { account: standIn.account, fen }),
    ),
    requestSubscribeMessage: createSubscribeCall(standIn, 3),
    createGameClubButton: (options) => createButton(standIn, 'club', options),
    // Reports that the player has done each of the requested activities in the club once.
    getGameClubData: standIn.createCall(
      null,
      { dataTypeList: listOf(objectWith({ type: wholeNumber, subKey: anyText })) },
      ({ dataTypeList }) => {
        // The scope must have been granted first, for example through `authorize`.
        refuseUnless(
          standIn.permissions['scope.gameClubData'],
          'the player was not asked for permission',
        );
        // Each entry repeats the request it answers, so that the reader can tell which value
        // belongs to which activity.
        const dataList = dataTypeList.map((dataType) => ({ dataType, value: 1 }));
        return sealForServer(standIn, { dataList });
      },
    ),
    getStorageSync: () => '',
  });
}

/**
 * Accepts every requested template: ['a', 'b'] gives { a: 'accept', b: 'accept' }. WeChat passes 3
 * as `most`, while ByteDance passes no limit.
 */
const createSubscribeCall = (standIn: StandIn, most?: number): SubscribeCall =>
  standIn.createCall('subscribe', { tmplIds: listOf(nonEmptyText, most) }, ({ tmplIds }) =>
    Object.fromEntries(tmplIds.map((id) => [id, 'accept'])),
  );

export function installQq(standIn: StandIn): void {
  standIn.installGlobal<QqHost>('qq', {
    ...createMessengerHost(standIn),
    requestMidasPayment: standIn.createCall(
      'pay',
      { prepayId: nonEmptyText, starCurrency: positiveNumber },
      async ({ prepayId: orderId, starCurrency: fen }) => {
        // The host's payment window covers the game.
        standIn.hideApp();
        // The prepay id serves as the order id, and one unit of `starCurrency` counts as one fen.
        await standIn.payments.takeChannelPaymentAndNotify('qq', { orderId, fen });
        standIn.showApp();
      },
    ),
    saveAppToDesktop: standIn.createCall('shortcut', {}, emptyResult),
    addColorSign: standIn.createCall('shortcut', {}, emptyResult),
    subscribeAppMsg: standIn.createCall('subscribe', { subscribe: trueOrFalse }, emptyResult),
  });
}

/**
 * Each call creates a recorder with its own state and room for one listener per event, so setting
 * a listener again replaces the earlier one.
 */
function createRecorder(standIn: StandIn): GameRecorder {
  let isRunning = false;
  let onStart = () => {};
  let onStop = (_result: { videoPath: string }) => {};
  const stop = (): void => {
    // Stopping while nothing is recorded is silently ignored, so a second stop doesn't report
    // another video.
    if (isRunning) onStop({ videoPath: 'stand-in://video' });
    isRunning = false;
  };
  return standIn.withChecks('recorder.', {
    start(options) {
      checkArguments(options, { duration: positiveNumber });
      refuseUnless(!isRunning, 'a recording is already running');
      isRunning = true;
      onStart();
      // `duration` is in seconds, and the timer needs milliseconds: 60 becomes 60000.
      setTimeout(standIn.whileAppRuns(stop), options.duration * 1000);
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

/**
 * Arguments for a payment through the channel. The channel's service provides these values, and the
 * game must pass them on unchanged.
 */
const coins = {
  mode: oneOf('game'),
  env: wholeNumber,
  currencyType: oneOf('CNY'),
  platform: optional(nonEmptyText),
  buyQuantity: positiveNumber,
  zoneId: optional(nonEmptyText),
  customId: nonEmptyText,
};

export function installBytedance(standIn: StandIn): void {
  const storage = new Map<string, unknown>();
  const forGame: ByteDanceHost = {
    ...createMiniGameHost(standIn),
    shareAppMessage(message) {
      const video = {
        channel: nonEmptyText,
        templateId: anyText,
        extra: objectWith({ videoPath: nonEmptyText }),
      };
      // The rules depend on the message, so the call is built anew for each one: with a `channel`
      // it must describe a video, otherwise a card.
      standIn.createCall('share', 'channel' in message ? video : card, emptyResult)(message);
    },
    getGameRecorderManager: () => createRecorder(standIn),
    openCustomerServiceConversation: standIn.createCall(
      null,
      { type: wholeNumber, sessionFrom: anyText },
      emptyResult,
    ),
    requestSubscribeMessage: createSubscribeCall(standIn),
    addShortcut: standIn.createCall('shortcut', {}, emptyResult),
    checkScene: standIn.createCall(null, { scene: nonEmptyText }, () => ({ isExist: true })),
    navigateToScene: standIn.createCall(null, { scene: oneOf('sidebar') }, () => {
      // The trip to the sidebar and back happens at once. The game notices it only by the hide
      // event and by the launch options that come with the show event.
      standIn.hideApp();
      standIn.showApp({
        scene: '021036',
        query: {},
        launch_from: 'homepage',
        location: 'sidebar_card',
      });
    }),
    restartMiniProgramSync: () => standIn.restartApp(),
  };
  // As in reality, the host reports the payment to the channel's service, which then informs the
  // game's server.
  const collect = ({ customId, buyQuantity }: { customId: string; buyQuantity: number }) =>
    standIn.payments.takePaymentAndNotify('/channel/host/paid', {
      customId,
      fen: buyQuantity * 10,
    });
  // Calls that the channel's code uses. In `collect`, one unit of `buyQuantity` costs 10 fen, so
  // 60 units cost 600 fen, or ￥6.
  const forChannel: ChannelHost = {
    checkSession: standIn.createCall(null, {}, emptyResult),
    getUserInfo: standIn.createCall('profile', {}, () => ({ userInfo: standIn.profile })),
    // A missing key gives an empty text instead of undefined. Because of `??`, stored values such
    // as 0 and false are returned as they are.
    getStorageSync: (key) => storage.get(key) ?? '',
    setStorageSync: (key, value) => storage.set(key, value),
    removeStorageSync: (key) => storage.delete(key),
    requestGamePayment: standIn.createCall('pay', coins, collect),
    // Here the player pays in a conversation with the customer service. The game isn't told how it
    // ends.
    openAwemeCustomerService: standIn.createCall(null, coins, (order) => {
      // `no` is undefined when the player agrees, and only then does `??` go on to `collect`.
      void standIn.decide('pay').then(({ no }) => no ?? collect(order));
    }),
  };
  standIn.installGlobal('tt', { ...forChannel, ...forGame });
}
