import type { pbMsg } from '../../src/protocol/messages';
import { parseJson } from '../store/documents';
import { StoreError } from '../store/store-error';
import type { Transaction } from '../store/transaction';
import { accountKey, Player } from './player';
import type { Sign } from './sign';

/** Ids from here on belong to players who came with an account; those below are drawn for guests. */
export const FIRST_ACCOUNT_UID = 9e11;

/** Finds the players of a server, and makes new ones. */
export class Players {
  constructor(
    private readonly drawUid: () => number,
    /** Belongs to the server, not to its store: a backup can't bring an earlier one back. */
    private readonly recoveryTokenOf: Sign,
  ) {}

  async find(transaction: Transaction, uid: string): Promise<Player | null> {
    // The id comes from outside and becomes a part of keys.
    if (!/^\d{1,16}$/.test(uid)) return null;
    try {
      const account = await transaction.read(accountKey(uid));
      return account && new Player(uid, parseJson(account), transaction, this.recoveryTokenOf);
    } catch (error) {
      if (error instanceof StoreError) return this.rebuildDamaged(transaction, uid);
      throw error;
    }
  }

  /** Of one whose account is damaged, the record tells the version. The recovery token still logs in. */
  private async rebuildDamaged(transaction: Transaction, uid: string): Promise<Player> {
    const { playerData } = await this.makePlayer(transaction, uid, 'lost').readRecord();
    // The server may have changed the record once since that save.
    return this.makePlayer(transaction, uid, 'lost', (playerData?.version ?? 0) + 1);
  }

  /**
   * An account's id follows from its name, as "{channel}!{id}": a store that was restored to before its
   * first login gives it the same again.
   */
  async create(transaction: Transaction, account?: string): Promise<Player> {
    let uid: string;
    let turn = 0;
    do {
      uid = account ? this.accountUid(account, turn++) : String(this.drawUid());
    } while (await transaction.read(accountKey(uid)));
    return this.makePlayer(transaction, uid, 'new');
  }

  /**
   * A player who is newer than the backup from which the store was restored. The recovery token,
   * with which `head` must be signed, proves that this server has made the player once.
   */
  recoverLost(transaction: Transaction, head: pbMsg.NcHead): Player | null {
    const player = this.makePlayer(transaction, head.uid, 'lost');
    return player.tokenThatSigned(head) ? player : null;
  }

  /** The id that a new player of that account gets, unless others have it and the next `turn` comes. */
  accountUid(account: string, turn = 0): string {
    const digest = Number.parseInt(this.recoveryTokenOf(`${account} ${turn}`).slice(0, 12), 16);
    return String(FIRST_ACCOUNT_UID + (digest % 1e11));
  }

  private makePlayer(
    transaction: Transaction,
    uid: string,
    origin: 'new' | 'lost',
    version = 0,
  ): Player {
    // One who got lost has a record already.
    const played = origin === 'new' ? { days: 0, last: 0 } : undefined;
    const account = { tokens: [], version, played };
    return new Player(uid, account, transaction, this.recoveryTokenOf, origin);
  }
}
