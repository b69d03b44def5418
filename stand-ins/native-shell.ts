import type { ChannelName } from '../server/channels/verifier';
import type { NativeShell, NativeValue } from '../src/platform/hosts/native/native-manager';
import type { NativeOrder } from '../src/platform/hosts/native/native-pay-agent';
import type { StandIn } from './stand-in';

const payClasses: Readonly<Record<string, ChannelName>> = {
  QuickGameSDK: 'quick',
  QhSDK: 'qh',
  TolvSDK: 'tolv',
  WZSDK: 'wz',
  WechatSDK: 'wechat',
  ApplePay: 'apple',
};

const videoEnds = { agree: 'watched', cancel: 'closed', refuse: 'failed' };

/** The Android and the iOS shell. A method that has no entry here is only recorded. */
export function nativeShell(standIn: StandIn): void {
  const listeners = new Map<string, Set<(text: string) => void>>();
  const emit = (event: string, value: unknown = null): void => {
    for (const listener of [...(listeners.get(event) ?? [])]) listener(JSON.stringify(value));
  };
  const { proof: token } = standIn;
  const { nickName: name } = standIn.profile;
  const login = (event: string, agreed: unknown, refused: unknown) => async () =>
    emit(event, (await standIn.ask('login')) === 'agree' ? agreed : refused);
  const no = { isSuccess: false };

  const values: Readonly<Record<string, NativeValue>> = {
    'NativeUtils.getNativeChannel': standIn.options.channel ?? '',
    'NativeUtils.setClipboard:': true,
    'QhSDK.getLoginType': 1,
    'TolvSDK.getChannelID': 'stand-in',
    'AppleLogin.isAvailable': true,
    'AppleLogin.getIdentityToken': token,
    'ApplePay.finishTransaction': true,
    'WXLogin.isWechatInstalled': true,
    'WechatSDK.isWechatInstalled': true,
  };

  /** By class and method, or by the method alone. */
  const actions: Readonly<Record<string, (className: string, text: string) => Promise<void>>> = {
    'WZSDK.init': async () => emit('WZ_INIT_RESULT', true),
    'WZSDK.login': login('WZ_LOGIN_RESULT', { uid: name, token }, {}),
    'QhSDK.login': login(
      'QH_LOGIN_RESULT',
      { isSuccess: true, data: { openid: name, nickname: name, token } },
      no,
    ),
    'TolvSDK.login': login('TOLV_LOGIN_RESULT', { isSuccess: true, userId: name, token }, no),
    'AppleLogin.login': login('APPLE_LOGIN_RESULT', 1, 0),
    startAuthRequest: login('WECHAT_LOGIN_RESULT', { result: 0, code: token }, { result: -2 }),
    // Here the host's no is that of the real-name check.
    async 'QuickGameSDK.login'() {
      const answer = await standIn.ask('login');
      if (answer !== 'cancel')
        emit('QUICK_LOGIN_RESULT', { channelCode: '0', userId: name, name, token });
      emit('QUICK_REALNAME_RESULT', { resumeGame: answer !== 'refuse' });
    },
    async pay(className, text) {
      const { orderId, amount: fen, name }: NativeOrder = JSON.parse(text);
      const channel = payClasses[className];
      const isSuccess =
        (await standIn.ask('pay', `${name} ￥${fen / 100}`)) === 'agree' &&
        channel !== undefined &&
        (await standIn.notify(channel, { orderId, fen }).then(
          () => true,
          () => false,
        ));
      emit('PAY_RESULT', { isSuccess });
    },
    async showVideoAd() {
      const end = videoEnds[await standIn.ask('video')];
      if (end !== 'failed') emit('AD_SHOWN');
      emit('AD_RESULT', { end });
    },
  };

  standIn.onShow.add(() => emit('APP_SHOW'));
  standIn.onHide.add(() => emit('APP_HIDE'));
  const shell: NativeShell = {
    callStatic(className, method, ...args) {
      const call = `${className}.${method}`;
      standIn.record(call, ...args);
      void (actions[call] ?? actions[method])?.(className, String(args[0]));
      return values[call];
    },
    addListener: (event, listener) =>
      listeners.set(event, (listeners.get(event) ?? new Set()).add(listener)),
    removeListener: (event, listener) => listeners.get(event)?.delete(listener),
  };
  Reflect.set(globalThis, 'nativeShell', shell);
}
