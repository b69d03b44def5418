import { NativeManager, NativeRequest, UnnumberedRequest } from '../native/native-manager';

const CLASS = 'WZSDK';

const start = new UnnumberedRequest<boolean>(CLASS, 'init', 'WZ_INIT_RESULT');
const login = new NativeRequest<{ readonly uid?: string; readonly token?: string }>(
  CLASS,
  'login',
  'WZ_LOGIN_RESULT',
);

/** Methods of the WZ channel's SDK in the Android shell. */
export const WZNative = {
  /** Starts the SDK, and returns whether that worked. Nobody can log in before it has started. */
  onInit: (appId: string): Promise<boolean> => start.sendInsteadOfEarlier(appId),
  login: () => login.send(),
  exit: () => NativeManager.callSucceeds(CLASS, 'exit'),
};
