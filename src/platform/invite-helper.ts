import { Entry } from '../core/entry';
import { PlayerManager } from '../player/player-manager';

export class InviteHelper {
  /**
   * Part of a shared link's query that names this player as the one who invites. Empty before the
   * login.
   */
  static get InviteQueryData(): string {
    const uid = Entry.getManager(PlayerManager)?.userData.userId;
    return uid ? `inviteUid=${uid}` : '';
  }

  static addInviterToQuery(query = ''): string {
    return [query, InviteHelper.InviteQueryData].filter(Boolean).join('&');
  }
}
