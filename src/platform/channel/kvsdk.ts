/*
 * Joins the parts of the SDK into one flat object for the game. Each SDK has a single `Context`,
 * which all parts receive and through which they share settings, session and storage. `init`
 * checks the setup, fills that context and starts the background work; it should come before the
 * other calls, since these rely on what it has loaded. The returned methods mostly pass their
 * arguments on to the part that does the work.
 */
import { clock } from '../../engine';
import { tryOrNull } from '../hosts/host-call';
import { type AdOptions, Ads, type PlayOptions } from './ads';
import { Archive, type ArchiveOptions } from './archive';
import { callHost, type Fields } from './channel-host';
import { Context, SDK_VERSION, type Settings } from './context';
import { CrossPromotion } from './cross-promotion';
import { loadLaunchAndDeviceInfo } from './launch';
import type { LogLevel } from './log';
import { LogCollector } from './log-collector';
import { Login } from './login';
import { Orders } from './orders';
import { Pay } from './pay';
import { Profile } from './profile';
import { Ranks } from './ranks';
import { type ShareHandler, Sharing } from './sharing';
import { StrategyAd } from './strategy-ad';

/**
 * `isDebug` can't be given here, because it is set from the launch query, and only in test builds.
 */
export interface InitOptions extends Partial<Omit<Settings, 'isDebug'>> {
  readonly logLevel?: LogLevel;
}

const BUILT_AT = '2023-11-28T19:48:52+08:00';

