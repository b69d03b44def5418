/*
 * Runs the whole SDK against a fake host object and a channel service in the same process. `start`
 * installs the host as a global and initializes a new SDK, while `request` hands each HTTP request
 * to the service, records it in `sent` and lets a test replace parts of the reply through
 * `replies`. Time stands still until `passTime` moves the wall clock and the frame clock together.
 * `stored` outlives a call of `start`, so a second call within a test acts as a restart on the
 * same device; `beforeEach` empties everything.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ChannelService, STAND_IN_ARCHIVE_KEY } from '../../../server/stand-ins/channel-service';
import { GameUtils } from '../../core/game-utils';
import { Logger } from '../../core/logger';
import { clock, type Host, type HttpRequest, setHost, timers } from '../../engine';
import { Emitter } from '../../engine/base/emitter';
import type { Fields, Query } from './channel-host';
import { ChannelErrorCode } from './errors';
import { createChannelSdk } from './kvsdk';

type Callbacks = { success(result?: unknown): void; fail(error: unknown): void };

/**
 * Builds a host call that succeeds at once, before it returns, with the given result.
 */
const agree = (result?: unknown) => vi.fn(({ success }: Callbacks) => success(result));
const refuse = (errCode: number) => vi.fn(({ fail }: Callbacks) => fail({ errCode, errMsg: 'no' }));

let service: ChannelService;
let stored: Map<string, unknown>;
/**
 * Bodies of all requests in the order of sending, each with its path, so that tests can check what
 * has left the SDK.
 */
let sent: (Fields & { path: string })[];
/** Fields that replace those in the service's replies, by the end of the request's path. */
let replies: Record<string, Fields>;
/**
 * Payments that the service has reported to the game's server, as order id and amount, such as
 * '7-1 600'.
 */
let paid: string[];
/**
 * Wall time in milliseconds. The mocked `clock.wallTime` reads it, so a test can also skip hours
 * by adding to it.
 */
let now: number;
const events: Host['events'] = new Emitter();

const sentTo = (end: string) => sent.filter(({ path }) => path.endsWith(end));

async function request({ url: path, form }: HttpRequest) {
  const data = JSON.parse(form?.data ?? '');
  sent.push({ path, ...data });
  const reply = await service.reply(path, data);
  // The first key that ends the path wins, so keys must not be endings of each other.
  const own = Object.entries(replies).find(([end]) => path.endsWith(end))?.[1];
  const text = JSON.stringify({ ...reply, data: { ...(reply.data as Fields), ...own } });
  return { status: 200, bytes: new TextEncoder().encode(text) };
}

/**
 * Runs one frame more than `seconds`, because the loop includes both ends: `passTime(1)` runs two
 * frames and adds 2000 ms. Limits in the tests need room for this.
 */
async function passTime(seconds: number): Promise<void> {
  for (let second = 0; second <= seconds; second++) {
    // Lets pending promises settle before the frame, so that timers which they start are already
    // there when the clock moves.
    await new Promise(setImmediate);
    now += 1000;
    clock.runFrame(1);
  }
}

/** Starts the game on the same device, as after a restart of the app. */
function start({ query = {} as Query, name = 'tt', calls = {}, options = {} } = {}) {
  const host = {
    login: agree({ code: 'stand-in:ann' }),
    checkSession: agree(),
    getLaunchOptionsSync: () => ({ query }),
    // Like the real hosts, answers an empty string for a key that isn't stored.
    getStorageSync: (key: string) => stored.get(key) ?? '',
    setStorageSync: (key: string, value: unknown) => stored.set(key, value),
    removeStorageSync: (key: string) => stored.delete(key),
    showLoading: vi.fn(),
    hideLoading: vi.fn(),
    ...calls,
  };
  vi.stubGlobal(name, host);
  const sdk = createChannelSdk();
  sdk.init({ gameId: 'lane', archiveKey: STAND_IN_ARCHIVE_KEY, ...options });
  return { sdk, host };
}

async function loggedIn(how?: Parameters<typeof start>[0]) {
  const run = start(how);
  await run.sdk.login({ autoRefreshUserInfo: false });
  return run;
}

beforeEach(() => {
  [stored, sent, replies, paid, now] = [new Map(), [], {}, [], 1e12];
  // The callback plays the game's server. Without a payment, `paid` stays empty.
  service = new ChannelService({ onPaid: async (id, fen) => void paid.push(`${id} ${fen}`) });
  setHost({ network: { request }, events } as unknown as Host);
  vi.spyOn(clock, 'wallTime').mockImplementation(() => now);
  vi.stubGlobal('console', { log() {}, info() {}, warn() {}, debug() {}, error() {} });
  Logger.divert();
});

