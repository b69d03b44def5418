import { randomBytes, randomInt } from 'node:crypto';
import { pbMsg } from '../../src/protocol/messages';
import type { Transaction } from './store';

interface Account {
  /** Newest first. That one signs requests; with the others the player may only log in again. */
  tokens: string[];
  /** Of the record. */
  version: number;
  /** Id of the request that made the player. */
  bornBy: string;
}

/**
 * A browser tab that stayed open may put its old token back into the device's storage, and a full
 * storage keeps an old one for ever.
 */
const REMEMBERED_TOKENS = 8;

type Area = keyof pbMsg.UserData;

/** The areas of the record; one that is third in this list has the number 3. */
const areas: readonly Area[] = (() => {
  const names: Area[] = [];
  for (const name in pbMsg.UserData.create()) names.push(name as Area);
  return names;
})();

/** What the server knows of a player. Changes belong to the transaction that the player came with. */
export class Player {
  private constructor(
    readonly uid: string,
    private readonly account: Account,
    private readonly changes: Transaction,
  ) {}

  static async find(changes: Transaction, uid: string): Promise<Player | null> {
    // The id comes from outside and becomes a part of keys.
    const account = /^\d+$/.test(uid) ? await changes.read(accountKey(uid)) : null;
    return account && new Player(uid, JSON.parse(Buffer.from(account).toString()), changes);
  }

  static async create(changes: Transaction, bornBy: string): Promise<Player> {
    let uid: string;
    do uid = String(randomInt(1e8, 1e9));
    while (await changes.read(accountKey(uid)));
    const player = new Player(uid, { tokens: [newToken()], version: 0, bornBy }, changes);
    player.storeAccount();
    return player;
  }

  /** Signs the player's requests. */
  get token(): string {
    return this.account.tokens[0] as string;
  }

  /** With any of these the player may log in. */
  get tokens(): readonly string[] {
    return this.account.tokens;
  }

  /** Of the record: 0 until the first save, and higher with each one. */
  get version(): number {
    return this.account.version;
  }

  /**
   * Gives the player a new token. Whatever still uses an older one, as a second device or tab, is
   * refused from now on.
   */
  async openSession(provenBy: string): Promise<void> {
    const { tokens, bornBy } = this.account;
    this.account.tokens = [...new Set([newToken(), provenBy, ...tokens])].slice(
      0,
      REMEMBERED_TOKENS,
    );
    this.storeAccount();
    await this.changes.removeAll(replyKey(this.uid, ''));
    this.changes.remove(replyKey('', bornBy));
  }

  /** The whole record; empty before the first save. */
  async readRecord(): Promise<pbMsg.UserData> {
    const parts = await this.changes.readAll(this.key('area!'));
    return pbMsg.UserData.decode(Buffer.concat([...parts.values()]));
  }

  /** Replaces areas of the record; all others stay. Answers false when one of them is missing. */
  writeAreas(record: pbMsg.UserData, numbers: readonly number[], version: number): boolean {
    for (const number of numbers) {
      const area = areas[number - 1];
      if (!area || !record[area]) return false;
      // A record with nothing but this area, so that all of them joined are the record again.
      const part = pbMsg.UserData.encode({ [area]: record[area] });
      this.changes.write(this.key(`area!${String(number).padStart(2, '0')}`), part);
    }
    this.account.version = version;
    this.storeAccount();
    return true;
  }

  private storeAccount(): void {
    this.changes.write(accountKey(this.uid), Buffer.from(JSON.stringify(this.account)));
  }

  private key(name: string): string {
    return `player!${this.uid}!${name}`;
  }
}

const newToken = (): string => randomBytes(16).toString('hex');

const accountKey = (uid: string): string => `player!${uid}!account`;

/** Where the reply to a request is kept, for the case that it got lost and the request comes again. */
export const replyKey = (uid: string, msgId: string): string => `reply!${uid}!${msgId}`;
