import type { ChannelName } from '../server/channels/verifier';
import type { NativeShell, NativeValue } from '../src/platform/hosts/native/native-manager';
import type { NativeOrder } from '../src/platform/hosts/native/native-pay-agent';
import {
  anyText,
  checkArguments,
  HostRefusal,
  jsonObject,
  nonEmptyText,
  oneOf,
  positiveNumber,
  type Rule,
  refuseUnless,
  wholeNumber,
} from './contract';
import { checkSignedOrder, ProductShop } from './payments';
import type { Matter, StandIn, Verdict } from './stand-in';

/**
 * Channel that takes the payment, by the class whose `pay` was called. A class that gets a `pay`
 * method in the tables below needs an entry here too, because the cast in `pay` hides a missing
 * one.
 */
const payClasses: Readonly<Record<string, ChannelName>> = {
  QuickGameSDK: 'quick',
  QhSDK: 'qh',
  TolvSDK: 'tolv',
  WZSDK: 'wz',
  WechatSDK: 'wechat',
  ApplePay: 'apple',
};

/**
 * Rules for the arguments of each method, by the name of its class. A number as the last argument
 * identifies the call, and is repeated in its answer.
 */
type Methods = Readonly<Record<string, Readonly<Record<string, readonly Rule[]>>>>;

/**
 * The methods of an ad class. `showVideoAd` takes its request as JSON, then the number that its
 * events repeat as `call`.
 */
const ads = { init: [anyText], showVideoAd: [jsonObject, positiveNumber] };

const onBoth: Methods = { ToBidAd: ads, TopOnAd: ads };

/**
 * An empty list means that the method exists and takes no arguments, whereas a method that isn't
 * listed is refused.
 */
const onAndroid: Methods = {
  ...onBoth,
  NativeUtils: {
    getNativeChannel: [],
    getPrivacyUrl: [],
    getUserUrl: [],
    showPrivacy: [],
    vibrator: [],
    exit: [],
  },
  QuickGameSDK: {
    init: [anyText, anyText],
    login: [],
    logOut: [],
    setGameRoleInfo: [jsonObject],
    pay: [jsonObject, positiveNumber],
  },
  QhSDK: {
    login: [positiveNumber],
    getLoginType: [],
    loginOut: [],
    exitGame: [],
    startLevel: [anyText],
    finishLevel: [anyText],
    payPurchase: [jsonObject],
    payOnAccount: [jsonObject],
    trackAppLoadingShow: [],
    trackHomeShow: [],
    tJCustomEventLabel: [nonEmptyText, jsonObject],
    pay: [jsonObject, positiveNumber],
  },
  TolvSDK: {
    init: [],
    login: [positiveNumber],
    getChannelID: [],
    setGameRoleInfo: [jsonObject],
    exit: [],
    pay: [jsonObject, positiveNumber],
  },
  WZSDK: { init: [anyText], login: [positiveNumber], exit: [], pay: [jsonObject, positiveNumber] },
  WZActivity: { submit: [jsonObject] },
  WechatSDK: {
    initWX: [anyText],
    startAuthRequest: [],
    isWechatInstalled: [],
    pay: [jsonObject, positiveNumber],
  },
  TAAnalytics: {
    setSuperProperties: [nonEmptyText, anyText],
    login: [nonEmptyText],
    trackEvent: [nonEmptyText, jsonObject],
  },
  MpgAd: ads,
  QHAd: ads,
  TapTapAd: ads,
};

/**
 * Names with colons are Objective-C selectors, with one colon for each argument:
 * 'track:parameters:' takes two. The game must pass the whole name, colons included.
 */