/** Creates an independent SDK. The game uses only `kvsdk`, but each test creates one. */
export function createChannelSdk() {
  const sdk = new Context();
  const collector = new LogCollector(sdk);
  const sharing = new Sharing(sdk);
  const profile = new Profile(sdk);
  const cross = new CrossPromotion(sdk);
  const login = new Login(sdk, { profile, sharing, cross, collector });
  const orders = new Orders(sdk);
  // `pay` and the order methods below use the same `Orders`, and so the same `onNotified` handler.
  const pay = new Pay(sdk, orders, sharing);
  const ads = new Ads(sdk);
  const strategy = new StrategyAd(sdk, ads, sharing);
  const archive = new Archive(sdk);
  const ranks = new Ranks(sdk);

  // Does nothing after a successful start. `initialed` is set only at the end, so the game can
  // call this again after a refused setup.
  function init({ logLevel, ...given }: InitOptions = {}): void {
    const { log, settings } = sdk;
    if (sdk.initialed) return;
    // Takes the UTC time down to tenths of a second, such as '19:48:52.1'.
    const time = new Date(clock.wallTime()).toISOString().slice(11, 21);
    log.info(time, `[kvsdk] initial. 版本:${SDK_VERSION} 构建时间:${BUILT_AT}.`);
    const { env = 'prod', gameId = '' } = given;
    const fault = findSetupError(env, gameId, sdk);
    if (fault) {
      log.error(fault);
      return;
    }

    collector.startReportingConsole();
    // An option that is present but undefined would overwrite its default: `{ env: undefined }`
    // must leave 'prod' in place.
    const set = Object.entries(given).filter(([, value]) => value !== undefined);
    Object.assign(settings, Object.fromEntries(set));
    // Must precede the loading of the launch data, which may change the level for a debug switch
    // or a host in debug mode. Set later, this line would undo that.
    log.level = logLevel ?? (env === 'prod' ? 'info' : 'debug');
    loadLaunchAndDeviceInfo(sdk);
    sharing.registerMenuShares();
    login.diagnoseMissingLoginLater();
    collector.sendCollectedLines();
    sdk.initialed = true;
    log.info(`初始化完成.sdk=${sdk.sdkPlatform}`);
  }

  // Each hook holds one handler. A new one replaces the old, and leaving it out removes whichever
  // is set.
  const setShareHandler = (hook: keyof Sharing['handlers'], handler?: ShareHandler): void => {
    sharing.handlers[hook] = handler;
  };

  // Methods passed on directly are bound, because the game calls them on this object and they
  // would otherwise get the wrong `this`. The getters read the context anew each time, so the
  // player's ids are undefined before the login and appear once there is a session.
  return {
    init,
    version: SDK_VERSION,
    get sdkPlatform() {
      return sdk.sdkPlatform;
    },
    get isMiniGame() {
      return sdk.host !== undefined;
    },
    /** The mini-game host's global object, such as `wx`. */
    get crossSdk() {
      return sdk.host;
    },
    get userId() {
      return sdk.session?.userId;
    },
    get openId() {
      return sdk.session?.openId;
    },
    get unionId() {
      return sdk.session?.unionId;
    },
    get userTags() {
      return sdk.session?.userTags ?? [];
    },
    get videoAdUnitId() {
      return sdk.videoAdUnitId;
    },

    login: login.login.bind(login),
    checkSession: () => callHost(sdk.host, 'checkSession'),
    getSetting: () => callHost(sdk.host, 'getSetting'),
    // The flag is inverted on the way: without options, `fetchAndSaveUserInfo` gets true.
    getUserInfo: ({ silenced = false } = {}) => profile.fetchAndSaveUserInfo(!silenced),
    setUserRole: profile.setUserRole.bind(profile),
    getUserRole: () => profile.getUserRole(),
    dynamicConfig: () => login.fetchConfigAndCaptureLog(),
    showToast: (text: string) => sdk.toast(text),
    // A host that lacks this call, or throws in it, is ignored.
    hideToast: () => void tryOrNull(() => sdk.host?.hideToast?.()),

    shareAppMessage: sharing.shareAppMessage.bind(sharing),
    onShareAppMessage: (handler: ShareHandler) => setShareHandler('onShareAppMessage', handler),
    offShareAppMessage: () => setShareHandler('onShareAppMessage'),
    onShareTimeline: (handler: ShareHandler) => setShareHandler('onShareTimeline', handler),
    offShareTimeline: () => setShareHandler('onShareTimeline'),
    setMessageToFriendQuery: sharing.setMessageToFriendQuery.bind(sharing),
    getShareUserCount: () => sharing.getShareUserCount(),

    payable: () => pay.payable(),
    createOrder: pay.showLoadingAndCreateOrder.bind(pay),
    pay: pay.pay.bind(pay),
    orderStatus: ({ orderId }: { orderId: string }) => orders.orderStatus(orderId),
    batchOrderStatus: ({ orderIds }: { orderIds: string[] }) => orders.batchOrderStatus(orderIds),
    waitOrderNotifySuccess: ({ orderId, waitSeconds }: { orderId: string; waitSeconds: number }) =>
      orders.waitUntilGameServerNotified(orderId, waitSeconds),
    // Keeps one handler, so a second registration replaces the first.
    onOrderNotifySuccess(handler: Orders['onNotified']): void {
      orders.onNotified = handler;
    },

    createBannerAd: (options: AdOptions) => ads.createBannerAd(options),
    createRewardedVideoAd: (options: AdOptions) => ads.replaceRewardedVideoAd(options),
    createInterstitialAd: (options: AdOptions) => ads.replaceInterstitialAd(options),
    createGridAd: (options: AdOptions) => ads.createGridAd(options),
    showVideoAd: (options: PlayOptions = {}) => ads.play('instanceSimpleAd', options, true),
    queryStrategyAd: strategy.loadAdAndStrategy.bind(strategy),
    showStrategyAd: strategy.playOrShareByStrategy.bind(strategy),
    exitStrategyAd: () => strategy.discardAd(),

    setUserArchive: archive.set.bind(archive),
    setUserArchiveDefault: (data: Fields) => archive.set({ data }),
    customSetUserArchive: archive.change.bind(archive),
    getUserArchive: (options?: ArchiveOptions) => archive.get(options),
    getUserArchiveDefault: () => archive.get(),
    getGameRank: ranks.clampQueryAndGetPage.bind(ranks),
    setGameRank: ranks.saveScore.bind(ranks),

    checkCrossAdGame: cross.countGames.bind(cross),
    getCrossAdGameList: cross.listGames.bind(cross),
    clickCrossAdGame: ({ id }: { id: string }) => cross.openGame(id),
    // Register this before clicks are checked for a reward, as a result without a handler is
    // dropped. Null removes the handler.
    onCrossReward(handler: CrossPromotion['onReward']): void {
      cross.onReward = handler;
    },
    confirmCrossGameReward: ({ crossTrackIds }: { crossTrackIds: readonly string[] }) =>
      cross.confirmReward(crossTrackIds),
    eventPush: cross.eventPush.bind(cross),

    logTrack: (line: { level: LogLevel; message: string; data?: unknown }) =>
      sdk.sendLogLine(line.level, line.message, line.data),
    // Returns nothing to wait for. A failure is only logged, so tracking can't disturb the game.
    customTrack({ event, data }: { event: string; data?: Fields }): void {
      sdk
        .post('/plat/v1/track/custom', { event, data })
        .catch(sdk.log.logAndIgnore('发送事件失败'));
    },
  };
}

/**
 * Returns the first fault, or null if the SDK can start. The host is checked last, so a wrong
 * option is reported even where no host exists.
 */
function findSetupError(env: string, gameId: string, { host }: Context): string | null {
  if (!['test', 'dev', 'prod'].includes(env)) return '环境值错误';
  // Allows an empty id, which is also the default, but no capitals: 'lane' passes and 'Lane'
  // doesn't.
  if (!/^[a-z0-9_-]*$/.test(gameId)) return '游戏ID错误';
  return host ? null : 'SDK加载错误，可能是不支持的环境';
}

/** The publishing channel's SDK for mini-games. */
export const kvsdk = createChannelSdk();
