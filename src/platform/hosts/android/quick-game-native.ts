import { NativeManager, parseAnswer, UnnumberedRequest } from '../native/native-manager';

export interface QuickGameAccount {
  readonly channelCode?: string;
  readonly userId?: string;
  readonly name?: string;
  readonly token?: string;
}

const CLASS = 'QuickGameSDK';

/** A login ends with the real-name check. */
const realName = new UnnumberedRequest<{ readonly resumeGame: boolean }>(
  CLASS,
  'login',
  'QUICK_REALNAME_RESULT',
);

/** The SDK reports it once, and not again at later logins. */
let account: QuickGameAccount = {};
let stopListening = (): void => {};

/** The SDK that stands for all Android channels without one of their own. */
export const QuickGameNative = {
  setNativeParameter(productCode: string, productKey: string): void {
    stopListening();
    account = {};
    stopListening = NativeManager.on('QUICK_LOGIN_RESULT', (text) => {
      account = parseAnswer(text) ?? {};
    });
    NativeManager.call(CLASS, 'init', productCode, productKey);
  },

  /** Null when the real-name check has stopped the player. */
  async onLogin(): Promise<QuickGameAccount | null> {
    const { resumeGame } = await realName.send();
    return resumeGame ? account : null;
  },

  logOut: () => void NativeManager.call(CLASS, 'logOut'),

  setGameRoleInfo: (role: object) =>
    void NativeManager.call(CLASS, 'setGameRoleInfo', JSON.stringify(role)),
};