afterEach(() => {
  // Timers left by one test's SDK would otherwise fire in the frames of the next.
  timers.cancelAll();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('start and login', () => {
  it.each([{ env: 'live' }, { gameId: 'Lane' }])('refuses to start with %o', (options) => {
    start({ options });
    // A successful start writes 'kvsdk:hasRun', so an empty storage shows that `init` gave up
    // before it read the launch.
    expect(stored.size).toBe(0);
  });

  it('attributes a player to the first link until they have logged in', async () => {
    // The scene decodes to 'a=1&cc=poster', which gives the code 'poster'. The second start has no
    // query and falls back on this stored launch. The third comes after a login, so its own 'feed'
    // counts.
    start({ query: { scene: 'a%3D1%26cc%3Dposter' } });
    await loggedIn();
    await loggedIn({ query: { channel: 'feed' } });
    expect(sentTo('login').map(({ ch_code }) => ch_code)).toEqual(['poster', 'feed']);
  });

  it('logs in despite a damaged invitation and a wrong archive key', async () => {
    // '{' is not valid JSON. Neither fault may stop the login; only saving the archive, which
    // needs the decrypted key, fails with `Refused`.
    const { sdk } = await loggedIn({ query: { inviteInfo: '{' }, options: { archiveKey: 'x' } });
    expect(sdk.userId).toBeTruthy();
    await expect(sdk.setUserArchiveDefault({})).rejects.toMatchObject({ errCode: -1 });
  });

  it('asks for the configuration after a minute only if nobody has logged in', async () => {
    await loggedIn();
    const { sdk } = start({ calls: { login: refuse(5) } });
    await expect(sdk.login()).rejects.toMatchObject({ errCode: 5 });
    // Both SDKs live through these 62 frames, so the single request also shows that the one with a
    // login sent none.
    await passTime(61);
    expect(sentTo('dynamic-config')).toMatchObject([{ action: 'un_login_fetch_dynamic' }]);
  });

  it.each([
    [undefined, 'ch_code=nature'],
    ['a=1', 'a=1&ch_code=nature'],
    ['ch_code=nature&a=1', 'ch_code=nature&a=1'],
  ])('sends the query %s to a friend as %s', async (query, expected) => {
    const setMessageToFriendQuery = vi.fn();
    const { sdk } = await loggedIn({ calls: { setMessageToFriendQuery } });
    sdk.setMessageToFriendQuery({ shareMessageToFriendScene: 1, query });
    expect(setMessageToFriendQuery.mock.lastCall?.[0].query).toBe(expected);
  });

  it.each([true, false])(
    'follows debug switches in a link only in a test build (%s), and never uploads tokens',
    async (isTest) => {
      vi.spyOn(GameUtils, 'isTest').mockReturnValue(isTest);
      const setEnableDebug = vi.fn();
      await loggedIn({
        query: { kv_console: '1', kv_collect_log: '1' },
        calls: { setEnableDebug },
      });
      // Tokens appear in three shapes: within a text, as a field of an object and as a query
      // parameter. The harmless 'uid=7' shares a line with a token, so its arrival proves that the
      // line was uploaded and only the token removed.
      console.warn('got stand-in:ann', { userToken: 'hush' }, 'uid=7&token=hush');
      await passTime(601);
      const uploaded = JSON.stringify(sentTo('log/report').map(({ logs }) => logs));
      expect(setEnableDebug).toHaveBeenCalledTimes(Number(isTest));
      expect(uploaded.includes('uid=7')).toBe(isTest);
      expect(uploaded).not.toMatch(/hush|stand-in:ann/);
    },
  );
});

describe('paying', () => {
  const { PayUserCancel, ParameterInvalid, BasicSdkNotSupported } = ChannelErrorCode;
  const chat = { middle_type: 'wxcsc', csc_info: { modal_content: '?' } };

  // Takes an order through login, creation and payment. `preOrder` replaces fields of the
  // service's reply, which decides the way to pay. An error becomes the `outcome`, so that callers
  // compare successes and failures alike.
  async function pay(calls: object, preOrder: Fields = {}) {
    replies['pay-pre-order'] = preOrder;
    const { sdk, host } = await loggedIn({ calls });
    const { orderId } = await sdk.createOrder({ totalFee: 600, gameOrderId: '7-1' });
    const notifySuccess = vi.fn();
    const outcome = await sdk.pay({ orderId, showLoading: true, notifySuccess }).catch((e) => e);
    // Vitest numbers calls across all mocks, so this shows that the last `hideLoading` came after
    // the last `showLoading` and no indicator stays on the screen.
    expect(host.hideLoading.mock.invocationCallOrder.at(-1)).toBeGreaterThan(
      host.showLoading.mock.invocationCallOrder.at(-1) ?? 0,
    );
    return { outcome, notifySuccess };
  }

  /** Acts as the host, which collects the money and tells the service. */
  const collect = async ({ success }: Callbacks) => {
    await service.takePayment({ customId: '7-1', fen: 600 });
    success();
  };

  it.each([
    [{ requestGamePayment: collect }, {}],
    [{ requestMidasPayment: collect }, { pay_channel_type: 'wxmg', midas_info: {} }],
  ])(
    'tells the game’s server and the caller of a payment exactly once (%#)',
    async (calls, preOrder) => {
      const { notifySuccess } = await pay(calls, preOrder);
      await passTime(20);
      expect(paid).toEqual(['7-1 600']);
      // Comparing the whole list of calls also catches a second notice, which 21 frames leave time
      // for.
      expect(notifySuccess.mock.calls).toMatchObject([[{ paid: true, notified: true }]]);
    },
  );

  it("can be paid on a host that refuses every call that isn't essential", async () => {
    const fail = (): never => {
      throw new Error('The host refuses.');
    };
    const signs = ['showToast', 'showLoading', 'hideLoading'];
    const news = ['onError', 'onShow', 'onNetworkStatusChange', 'onShareAppMessage'];
    const calls = Object.fromEntries([...signs, ...news].map((name) => [name, vi.fn(fail)]));
    replies.login = { ugc_creator_track_id: '1' };
    const { outcome } = await pay({ ...calls, requestGamePayment: collect });
    expect([outcome.channelType, paid]).toEqual(['ttmg', ['7-1 600']]);
    // A stub that was never called would prove nothing about how the SDK bears its failure.
    for (const call of Object.values(calls)) expect(call).toHaveBeenCalled();
  });

  // The host's -2 becomes `PayUserCancel`, while an unknown code such as 7 passes unchanged.
  // 'constructor' is a name that every plain object inherits, so a careless lookup by channel type
  // would find something for it.
  it.each([
    [PayUserCancel, { requestGamePayment: refuse(-2) }, {}],
    [ChannelErrorCode.PayUnsupportedChannel, {}, { pay_channel_type: 'constructor' }],
    [ChannelErrorCode.PayUnsupportedMiddleware, {}, { pay_channel_type: 'wxoa' }],
    [BasicSdkNotSupported, {}, { pay_channel_type: 'wxoa', middleware: chat }],
    [
      PayUserCancel,
      { showModal: agree({ confirm: false }), openCustomerServiceConversation: agree() },
      { pay_channel_type: 'wxoa', middleware: chat },
    ],
    [ParameterInvalid, {}, { pay_channel_type: 'wxnative' }],
    [7, { requestMidasPayment: refuse(7) }, { pay_channel_type: 'wxmg', midas_info: {} }],
  ])('fails with %i, and nothing is paid (%#)', async (errCode, calls, preOrder) => {
    const { outcome, notifySuccess } = await pay(calls, preOrder);
    await passTime(20);
    expect([outcome.errCode, paid, notifySuccess.mock.calls]).toEqual([errCode, [], []]);
  });

  it.each([
    [
      'has covered the game',
      { channelType: 'ttmgacs' },
      () => setImmediate(() => events.emit('hide')),
    ],
    ['does not open', { errCode: ChannelErrorCode.Refused }, () => {}],
  ])(
    'on iOS, ends without an answer from a host whose payment conversation %s',
    async (_, end, openAwemeCustomerService) => {
      const system = {
        getSystemInfoSync: () => ({ platform: 'ios' }),
        // When the game returns from the background, the host may report fewer details than at the
        // start.
        getSystemInfo: agree({}),
        // Tells the listener at once, which triggers a refresh with the empty details above. The
        // platform must stay 'ios' from the first reading.
        onShow: (tell: () => void) => tell(),
      };
      const told = vi.fn();
      // Not awaited, because the payment ends only when time passes. The host's conversation calls
      // neither `success` nor `fail`; the 'hide' event is the only sign that it has opened.
      void pay({ ...system, openAwemeCustomerService }).then(told);
      await passTime(8);
      expect(told.mock.calls).toMatchObject([[{ outcome: end }]]);
    },
  );

  it.each([
    ['ttmg', 15],
    ['ttmgacs', 40],
  ])(
    'on %s, waits %i seconds for the notice to the game’s server',
    async (pay_channel_type, seconds) => {
      // The order counts as paid from the start, but the game's server is never told, so only the
      // time limit can end the wait.
      const { notifySuccess } = await pay({}, { paid: true, pay_channel_type });
      // For 15 seconds, this runs 13 frames and the next call 5 more, so the notice must come
      // between the 13th and the 18th.
      await passTime(seconds - 3);
      expect(notifySuccess).not.toHaveBeenCalled();
      await passTime(4);
      expect(notifySuccess.mock.calls).toMatchObject([[{ notified: false }]]);
    },
  );
});

describe('ads', () => {
  // `show` closes the video immediately, so the SDK must have registered its `onClose` listener
  // before it calls `show`.
  function video(isEnded: boolean) {
    let close: (result: object) => void;
    const onClose = (listener: typeof close) => {
      close = listener;
    };
    return { createRewardedVideoAd: () => ({ onClose, show: () => close({ isEnded }) }) };
  }

  // A `share_value` of 0 leads to a video and 1 to a share. Reports are 2 and 4 after a full view
  // or a share, and 2 and 5 otherwise. With the tag 'no_ads' the player gets the result although
  // the host can neither play nor share, and only 2 is reported.
  it.each([
    [0, video(true), [], true, [2, 4]],
    [0, video(false), [], false, [2, 5]],
    [1, { shareAppMessage: agree() }, [], true, [2, 4]],
    [1, { shareAppMessage: refuse(1) }, [], false, [2, 5]],
    [1, {}, ['no_ads'], true, [2]],
  ])(
    'plays a video or asks for a share, as the service’s strategy says (%#)',
    async (share_value, calls, tags, isEnded, operations) => {
      replies = { 'strategy/query': { in_force: true, share_value }, login: { tags } };
      const { sdk } = await loggedIn({ name: 'wx', calls });
      expect(await sdk.showStrategyAd().catch((error) => error)).toMatchObject({ isEnded });
      sdk.exitStrategyAd();
      expect(sentTo('strategy/report').map(({ operation }) => operation)).toEqual(operations);
    },
  );

  it('rejects a video on a host without videos', async () => {
    const { sdk } = await loggedIn();
    const errCode = ChannelErrorCode.BasicSdkNotSupported;
    await expect(sdk.showVideoAd()).rejects.toMatchObject({ errCode });
  });
});

describe('data on the service', () => {
  it('encrypts the archive, and refuses to save it too often', async () => {
    const { sdk } = await loggedIn();
    await sdk.setUserArchiveDefault({ coins: 1, old: true });
    await expect(sdk.customSetUserArchive({})).rejects.toThrow('保存用户存档太频繁');
    await passTime(1);
    // An object instead of a list is refused. This attempt doesn't use up the time slot, as the
    // valid change right after it succeeds.
    await expect(sdk.customSetUserArchive({ unsetData: {} as [] })).rejects.toThrow('unsetData');
    await sdk.customSetUserArchive({ incData: { coins: 2 }, unsetData: ['old'] });
    expect(await sdk.getUserArchiveDefault()).toEqual({ coins: 3 });
    // The field name appears in no request, so the archive never left in plain text.
    expect(JSON.stringify(sent)).not.toContain('coins');
  });

  it('ranks scores, and refuses too many in a short time', async () => {
    const { sdk } = await loggedIn();
    await expect(sdk.setGameRank({ score: 0 })).rejects.toThrow('分数不能小于1');
    // All six saves happen at the same moment, which is still allowed; the seventh is too many.
    for (let score = 1; score <= 6; score++) await sdk.setGameRank({ score });
    await expect(sdk.setGameRank({ score: 7 })).rejects.toThrow('保存排行榜太频繁');
    const rank = await sdk.getGameRank({ page: 0, pageSize: 500 });
    expect(rank).toMatchObject({ myRank: 1, myScore: 6, items: [{ userId: sdk.userId }] });
    // Page 0 is raised to 1, and a size of 500 is cut to 100.
    expect(sentTo('game/list')).toMatchObject([{ page: 1, page_size: 100 }]);
  });

  it.each([
    [23, 1],
    [25, 0],
  ])('after %i hours, rewards a click on another game %i times', async (hours, count) => {
    const { sdk } = await loggedIn({ calls: { navigateToMiniProgram: agree() } });
    await sdk.getCrossAdGameList();
    // The second click on '1' replaces the first, and 'unlisted' has no stored game, so one click
    // remains.
    for (const id of ['1', '1', 'unlisted']) sdk.clickCrossAdGame({ id });
    // Lets the jumps finish, because a click is stored only after the host has agreed.
    await passTime(1);
    now += hours * 3_600_000;
    const handler = vi.fn();
    sdk.onCrossReward(handler);
    await sdk.login();
    await passTime(1);
    expect(handler).toHaveBeenCalledTimes(count);
    expect(stored.get('kvsdk:crossClicks')).toHaveLength(count);
  });
});
