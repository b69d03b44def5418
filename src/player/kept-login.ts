import { PrefUtils } from '../core/pref-utils';

export interface Login {
  readonly uid: string;
  /** Whoever has it can play as this player. */
  readonly token: string;
}

const KEY = 'login';

/**
 * Logs the player in again at the next start. Both parts lie in one text, so that a token never
 * stands beside the id of another player.
 */
export const keptLogin = {
  read(): Login | null {
    try {
      const { uid, token } = JSON.parse(PrefUtils.getString(KEY, 'null'));
      return { uid: String(uid), token: String(token) };
    } catch {
      return null;
    }
  },

  keep({ uid, token }: Login): void {
    PrefUtils.setString(KEY, JSON.stringify({ uid, token }));
  },

  forget(): void {
    PrefUtils.clearData(KEY);
  },
};
