import { PrefUtils } from '../core/pref-utils';

/** The id and token of a player. Anybody who has both can play as this player. */
export interface Credentials {
  readonly uid: string;
  /** The secret with which the player's requests are signed. */
  readonly token: string;
}

export interface Login extends Credentials {
  /**
   * A second token, which the server accepts even if it has forgotten `token`. Logins that earlier
   * versions of the game stored have none.
   */
  readonly recoveryToken?: string;
}

export const LOGIN_KEY = 'login';
/**
 * Key of a second copy of the login, or of the previous login. If the app ends while it writes one
 * of the two, the other is still intact. Without any login, the player would have to start again.
 */
export const FORMER_LOGIN_KEY = 'login/former';
/**
 * Logins of other players who used this device before, newest first. Guests have no other way back
 * to their progress.
 */
const OTHER_PLAYERS_KEY = 'login/aside';

/**
 * The login that is saved on this device, so that the player needn't log in again at the next
 * start. Id and token are stored in one text, so that a token is never combined with the id of
 * another player.
 */
export const storedLogin = {
  read: (): Login | null => readFrom(LOGIN_KEY)[0] ?? readFrom(FORMER_LOGIN_KEY)[0] ?? null,

  /** Returns all logins on this device, in the order in which they should be tried. */
  readAll: (): Login[] => [LOGIN_KEY, FORMER_LOGIN_KEY, OTHER_PLAYERS_KEY].flatMap(readFrom),

  /** Returns whether the login will still be there after a restart. */
  store({ uid, token, recoveryToken }: Login): boolean {
    const login = { uid, token, recoveryToken };
    const [current] = readFrom(LOGIN_KEY);
    const isSame = current?.uid === uid;
    const isOther = (one: Login) => one.uid !== uid;
    const isReplacing = [LOGIN_KEY, FORMER_LOGIN_KEY].flatMap(readFrom).some(isOther);
    // The device may have no room to store the other players' logins under their own key. Then
    // `FORMER_LOGIN_KEY` isn't overwritten, because it may contain the previous player's login.
    const isSecondFree =
      !isReplacing ||
      write(OTHER_PLAYERS_KEY, withoutDuplicates(storedLogin.readAll().filter(isOther)));
    // If the app ends during a write, half a text is left. So one of the two copies must always be
    // complete.
    const hasFormer =
      current && current.token !== token
        ? isSecondFree && write(FORMER_LOGIN_KEY, isSame ? current : login)
        : readFrom(FORMER_LOGIN_KEY)[0]?.uid === uid;
    // The device has no room for a second copy of the login. The stored login still works, so it is
    // kept: an interrupted write would destroy it.
    if (isSame && current.recoveryToken && !hasFormer) return true;
    const isStored = write(LOGIN_KEY, login);
    if (!hasFormer && isSecondFree) write(FORMER_LOGIN_KEY, login);
    return isStored;
  },

  /**
   * Deletes a player's logins from this device. Only for a player who deletes the account: a login
   * that the server merely refuses must stay.
   */
  forget(uid: string): void {
    const others = storedLogin.readAll().filter((one) => one.uid !== uid);
    const text = JSON.stringify(withoutDuplicates(others));
    // Writes the list only if it changes, because the app could end in the middle of the write.
    // Usually, the other players are already on the list.
    if (PrefUtils.getString(OTHER_PLAYERS_KEY, '[]') !== text)
      PrefUtils.setString(OTHER_PLAYERS_KEY, text);
    for (const key of [FORMER_LOGIN_KEY, LOGIN_KEY]) PrefUtils.clearData(key);
  },
};

/**
 * Returns the credentials with which the player can log in, in the order in which they should be
 * tried.
 */
export const credentialsOf = ({ uid, token, recoveryToken }: Login): Credentials[] =>
  recoveryToken
    ? [
        { uid, token: recoveryToken },
        { uid, token },
      ]
    : [{ uid, token }];

/**
 * Returns the logins in a text that contains either one login or a list. Returns none if the text
 * is damaged.
 */
export function parseLogins(text: string): Login[] {
  try {
    return [JSON.parse(text)]
      .flat()
      .filter((one) => typeof one?.uid === 'string' && typeof one.token === 'string');
  } catch {
    return [];
  }
}

const readFrom = (key: string): Login[] => parseLogins(PrefUtils.getString(key, ''));

const write = (key: string, value: Login | readonly Login[]): boolean =>
  PrefUtils.setString(key, JSON.stringify(value));

const withoutDuplicates = (logins: readonly Login[]): Login[] => [
  ...new Map(logins.map((login) => [login.token, login])).values(),
];
