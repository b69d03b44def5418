import { NativeManager, NativeRequest, parseAnswer } from '../native/native-manager';

export interface QuickGameAccount {
  readonly channelCode?: string;
  readonly userId?: string;
  readonly name?: string;
  readonly token?: string;
}

const CLASS = 'QuickGameSDK';

/** A login ends with the real-name check; the account comes by an event before it. */
const realName = new NativeRequest<{ readonly resumeGame: boolean }>(
  CLASS,
  'login',
  'QUICK_REALNAME_RESULT',
);

/** The SDK that stands for all Android channels without one of their own. */
export const QuickGameNative = {
  setNativeParameter: (productCode: string, productKey: string) =>
    void NativeManager.call(CLASS, 'init', productCode, productKey),

  /** Null when the real-name check has stopped the player. */
  async onLogin(): Promise<QuickGameAccount | null> {
    let account: QuickGameAccount = {};
    const stop = NativeManager.on('QUICK_LOGIN_RESULT', (text) => {
      account = parseAnswer(text) ?? {};
    });
    const { resumeGame } = await realName.send().finally(stop);
    return resumeGame ? account : null;
  },

  logOut: () => void NativeManager.call(CLASS, 'logOut'),

  setGameRoleInfo: (role: object) =>
    void NativeManager.call(CLASS, 'setGameRoleInfo', JSON.stringify(role)),
};
