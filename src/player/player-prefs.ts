import { Preferences, PrefUtils } from '../core/pref-utils';
import { storedLogin } from './stored-login';

const FIRST_PLAYER = 'first_player';
const NOBODY = 'nobody';

/**
 * What this device remembers of the player who is logged in, such as what was shown today. Another
 * player begins without it, and the first one finds it again. What is to be there on a new phone too
 * belongs into the record.
 */
export const PlayerPrefs = new Preferences((key) => {
  const uid = storedLogin.read()?.uid;
  const first = PrefUtils.getString(FIRST_PLAYER, uid ?? '');
  return !uid || uid === first ? key : `${uid}/${key}`;
});

/** The first who plays on a device has plain keys there, as everybody had before. */
export function rememberFirstPlayer(uid: string): void {
  if (!PrefUtils.getString(FIRST_PLAYER, '')) PrefUtils.setString(FIRST_PLAYER, uid);
}

/**
 * For a player who deletes the account. The keys of the first one look like those of the device's own
 * settings, so these go too, but for what `isKept` names and what belongs to `others`.
 */
export function deletePreferences(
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
    // Theirs have their ids in front, and must be found again.
    PrefUtils.setString(FIRST_PLAYER, NOBODY);
    staying.push(FIRST_PLAYER);
  }
  PrefUtils.clearAll((key) => isKept(key) || staying.includes(ownerOf(key)));
}
