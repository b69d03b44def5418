import { Preferences, PrefUtils } from '../core/pref-utils';
import { storedLogin } from './stored-login';

const FIRST_PLAYER = 'first_player';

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
export function noteFirstPlayer(uid: string): void {
  if (!PrefUtils.getString(FIRST_PLAYER, '')) PrefUtils.setString(FIRST_PLAYER, uid);
}