const onIos: Methods = {
  ...onBoth,
  NativeUtils: {
    getNativeChannel: [],
    requestIDFA: [],
    'vibrate:': [oneOf('Light', 'Medium')],
    'setClipboard:': [nonEmptyText],
    exit: [],
  },
  AppleLogin: { isAvailable: [], login: [], getIdentityToken: [] },
  WXLogin: { 'initWX:link:': [anyText, anyText], startAuthRequest: [], isWechatInstalled: [] },
  ApplePay: {
    requestProducts: [jsonObject],
    unfinishedTransactions: [],
    finishTransaction: [nonEmptyText],
    pay: [jsonObject, positiveNumber],
  },
  TAAnalytics: {
    'setSuperProperty:value:': [nonEmptyText, anyText],
    'login:': [nonEmptyText],
    'track:parameters:': [nonEmptyText, jsonObject],
  },
  GravityAnalytics: {
    login: [],
    'setSuperProperty:value:': [nonEmptyText, anyText],
    'setupWithAppId:accessToken:clientId:': [anyText, anyText, anyText],
    'registerWithUserId:version:': [nonEmptyText, nonEmptyText],
    'track:parameters:': [nonEmptyText, jsonObject],
    'payWithPrice:unit:orderId:': [nonEmptyText, nonEmptyText, nonEmptyText],
  },
};

/**
 * If a class has any of the methods in `starts`, the game must call one of them first. Before that,
 * the methods of the class that are listed in `needStart` don't work.
 */
const starts = ['init', 'initWX', 'initWX:link:'];
/**
 * For example, `WZSDK.login` is refused until `WZSDK.init` was called, but `QhSDK.login` works at
 * once, because that class has no start method.
 */
const needStart = ['login', 'startAuthRequest', 'pay', 'showVideoAd'];

