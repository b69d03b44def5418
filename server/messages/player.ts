import { randomBytes } from 'node:crypto';
import { DAY } from '../../src/core/calendar-time';
import {
  areaNumber,
  areaWithNumber,
  type DataKey,
  encodeArea,
} from '../../src/player/record-areas';
import { signRequest } from '../../src/protocol/envelope';
import { pbMsg, unknownIn } from '../../src/protocol/messages';
import { limits } from '../limits';
import { toJson } from '../store/documents';
import type { Transaction } from '../store/transaction';
import { Refusal } from './refusal';
import { isSameSecret, type Sign } from './sign';

const { EnCode } = pbMsg;

export interface Account {
  /** Newest first. That one signs requests; with the others the player may only log in again. */
  tokens: string[];
  /** Of the record. */
  version: number;
  /** Bytes of each area of the record, by its number. */
  sizes?: Record<number, number>;
  /** Days on which a new player has saved, and the last of them, until the record may be of any size. */
  played?: { days: number; last: number };
}

/**
 * A browser tab that stayed open may put its old token back into the device's storage, and a full
 * storage keeps an old one for ever.
 */
const REMEMBERED_TOKENS = 8;
/** Stored areas are put in order by two digits. */
const LAST_AREA = 99;

export type SavedAreas = Partial<pbMsg.UserData>;

/** What the server knows of a player. Changes belong to the transaction that the player came with. */
export class Player {
  /** What this request has written of the record. */
  savedAreas: SavedAreas | null = null;

  /** Only for `Players`. One who is new is stored with the first session. */
  constructor(
    readonly uid: string,
    private readonly account: Account,
    private readonly transaction: Transaction,
    private readonly recoveryTokenOf: Sign,
    private readonly origin: 'stored' | 'new' | 'lost' = 'stored',
  ) {}

  /** Made by this request. */
  get isNew(): boolean {
    return this.origin === 'new';
  }

  /** Signs the player's requests. */
  get token(): string {
    return this.account.tokens[0] ?? '';
  }

  /** Logs the player in for ever, also after the store has forgotten all other tokens. */
  get recoveryToken(): string {
    return this.recoveryTokenOf(this.uid);
  }

  /** With any of these the player may log in. */
  get tokens(): readonly string[] {
    return this.isErased ? [] : [...this.account.tokens, this.recoveryToken];
  }

  get isErased(): boolean {
    return this.origin === 'stored' && this.account.tokens.length === 0;
  }

  /** Of the record: 0 until the first save, and higher with each one. */
  get version(): number {
    return this.account.version;
  }

  tokenThatSigned(head: pbMsg.NcHead): string | undefined {
    const hasSigned = (token: string) => isSameSecret(signRequest(head, token), head.sign);
    // Hardly ever the recovery token, which takes longer to derive than to check.
    return this.account.tokens.find(hasSigned) ?? this.tokens.find(hasSigned);
  }

  isRecoveryToken(token: string): boolean {
    return !this.isErased && isSameSecret(this.recoveryToken, token);
  }

  /**
   * Gives the player a new token. Whatever still uses an older one, as a second device or tab, is
   * refused from now on.
   */
  openSession(provenBy?: string): void {
    const tokens = new Set([newToken(), ...(provenBy ? [provenBy] : []), ...this.account.tokens]);
    tokens.delete(this.recoveryToken);
    this.account.tokens = [...tokens].slice(0, REMEMBERED_TOKENS);
    this.storeAccount();
  }

  /** Removes the record and every way to log in. The id stays taken: others' documents name it. */
  async erase(): Promise<void> {
    await this.transaction.removeAll(this.key('area!'));
    Object.assign(this.account, { tokens: [], sizes: {} });
    this.storeAccount();
  }

  /** The whole record; empty before the first save. */
  async readRecord(): Promise<pbMsg.UserData> {
    return pbMsg.UserData.decode(await this.readEncodedRecord());
  }

  async readEncodedRecord(): Promise<Uint8Array> {
    const parts = await this.transaction.readAll(this.key('area!'));
    return Buffer.concat([...parts.values()]);
  }

  /** A record that has been played for longer may be larger. */
  countPlayedDay(now: number): void {
    const { played } = this.account;
    const today = Math.floor(now / DAY);
    if (!played || played.last === today) return;
    this.account.played = { days: played.days + 1, last: today };
    if (this.maxRecordBytes === limits.recordBytes) delete this.account.played;
  }

  private get maxRecordBytes(): number {
    const { played } = this.account;
    const room = limits.newRecordBytes + (played?.days ?? 0) * limits.recordBytesPerDay;
    return played ? Math.min(room, limits.recordBytes) : limits.recordBytes;
  }

  /** Replaces the areas with these numbers; all others stay. Those of a later release are stored as they came. */
  writeAreas(record: pbMsg.UserData, numbers: readonly number[], version: number): void {
    const sizes = { ...this.account.sizes };
    for (const number of new Set(numbers)) {
      const key = areaWithNumber(number);
      const area = key && record[key];
      const part = area
        ? encodeArea(key, area)
        : number <= LAST_AREA && areaOfLaterRelease(record, number);
      if (!part) throw new Refusal(EnCode.CODE_INVALID_PARAM, `The save lacks area ${number}.`);
      this.transaction.write(this.key(`area!${String(number).padStart(2, '0')}`), part);
      sizes[number] = part.length;
      if (area) this.savedAreas = { ...this.savedAreas, [key]: area };
    }
    if (Object.values(sizes).reduce((sum, size) => sum + size, 0) > this.maxRecordBytes) {
      throw new Refusal(EnCode.CODE_INVALID_PARAM, 'The record is too large.');
    }
    Object.assign(this.account, { version, sizes });
    this.storeAccount();
  }

  /**
   * Stores these areas after a change of the server's own. Returns what tells the game of it: the game has
   * to do the same, and goes on from the new version. `occasion`: see `noteGifts`.
   */
  changeRecord(
    record: pbMsg.UserData,
    keys: readonly DataKey[],
    changes: readonly Partial<pbMsg.ResourceChange>[],
    occasion = '',
  ): pbMsg.UserDataChange {
    const numbers = keys.map(areaNumber);
    const version = this.version + 1;
    this.writeAreas(record, numbers, version);
    return pbMsg.UserDataChange.create({
      version,
      changes: changes.map((change) => pbMsg.ResourceChange.create(change)),
      occasion,
    });
  }

  private storeAccount(): void {
    this.transaction.write(accountKey(this.uid), toJson(this.account));
  }

  private key(name: string): string {
    return `player!${this.uid}!${name}`;
  }
}

function areaOfLaterRelease(record: pbMsg.UserData, number: number): Uint8Array | undefined {
  const parts = (unknownIn(record) ?? []).filter(({ id }) => id === number);
  return parts.length > 0 ? Buffer.concat(parts.map(({ bytes }) => bytes)) : undefined;
}

const newToken = (): string => randomBytes(16).toString('hex');

export const accountKey = (uid: string): string => `player!${uid}!account`;
