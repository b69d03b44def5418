/*
 * Wraps the native class of the Tolv channel. The login answer arrives later as the event
 * TOLV_LOGIN_RESULT, while the channel id and the exit result come straight from the call.
 */
import { NativeManager, NativeRequest } from '../native/native-manager';

interface TolvAccount {
  readonly isSuccess: boolean;
  readonly userId?: string;
  readonly userName?: string;
  readonly token?: string;
}

const CLASS = 'TolvSDK';

const login = new NativeRequest<TolvAccount>(CLASS, 'login', 'TOLV_LOGIN_RESULT');

/** Methods of the Tolv channel's SDK in the Android shell. */
export const TolvNative = {
  onInit: () => void NativeManager.call(CLASS, 'init'),
  login: () => login.send(),
  getChannelID: () => NativeManager.callForText(CLASS, 'getChannelID'),
  // The role crosses to the shell as JSON text.
  setGameRoleInfo: (role: object) =>
    void NativeManager.call(CLASS, 'setGameRoleInfo', JSON.stringify(role)),
  exit: () => NativeManager.callSucceeds(CLASS, 'exit'),
};
