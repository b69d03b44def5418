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
 * Stores which player was the first on this device. The keys of this player's preferences don't
 * contain the player's id, because earlier versions stored the preferences of all players that way.
 * The keys of all other players begin with their ids.
 */
export function rememberFirstPlayer(uid: string): void {
  if (!PrefUtils.getString(FIRST_PLAYER, '')) PrefUtils.setString(FIRST_PLAYER, uid);
}

/**
 * Deletes the settings of a player who deletes the account. The keys of the device's first player
 * don't contain the player's id, so they can't be told apart from the device's own settings. For
 * that player, everything is deleted except keys that `isKept` accepts and keys of the players in
 * `others`.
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
    // The first player's keys contain no player id, but those of all others begin with one. If no
    // first player were stored, each of these others would count as the first one, and the game
    // would look for their keys without the id.
    PrefUtils.setString(FIRST_PLAYER, NOBODY);
    staying.push(FIRST_PLAYER);
  }
  PrefUtils.clearAll((key) => isKept(key) || staying.includes(ownerOf(key)));
}