/** Returns a function that installs the Android or the iOS shell. */
const createShellInstaller = (methods: Methods) => (standIn: StandIn) => {
  const { memory, options, profile } = standIn;
  const { nickName: name } = profile;
  const listeners = new Map<string, Set<(text: string) => void>>();
  /** Classes whose SDK was started. */
  const started = new Set<string>();
  const shop = new ProductShop(memory);
  /** Account that QuickGame has reported to the game. It reports an account only once. */
  let reportedAccount = '';

  const emit = (event: string, value: unknown = null): void => {
    // Goes through a copy, so listeners may add or remove others during the event. The value
    // arrives as JSON, so an event without one delivers the text "null". Nothing is kept for
    // listeners that are added later.
    for (const listener of [...(listeners.get(event) ?? [])]) listener(JSON.stringify(value));
  };
  // Asked anew at each use, so a change while the game runs takes effect. Without the option,
  // WeChat counts as installed.
  const hasWechat = () => options.hasWechat?.() ?? true;
  /**
   * Answers a request of the game: lets the stand-in decide, and passes the result to `tell`.
   * Depending on the decision, `tell` is called once, twice or never.
   */
  const answer = async (matter: Matter, tell: (no?: 'cancel' | 'refuse') => void, detail = '') => {
    const heard = standIn.whileAppRuns(tell);
    const { no, times } = await standIn.decide(matter, detail);
    for (let time = 0; time < times; time++) heard(no);
  };
  // Makes the action for a login method. An object as the result is sent with the number of the
  // call, while a plain number, as for Apple, is sent alone.
  const login =
    (event: string, agreed: () => object | number, refused: object | number) =>
    (_className: string, call?: NativeValue) =>
      answer('login', (no) => {
        // `agreed` runs for each answer, so a login that is answered twice also logs in twice.
        const result = no ? refused : agreed();
        emit(event, typeof result === 'object' ? { ...result, call } : result);
      });

  // What methods return directly to the game. A method may lack an entry both here and in
  // `actions`; then it is still checked and recorded, but returns undefined.
  const values: Readonly<Record<string, () => NativeValue>> = {
    'NativeUtils.getNativeChannel': () => options.channel ?? '',
    'QhSDK.getLoginType': () => 1,
    'TolvSDK.getChannelID': () => 'stand-in',
    // In Objective-C, `true` arrives as the number 1.
    'AppleLogin.isAvailable': () => 1,
    'AppleLogin.getIdentityToken': () => standIn.loginProof,
    'ApplePay.unfinishedTransactions': () => JSON.stringify(shop.unclearedPurchases()),
    'WXLogin.isWechatInstalled': () => Number(hasWechat()),
    'WechatSDK.isWechatInstalled': hasWechat,
  };

  /**
   * What each method does. The key is "Class.method", or the method alone if it does the same in
   * several classes. The functions get the name of the class and the arguments of the call.
   */
  const actions: Readonly<Record<string, (className: string, ...args: NativeValue[]) => unknown>> =
    {
      'WZSDK.init': () => answer('login', (no) => emit('WZ_INIT_RESULT', !no)),
      'WZSDK.login': login('WZ_LOGIN_RESULT', () => ({ uid: name, token: standIn.logIn() }), {}),
      'QhSDK.login': login(
        'QH_LOGIN_RESULT',
        () => ({
          isSuccess: true,
          data: { openid: name, nickname: name, token: standIn.logIn() },
        }),
        { isSuccess: false },
      ),
      'TolvSDK.login': login(
        'TOLV_LOGIN_RESULT',
        () => ({ isSuccess: true, userId: name, userName: name, token: standIn.logIn() }),
        { isSuccess: false },
      ),
      'AppleLogin.login': login('APPLE_LOGIN_RESULT', () => Number(!!standIn.logIn()), 0),
      startAuthRequest: login('WECHAT_LOGIN_RESULT', () => ({ result: 0, code: standIn.logIn() }), {
        result: -2,
      }),
      // For QuickGame, "refuse" means that the player fails the real-name check.
      'QuickGameSDK.login': () =>
        answer('login', (no) => {
          // If the player cancels, no account is reported, but the game may resume. A refusal
          // reports the account and then `resumeGame: false`. A repeated login with the same
          // account gives only the second event.
          if (no !== 'cancel' && reportedAccount !== name) {
            reportedAccount = name;
            const account = { channelCode: '0', userId: name, name, token: standIn.logIn() };
            emit('QUICK_LOGIN_RESULT', account);
          }
          emit('QUICK_REALNAME_RESULT', { resumeGame: no !== 'refuse' });
        }),
      'ApplePay.finishTransaction': (_, transaction) => shop.clearPurchase(String(transaction)),
      pay,
      showVideoAd(className, request, call) {
        // The remaining fields are collected and put back for the check, so that `checkArguments`
        // also sees fields that don't belong in a request.
        const { spot, id, ...unknown } = JSON.parse(String(request));
        // TapTap's ad ids are numbers, those of the other classes are texts.
        const unit = className === 'TapTapAd' ? wholeNumber : nonEmptyText;
        checkArguments({ spot, id, ...unknown }, { spot: positiveNumber, id: unit });
        const show = standIn.whileAppRuns(({ no, times }: Verdict) => {
          // A refused ad never appears. Otherwise this event comes once, however many results
          // follow.
          if (no !== 'refuse') emit('AD_SHOWN', { call });
          // "refuse" ends as 'failed', "cancel" as 'closed', and consent as 'watched'.
          const end = no === 'refuse' ? 'failed' : no ? 'closed' : 'watched';
          for (let time = 0; time < times; time++) {
            standIn.callSoon(() => emit('AD_RESULT', { call, end }));
          }
        });
        return standIn.decide('video').then(show);
      },
    };

  // Checks the order, asks the player, takes the money while the game is hidden, and reports the
  // result with the number of the call.
  async function pay(className: string, request: NativeValue, call: NativeValue): Promise<void> {
    const order: NativeOrder = JSON.parse(String(request));
    checkArguments(order, {
      ...{
        orderId: nonEmptyText,
        amount: positiveNumber,
        productId: nonEmptyText,
        name: anyText,
        count: positiveNumber,
      },
      ...{
        userId: nonEmptyText,
        level: positiveNumber,
        paySign: nonEmptyText,
        notifyUrl: nonEmptyText,
      },
    });
    const { orderId, amount: price, productId, paySign, notifyUrl } = order;
    // Done before the player is asked, so an error here ends the payment while the game is still
    // in front and no money has been taken.
    checkSignedOrder(paySign, { orderId, amount: price, notifyUrl });
    const channel = payClasses[className] as ChannelName;
    const tell = standIn.whileAppRuns((isSuccess: boolean) =>
      emit('PAY_RESULT', { isSuccess, call }),
    );
    // The price is in fen: an order named "Gems" for 600 is shown as "Gems ￥6".
    const { no, times, isDenied } = await standIn.decide('pay', `${order.name} ￥${price / 100}`);
    // A declined payment is answered exactly once, whatever `times` says, and the game is never
    // hidden.
    if (no) return tell(false);
    // Takes the amount as a parameter, because for Apple it is handed to the shop together with
    // the product id, while the other channels charge the price of the order.
    const collect = (fen: number) =>
      standIn.payments.takeChannelPaymentAndNotify(channel, { orderId, fen });
    // The SDK's payment window covers the game.
    standIn.hideApp();
    // Both outcomes become a boolean, so the game is shown again after a failure too. A
    // `HostRefusal` counts as an ordinary failed payment; any other error is also reported as a
    // complaint.
    const isPaid = await (channel === 'apple'
      ? shop.sell(productId, collect)
      : collect(price)
    ).then(
      () => true,
      (error) => {
        if (!(error instanceof HostRefusal)) standIn.complain(`${className}.pay: ${error}`);
        return false;
      },
    );
    standIn.showApp();
    // With `isDenied` the game hears of a failure although the money was taken, so it can't treat
    // this answer as proof that nothing was paid.
    for (let time = 0; time < times; time++) tell(isPaid && !isDenied);
  }

  // Checks in order that the method exists, that the arguments fit, that the SDK was started and
  // that WeChat is there if needed. Only then does the action begin.
  function run(
    className: string,
    method: string,
    args: readonly NativeValue[],
  ): NativeValue | undefined {
    const call = `${className}.${method}`;
    // An unknown class or method gives undefined and is refused. The empty list of a method
    // without arguments is truthy and passes.
    const rules = methods[className]?.[method];
    refuseUnless(rules, 'the shell has no such method');
    refuseUnless(
      rules.length === args.length,
      `it takes ${rules.length} arguments, not ${args.length}`,
    );
    for (const [index, { description, allows }] of rules.entries()) {
      refuseUnless(
        allows(args[index]),
        `argument ${index + 1} must be ${description}, but is ${JSON.stringify(args[index])}`,
      );
    }
    // The call itself counts as the start, even if the player's decision later makes `WZSDK.init`
    // report a failure.
    if (starts.includes(method)) started.add(className);
    const canStart = starts.some((start) => methods[className]?.[start]);
    refuseUnless(
      !needStart.includes(method) || !canStart || started.has(className),
      'its SDK was not started',
    );
    refuseUnless(
      method !== 'startAuthRequest' || hasWechat(),
      'WeChat is not installed on the phone',
    );
    // The full name goes first, so a class can have its own version of a method. `pay` and
    // `showVideoAd` are found by the method alone.
    const action = actions[call] ?? actions[method];
    // The game doesn't wait for the action, so a later rejection, such as from `pay`, can only be
    // reported as a complaint. An error thrown at once, as by the checks in `showVideoAd`, leaves
    // `run` and reaches the game through `callStatic`.
    void Promise.resolve(action?.(className, ...args)).catch((error) =>
      standIn.complain(`${call}: ${error}`),
    );
    return values[call]?.();
  }

  standIn.onShow.add(() => emit('APP_SHOW'));
  standIn.onHide.add(() => emit('APP_HIDE'));
  const shell: NativeShell = {
    callStatic(className, method, ...args) {
      const call = `${className}.${method}`;
      // Recorded before any check, so refused calls appear in the record too.
      standIn.record(call, ...args);
      // Plays a shell that lacks a method. This is outside the `try`, because the game is expected
      // to cope with it, so it causes no complaint.
      if (options.lacks?.includes(call)) throw new Error('There is no such method.');
      try {
        return run(className, method, args);
      } catch (error) {
        // The complaint makes the mistake visible even if the game catches the error that is
        // thrown on.
        standIn.complain(`${call}: ${(error as Error).message}`);
        throw error;
      }
    },
    sendEvent(event, value) {
      standIn.record(event, value);
      // An unknown event is reported but not thrown, so the game carries on.
      if (event !== 'hideStatusBar') standIn.complain(`${event}: the shell has no such event`);
    },
    // The listeners of an event form a set, so adding the same function twice still calls it once,
    // and removing it needs that same function.
    addListener: (event, listener) =>
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener)),
    removeListener: (event, listener) => listeners.get(event)?.delete(listener),
  };
  // `removeStandIn` deletes the global under this name, so the two must stay the same.
  Reflect.set(globalThis, 'nativeShell', shell);
};

/**
 * The two shells differ only in their tables, so a class listed for one platform alone is refused
 * on the other, even though its action is defined for both.
 */
export const installAndroidShell = createShellInstaller(onAndroid);
export const installIosShell = createShellInstaller(onIos);
