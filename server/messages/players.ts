import type { pbMsg } from '../../src/protocol/messages';
import { parseJson } from '../store/documents';
import { StoreError } from '../store/store-error';
import type { Transaction } from '../store/transaction';
import { accountKey, Player } from './player';
import type { Sign } from './sign';

/**
 * The lowest id of players who were created with a channel's account. Guests get random ids below
 * it.
 */
export const FIRST_ACCOUNT_UID = 9e11;

/** Finds the players of this server, and creates new ones. */
export class Players {
  constructor(
    private readonly drawUid: () => number,
    /**
     * Returns the recovery token of a player. It depends on the server's secret and not on stored
     * data, so it is the same after a backup was restored.
     */
    private readonly recoveryTokenOf: Sign,
  ) {}

  async find(transaction: Transaction, uid: string): Promise<Player | null> {
    // Checked first, because the id comes from outside and becomes part of stored keys.
    if (!/^\d{1,16}$/.test(uid)) return null;
    try {
      const account = await transaction.read(accountKey(uid));
      return account && new Player(uid, parseJson(account), transaction, this.recoveryTokenOf);
    } catch (error) {
      if (error instanceof StoreError) return this.playerWithDamagedAccount(transaction, uid);
      throw error;
    }
  }

  /**
   * Takes the version from the player's record. The player can still log in with the recovery
   * token.
   */
  private async playerWithDamagedAccount(transaction: Transaction, uid: string): Promise<Player> {
    const { playerData } = await this.makePlayer(transaction, uid, 'lost').readRecord();
    // The version of the save plus one, because the server may have changed the record once since
    // that save.
    return this.makePlayer(transaction, uid, 'lost', (playerData?.version ?? 0) + 1);
  }

  /**
   * Creates a player for an account, given as "{channel}!{id}", or a guest if `account` is omitted.
   * The id of an account's player is derived from the account, so that it stays the same even if
   * the store is restored to a time before the first login.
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
   * Returns a player who is missing because the store was restored from an older backup. `head`
   * must be signed with the recovery token: it proves that this server has once created the player.
   */
  recoverLost(transaction: Transaction, head: pbMsg.NcHead): Player | null {
    const player = this.makePlayer(transaction, head.uid, 'lost');
    return player.tokenThatSigned(head) ? player : null;
  }

  /**
   * Returns the id for a new player of this account. If another player already has this id, call
   * this again with the next `attempt` to get another one.
   */
  accountUid(account: string, attempt = 0): string {
    const digest = Number.parseInt(this.recoveryTokenOf(`${account} ${attempt}`).slice(0, 12), 16);
    return String(FIRST_ACCOUNT_UID + (digest % 1e11));
  }

  private makePlayer(
    transaction: Transaction,
    uid: string,
    origin: 'new' | 'lost',
    version = 0,
  ): Player {
    // A recovered player already has a record, so the size limit for new players doesn't apply.
    const played = origin === 'new' ? { days: 0, last: 0 } : undefined;
    const account = { tokens: [], version, played };
    return new Player(uid, account, transaction, this.recoveryTokenOf, origin);
  }
}
