import { within } from '../host-call';
import { NativeManager, NativeRequest } from '../native/native-manager';

const CLASS = 'WZSDK';
/** In seconds. */
const START_PATIENCE = 15;

const start = new NativeRequest<boolean>(CLASS, 'init', 'WZ_INIT_RESULT');
const login = new NativeRequest<{ readonly uid?: string; readonly token?: string }>(
  CLASS,
  'login',
  'WZ_LOGIN_RESULT',
);

/** The SDK of the WZ channel. */
export const WZNative = {
  /** Returns whether it has started; it can't log in before. */
  onInit: (appId: string): Promise<boolean> =>
    within(START_PATIENCE, start.send(appId)).catch(() => false),
  login: () => login.send(),
  exit: () => void NativeManager.call(CLASS, 'exit'),
};
