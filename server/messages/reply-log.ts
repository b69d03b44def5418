import { pbMsg } from '../../src/protocol/messages';
import { limits } from '../limits';
import { Documents } from '../store/documents';
import type { Transaction } from '../store/transaction';

interface Log {
  /**
   * The player's last requests that changed something, oldest first. Most replies are empty. Only
   * the others are stored, each under its `replyKey`.
   */
  requests: { readonly id: string; readonly reply: 'empty' | 'cached' }[];
  /**
   * Ids of the player's last logins, oldest first. They aren't in `requests`, so that other requests
   * can't push them out.
   */
  logins?: string[];
  /** Key of the reply to the last login, until the next request of the session that it opened. */
  loginReply?: string;
  /** Only servers of release 1 use this, and they can't read a log without it. */
  notBefore: object;
}

/** Maximum length of `Log.logins`. */
const KEPT_LOGINS = 8;

const logs = new Documents<Log>('requests');

/**
 * Remembers the replies to a player's last requests, so that a repeated request takes effect only
 * once.
 */
export class ReplyLog {
  private constructor(
    private readonly transaction: Transaction,
    private readonly uid: string,
    private readonly log: Log,
  ) {}

  static async load(transaction: Transaction, uid: string): Promise<ReplyLog> {
    const log = (await logs.getIfIntact(transaction, uid)) ?? { requests: [], notBefore: {} };
    return new ReplyLog(transaction, uid, log);
  }

  /** Whether this request was already handled, changed something, and got an empty reply. */
  hasEmptyReply(msgId: string): boolean {
    return this.log.requests.some(({ id, reply }) => id === msgId && reply === 'empty');
  }

  /** Adds a request that changed something. The caller stores its reply, unless that is empty. */
  add(msgId: string, reply: 'empty' | 'cached'): void {
    const { requests } = this.log;
    requests.push({ id: msgId, reply });
    for (const oldest of requests.splice(0, requests.length - limits.storedReplies)) {
      if (oldest.reply === 'cached') this.transaction.remove(replyKey(this.uid, oldest.id));
    }
    this.save();
  }

  /** Whether this request is one of the player's last logins. */
  hasLogin(msgId: string): boolean {
    return this.log.logins?.includes(msgId) ?? false;
  }

  /**
   * Adds the id of a login. The caller must store the reply to that login under `replyKey`. The
   * next `deleteLoginReply` or `addLogin` deletes it again.
   */
  addLogin(msgId: string, replyKey: string): void {
    this.deleteLoginReply();
    this.log.logins = [...(this.log.logins ?? []), msgId].slice(-KEPT_LOGINS);
    this.log.loginReply = replyKey;
    this.save();
  }

  /**
   * Deletes the stored reply to the last login. It contains a token and the whole record, so it is
   * stored only until the game's next request shows that it has arrived.
   */
  deleteLoginReply(): void {
    const { loginReply } = this.log;
    if (!loginReply) return;
    this.transaction.remove(loginReply);
    delete this.log.loginReply;
    this.save();
  }

  private save(): void {
    logs.put(this.transaction, this.uid, this.log);
  }
}

/** Where a reply is stored. `uid` is that of the player who signed the request, or empty. */
export const replyKey = (uid: string, msgId: string): string => `reply!${uid}!${msgId}`;

export async function readReply(
  transaction: Transaction,
  key: string,
): Promise<pbMsg.NsBody[] | null> {
  const stored = await transaction.read(key);
  return stored && pbMsg.NsMessage.decode(stored).bodies;
}
