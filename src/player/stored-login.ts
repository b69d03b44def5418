import { PrefUtils } from '../core/pref-utils';

/** Whoever has it can play as this player. */
export interface Credentials {
  readonly uid: string;
  /** Signs requests. */
  readonly token: string;
}

export interface Login extends Credentials {
  /** The server knows this one whatever it has forgotten. Logins from earlier versions have none. */
  readonly recoveryToken?: string;
}

export const LOGIN_KEY = 'login';
/** The app can end while it writes the one; without the other the player would begin anew. */
export const FORMER_LOGIN_KEY = 'login/former';
/** Those of other players who were here before, newest first. A guest has no other way back. */
const OTHER_PLAYERS_KEY = 'login/aside';

/**
 * Logs the player in again at the next start. Both parts lie in one text, so that a token never
 * stands beside the id of another player.
 */
export const storedLogin = {
  read: (): Login | null => readFrom(LOGIN_KEY)[0] ?? readFrom(FORMER_LOGIN_KEY)[0] ?? null,

  /** All that this device has, in the order in which they are worth a try. */
  readAll: (): Login[] => [LOGIN_KEY, FORMER_LOGIN_KEY, OTHER_PLAYERS_KEY].flatMap(readFrom),

  /** Returns whether it will be there after a restart. */
  store({ uid, token, recoveryToken }: Login): boolean {
    const login = { uid, token, recoveryToken };
    const [current] = readFrom(LOGIN_KEY);
    const isSame = current?.uid === uid;
    const isOther = (one: Login) => one.uid !== uid;
    const isReplacing = [LOGIN_KEY, FORMER_LOGIN_KEY].flatMap(readFrom).some(isOther);
    // Who finds no room there stays in the second place.
    const isSecondFree =
      !isReplacing ||
      write(OTHER_PLAYERS_KEY, withoutDuplicates(storedLogin.readAll().filter(isOther)));
    // An app that ends in the middle of a write leaves half a text. So one of the two is always whole.
    const hasFormer =
      current && current.token !== token
        ? isSecondFree && write(FORMER_LOGIN_KEY, isSame ? current : login)
        : readFrom(FORMER_LOGIN_KEY)[0]?.uid === uid;
    // The device is full. What is there still logs in, and a write that breaks off would lose it.
    if (isSame && current.recoveryToken && !hasFormer) return true;
    const isStored = write(LOGIN_KEY, login);
    if (!hasFormer && isSecondFree) write(FORMER_LOGIN_KEY, login);
    return isStored;
  },

  /** For a player who deletes the account: a login that is merely refused must stay. */
  forget(uid: string): void {
    const others = storedLogin.readAll().filter((one) => one.uid !== uid);
    const text = JSON.stringify(withoutDuplicates(others));
    // The app can end in the middle of this. As a rule the others lie there already, and are left alone.
    if (PrefUtils.getString(OTHER_PLAYERS_KEY, '[]') !== text)
      PrefUtils.setString(OTHER_PLAYERS_KEY, text);
    for (const key of [FORMER_LOGIN_KEY, LOGIN_KEY]) PrefUtils.clearData(key);
  },
};

/** What a login can be signed with, in the order in which it is worth a try. */
export const credentialsOf = ({ uid, token, recoveryToken }: Login): Credentials[] =>
  recoveryToken
    ? [
        { uid, token: recoveryToken },
        { uid, token },
      ]
    : [{ uid, token }];

/** The logins in a text that holds one or a list of them; none in a damaged one. */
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
