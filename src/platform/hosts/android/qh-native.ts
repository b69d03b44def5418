/*
 * Wraps the native class of the QH channel. Login is a request whose answer arrives later as the
 * event QH_LOGIN_RESULT, the login type and the exit are read directly from the call, and the
 * remaining methods send a command and drop its result.
 */
import { NativeManager, NativeRequest } from '../native/native-manager';

interface QhAccount {
  readonly playerid?: string;
  readonly openid?: string;
  readonly token?: string;
  readonly nickname?: string;
}

const CLASS = 'QhSDK';
/**
 * Drops the native result, so callers can't learn from it whether the command worked.
 */
const call = (method: string, ...args: string[]): void =>
  void NativeManager.call(CLASS, method, ...args);

const login = new NativeRequest<{ readonly isSuccess: boolean; readonly data?: QhAccount }>(
  CLASS,
  'login',
  'QH_LOGIN_RESULT',
);

/** Methods of the QH channel's SDK in the Android shell. */
export const QhNative = {
  login: () => login.send(),
  getLoginType: () => NativeManager.callForText(CLASS, 'getLoginType'),
  loginOut: () => call('loginOut'),
  // The exit of the game depends on this result: on false, the platform adapter closes the game
  // through the shell.
  exitGame: () => NativeManager.callSucceeds(CLASS, 'exitGame'),

  startLevel: (level: string) => call('startLevel', level),
  finishLevel: (level: string) => call('finishLevel', level),
  payPurchase: (json: string) => call('payPurchase', json),
  payOnAccount: (json: string) => call('payOnAccount', json),
  trackAppLoadingShow: () => call('trackAppLoadingShow'),
  trackHomeShow: () => call('trackHomeShow'),
  tJCustomEventLabel: (event: string, json: string) => call('tJCustomEventLabel', event, json),
};
