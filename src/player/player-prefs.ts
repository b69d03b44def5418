import { Preferences, PrefUtils } from '../core/pref-utils';
import { storedLogin } from './stored-login';

const FIRST_PLAYER = 'first_player';
const NOBODY = 'nobody';

/**
 * What this device remembers of the player who is logged in, such as what was shown today. Other
 * players on the same device have their own values, and each player finds theirs again. Values that
 * must also exist on a new phone belong in the record.
 */
export const PlayerPrefs = new Preferences((key) => {
  const uid = storedLogin.read()?.uid;
  const first = PrefUtils.getString(FIRST_PLAYER, uid ?? '');
  return !uid || uid === first ? key : `${uid}/${key}`;
});

/**
 * The first player on a device has plain keys, as all players had in earlier versions. The keys of
 * other players begin with their ids.
 */
export function rememberFirstPlayer(uid: string): void {
  if (!PrefUtils.getString(FIRST_PLAYER, '')) PrefUtils.setString(FIRST_PLAYER, uid);
}

/**
 * Called when a player deletes the account. The keys of the device's first player look like those
 * of the device's own settings. So for the first player, everything is deleted except keys that
 * `isKept` accepts and keys of the players in `others`.
 */
export function deletePlayerPreferences(
  uid: string,
  others: readonly string[],
  isKept: (key: string) => boolean,
): void {
  const ownerOf = (key: string): string => key.split('/')[0] ?? '';
  if (PrefUtils.getString(FIRST_PLAYER, uid) !== uid) {
    PrefUtils.clearAll((key) => ownerOf(key) !== uid);
    return;
  }
  const staying = [...others];
  if (others.length > 0) {
    // The keys of these players begin with their ids. They are only found as long as none of these
    // players counts as the first one.
    PrefUtils.setString(FIRST_PLAYER, NOBODY);
    staying.push(FIRST_PLAYER);
  }
  PrefUtils.clearAll((key) => isKept(key) || staying.includes(ownerOf(key)));
}
