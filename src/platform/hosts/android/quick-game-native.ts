import { NativeManager, parseAnswer, UnnumberedRequest } from '../native/native-manager';

export interface QuickGameAccount {
  readonly channelCode?: string;
  readonly userId?: string;
  readonly name?: string;
  readonly token?: string;
}

const CLASS = 'QuickGameSDK';

interface RealName {
  readonly resumeGame: boolean;
}

const REAL_NAME = 'QUICK_REALNAME_RESULT';

/** Starts a login. The answer is the result of the real-name check, with which each login ends. */
const realName = new UnnumberedRequest<RealName>(CLASS, 'login', REAL_NAME);

/**
 * The player's account at the channel. It is kept here, because the SDK reports it only once, and
 * not again at later logins.
 */
let account: QuickGameAccount = {};
let stopListening = (): void => {};

/** SDK for all Android channels that have no SDK of their own. */
export const QuickGameNative = {
  /**
   * Starts the SDK. `onStop` is called when the real-name check stops the player, at the login or
   * when a minor's time is over. `onAccount` is called when somebody has logged in, perhaps in the
   * store's own window over the running game.
   */
  setNativeParameter(
    productCode: string,
    productKey: string,
    onStop: () => void,
    onAccount: (account: QuickGameAccount) => void,
  ): void {
    stopListening();
    account = {};
    const stops = [
      NativeManager.on('QUICK_LOGIN_RESULT', (text) => {
        account = parseAnswer(text) ?? {};
        onAccount(account);
      }),
      NativeManager.on(REAL_NAME, (text) => {
        const answer = parseAnswer<RealName>(text);
        if (answer && !answer.resumeGame) onStop();
      }),
    ];
    stopListening = () => {
      for (const stop of stops) stop();
    };
    NativeManager.call(CLASS, 'init', productCode, productKey);
  },

  /** Logs the player in. Returns null if the real-name check has stopped them. */
  async onLogin(): Promise<QuickGameAccount | null> {
    const { resumeGame } = await realName.sendInsteadOfEarlier();
    return resumeGame ? account : null;
  },

  logOut: () => void NativeManager.call(CLASS, 'logOut'),

  setGameRoleInfo: (role: object) =>
    void NativeManager.call(CLASS, 'setGameRoleInfo', JSON.stringify(role)),
};
