import { randomBytes } from 'node:crypto';
import { DAY } from '../../src/core/calendar-time';
import {
  areaNumber,
  areaWithNumber,
  type DataKey,
  encodeArea,
} from '../../src/player/record-areas';
import { signRequest } from '../../src/protocol/envelope';
import { getUnknownFields, pbMsg } from '../../src/protocol/messages';
import { limits } from '../limits';
import { toJson } from '../store/documents';
import type { Transaction } from '../store/transaction';
import { Refusal } from './refusal';
import { isSameSecret, type Sign } from './sign';

const { EnCode } = pbMsg;

export interface Account {
  /**
   * The player's tokens, the newest first. Only the newest one signs requests. With the others the
   * player can only log in again.
   */
  tokens: string[];
  /**
   * Version of the record. It rises with every change, and the server refuses a save that does not
   * raise it.
   */
  version: number;
  /** Size of each area of the record in bytes, by the number of the area. */
  sizes?: Record<number, number>;
  /**
   * Limits the size of a new player's record: the number of days on which the player has saved, and
   * the latest of these days. The limit rises with each day. Removed when the record may have its
   * full size.
   */
  played?: { days: number; last: number };
}

/**
 * Number of tokens with which a player can still log in. A browser tab that stayed open may write
 * its old token back to the device's storage, and a storage that is full keeps an old token
 * forever.
 */
const REMEMBERED_TOKENS = 8;
/**
 * The highest possible number of an area. The stored keys are sorted by this number, and contain it
 * with only two digits.
 */
const LAST_AREA = 99;

export type SavedAreas = Partial<pbMsg.UserData>;

/**
 * A player's account and record on the server. Changes are stored with the transaction in which the
 * player was loaded.
 */
export class Player {
  /** The areas of the record that this request has written. */
  savedAreas: SavedAreas | null = null;

  /** Only `Players` may call this. A new player is stored when the first session opens. */
  constructor(
    readonly uid: string,
    private readonly account: Account,
    private readonly transaction: Transaction,
    private readonly recoveryTokenOf: Sign,
    private readonly origin: 'stored' | 'new' | 'lost' = 'stored',
  ) {}

  /** Whether this request has created the player. */
  get wasJustCreated(): boolean {
    return this.origin === 'new';
  }

  /** The newest token, which signs the player's requests. */
  get token(): string {
    return this.account.tokens[0] ?? '';
  }

  /**
   * A token that never changes. With it the player can log in even if the store has lost all other
   * tokens.
   */
  get recoveryToken(): string {
    return this.recoveryTokenOf(this.uid);
  }

  /** All tokens with which the player can log in. */
  get tokens(): readonly string[] {
    return this.isErased ? [] : [...this.account.tokens, this.recoveryToken];
  }

  get isErased(): boolean {
    return this.origin === 'stored' && this.account.tokens.length === 0;
  }

  /** Version of the record: 0 before the first save, then higher after each one. */
  get version(): number {
    return this.account.version;
  }

  tokenThatSigned(head: pbMsg.NcHead): string | undefined {
    const hasSigned = (token: string) => isSameSecret(signRequest(head, token), head.sign);
    // The recovery token is tried last: it is hardly ever used, and takes longer to derive than to
    // check.
    return this.account.tokens.find(hasSigned) ?? this.tokens.find(hasSigned);
  }

  hasRecoveryToken(token: string): boolean {
    return !this.isErased && isSameSecret(this.recoveryToken, token);
  }

  /**
   * Gives the player a new token. From now on, requests that were signed with an older token are
   * refused, for example those of a second device or tab.
   */
  replaceToken(tokenToRemember?: string): void {
    const tokens = new Set([
      newToken(),
      ...(tokenToRemember ? [tokenToRemember] : []),
      ...this.account.tokens,
    ]);
    tokens.delete(this.recoveryToken);
    this.account.tokens = [...tokens].slice(0, REMEMBERED_TOKENS);
    this.storeAccount();
  }

  /** The player's id stays in use, because documents of other players contain it. */
  async eraseRecordAndTokens(): Promise<void> {
    await this.transaction.removeAll(this.key('area!'));
    Object.assign(this.account, { tokens: [], sizes: {} });
    this.storeAccount();
  }

  /** Returns the whole record, which is empty before the first save. */
  async readRecord(): Promise<pbMsg.UserData> {
    return pbMsg.UserData.decode(await this.readEncodedRecord());
  }

  async readEncodedRecord(): Promise<Uint8Array> {
    const parts = await this.transaction.readAll(this.key('area!'));
    return Buffer.concat([...parts.values()]);
  }

  /** Counts a day on which a new player saves, because each such day allows a larger record. */
  raiseRecordLimitDaily(now: number): void {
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

  /**
   * Replaces the areas with these numbers, and keeps all others. Areas from a later release of the
   * game are stored unchanged.
   */
  storeAreas(record: pbMsg.UserData, numbers: readonly number[], version: number): void {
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
   * Stores areas of the record that the server itself has changed. Returns the change, which the
   * game has to make in its own copy too, so that it continues from the same version. `occasion`
   * identifies gifts that the change contains (see `storeGiftsOrRefuse`).
   */
  changeRecord(
    record: pbMsg.UserData,
    keys: readonly DataKey[],
    changes: readonly Partial<pbMsg.ResourceChange>[],
    occasion = '',
  ): pbMsg.UserDataChange {
    const numbers = keys.map(areaNumber);
    const version = this.version + 1;
    this.storeAreas(record, numbers, version);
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
  const parts = (getUnknownFields(record) ?? []).filter(({ id }) => id === number);
  return parts.length > 0 ? Buffer.concat(parts.map(({ bytes }) => bytes)) : undefined;
}

const newToken = (): string => randomBytes(16).toString('hex');

export const accountKey = (uid: string): string => `player!${uid}!account`;
