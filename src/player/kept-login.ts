import { PrefUtils } from '../core/pref-utils';

export interface Login {
  readonly uid: string;
  /** Whoever has it can play as this player. */
  readonly token: string;
}

const KEY = 'login';
/** The app can end while it writes the one; without the other the player would begin anew. */
const FORMER = 'login/former';

/**
 * Logs the player in again at the next start. Both parts lie in one text, so that a token never
 * stands beside the id of another player.
 */
export const keptLogin = {
  read: (): Login | null => readFrom(KEY) ?? readFrom(FORMER),

  keep({ uid, token }: Login): void {
    const former = readFrom(KEY);
    if (former) PrefUtils.setString(FORMER, JSON.stringify(former));
    PrefUtils.setString(KEY, JSON.stringify({ uid, token }));
  },

  forget(): void {
    for (const key of [FORMER, KEY]) PrefUtils.clearData(key);
  },
};

function readFrom(key: string): Login | null {
  try {
    const { uid, token } = JSON.parse(PrefUtils.getString(key, 'null'));
    return { uid: String(uid), token: String(token) };
  } catch {
    return null;
  }
}
