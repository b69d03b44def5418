import { PrefUtils } from '../core/pref-utils';

/** Anybody who has these can play as this player. */
export interface Credentials {
  readonly uid: string;
  /** The secret with which the player's requests are signed. */
  readonly token: string;
}

export interface Login extends Credentials {
  /**
   * The server accepts this token even if it has forgotten the other one. Logins from earlier
   * versions have none.
   */
  readonly recoveryToken?: string;
}

export const LOGIN_KEY = 'login';
/**
 * A second copy of the login, or the one before it. The app can end while it writes one of them.
 * Without the other, the player would have to start again.
 */
export const FORMER_LOGIN_KEY = 'login/former';
/**
 * Logins of other players who used this device before, newest first. Guests have no other way back
 * to their progress.
 */
const OTHER_PLAYERS_KEY = 'login/aside';

/**
 * Logs the player in again at the next start. Id and token are stored in one text, so that a token
 * is never combined with the id of another player.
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
    // If there is no room for the other players under their own key, the place of the second copy
    // keeps the previous player.
    const isSecondFree =
      !isReplacing ||
      write(OTHER_PLAYERS_KEY, withoutDuplicates(storedLogin.readAll().filter(isOther)));
    // If the app ends during a write, half a text is left. So one of the two copies must always be
    // complete.
    const hasFormer =
      current && current.token !== token
        ? isSecondFree && write(FORMER_LOGIN_KEY, isSame ? current : login)
        : readFrom(FORMER_LOGIN_KEY)[0]?.uid === uid;
    // The device is full. The stored login still works, and a write that breaks off would destroy
    // it.
    if (isSame && current.recoveryToken && !hasFormer) return true;
    const isStored = write(LOGIN_KEY, login);
    if (!hasFormer && isSecondFree) write(FORMER_LOGIN_KEY, login);
    return isStored;
  },

  /** Called when a player deletes the account. A login that the server only refuses must stay. */
  forget(uid: string): void {
    const others = storedLogin.readAll().filter((one) => one.uid !== uid);
    const text = JSON.stringify(withoutDuplicates(others));
    // The app can end in the middle of this. Usually, the other players are stored here already,
    // and then this text isn't touched.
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
