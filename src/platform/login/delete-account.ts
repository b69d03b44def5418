import { GameSynchronizeKey } from '../../core/game-const';
import { PrefUtils } from '../../core/pref-utils';
import { tip } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import { deletePreferences } from '../../player/player-prefs';
import { BACKUPS_KEY, deleteBackups } from '../../player/record-backups';
import { LOGIN_KEY, storedLogin } from '../../player/stored-login';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { networkPort } from '../../protocol/ports';
import { COUNTED_PURCHASES_KEY } from '../hosts/uncleared-orders';
import { spareLogin } from './spare-login';

/** The device forgets the player only when the server has. */
export async function deleteAccount(): Promise<void> {
  if (!(await withWaitingScreen(deletePlayerOnServer()))) return tip('logout_failed');
  const { userId } = PlayerManager.instance.userData;
  PlayerManager.instance.stopSaving();
  await spareLogin.forget(userId);
  deletePlayerFromDevice(userId);
  networkPort.restartGame();
}

/** Asks again when no reply comes: if only that was lost, the server doesn't know the player any more. */
async function deletePlayerOnServer(): Promise<boolean> {
  const { MID_NC_ACCOUNT_UNREGISTER: id } = pbMsg.EnMid;
  let answer = await askServer(id);
  if (!answer.response) answer = await askServer(id);
  return answer.isSuccess || answer.code === pbMsg.EnCode.CODE_INVALID_USER;
}

/** Nothing of the player stays. Others who play on this device have no other way back than what lies here. */
function deletePlayerFromDevice(uid: string): void {
  // First: on a full device that makes room for what is written anew.
  PrefUtils.clearAll((key) => !isUnder(GameSynchronizeKey.UserDataKey, key));
  storedLogin.forget(uid);
  deleteBackups(uid);
  const others = storedLogin.readAll().map((login) => login.uid);
  const kept = [LOGIN_KEY, BACKUPS_KEY, COUNTED_PURCHASES_KEY];
  deletePreferences(uid, others, (key) => kept.some((one) => isUnder(one, key)));
}

const isUnder = (place: string, key: string): boolean =>
  key === place || key.startsWith(`${place}/`);
