import { GameSynchronizeKey } from '../../core/game-const';
import { PrefUtils } from '../../core/pref-utils';
import { tip } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import { deletePlayerPreferences } from '../../player/player-prefs';
import { BACKUPS_KEY, deleteBackups } from '../../player/record-backups';
import { LOGIN_KEY, storedLogin } from '../../player/stored-login';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { gameControl } from '../../protocol/ports';
import { CLEARABLE_PURCHASES_KEY } from '../hosts/uncleared-orders';
import { spareLogin } from './spare-login';

/**
 * Deletes the player's account, first on the server and then on this device. If the server fails to
 * delete it, the device keeps everything.
 */
export async function deleteAccountAndRestart(): Promise<void> {
  if (!(await withWaitingScreen(deletePlayerOnServer()))) return tip('logout_failed');
  const { userId } = PlayerManager.instance.userData;
  PlayerManager.instance.stopAllSaving();
  await spareLogin.forget(userId);
  deletePlayerFromDevice(userId);
  gameControl.restartGame();
}

/**
 * Asks the server to delete the player, and asks again if no reply arrives. If only the first reply
 * was lost, the server no longer knows the player by then. This also counts as success.
 */
async function deletePlayerOnServer(): Promise<boolean> {
  const { MID_NC_ACCOUNT_UNREGISTER: id } = pbMsg.EnMid;
  let answer = await askServer(id);
  if (!answer.response) answer = await askServer(id);
  return answer.isSuccess || answer.code === pbMsg.EnCode.CODE_INVALID_USER;
}

/**
 * Deletes everything of the player from this device. The logins and backups of other players stay,
 * because without them these players couldn't come back.
 */
function deletePlayerFromDevice(uid: string): void {
  // Delete the record first: on a full device this makes room for the data that is rewritten below.
  PrefUtils.clearAll((key) => !isUnder(GameSynchronizeKey.UserDataKey, key));
  storedLogin.forget(uid);
  deleteBackups(uid);
  const others = storedLogin.readAll().map((login) => login.uid);
  const kept = [LOGIN_KEY, BACKUPS_KEY, CLEARABLE_PURCHASES_KEY];
  deletePlayerPreferences(uid, others, (key) => kept.some((one) => isUnder(one, key)));
}

const isUnder = (place: string, key: string): boolean =>
  key === place || key.startsWith(`${place}/`);
