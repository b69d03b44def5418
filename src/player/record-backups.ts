import { Logger } from '../core/logger';
import { PrefUtils } from '../core/pref-utils';
import { fromBase64, toBase64 } from '../protocol/base64';
import type { pbMsg } from '../protocol/messages';
import { type Areas, type DataKey, decodeAreas, encodeArea } from './record-areas';
import { type RecordFacts, RecordStore } from './record-store';

/** A record that had to make room on this device, with what the device knew of it. */
interface Backup extends RecordFacts {
  readonly uid: string;
  readonly version: number;
  readonly areas: readonly (readonly [DataKey, string])[];
  /** See `RecordStore.sentText`. */
  readonly sentText: string;
}

export const BACKUPS_KEY = 'record_backups';
/** The one that was played last, and one that was given up before. */
const MOST_OF_A_PLAYER = 2;
/** Characters. They share the device's storage with the record that is being played. */
const MOST_SPACE = 900_000;

/**
 * Readies the device for a player who has logged in. The record of another is backed up before it
 * is replaced, as the server may not have all of it; that of the player comes back from its backup.
 * Returns whether one came back.
 */
export function switchRecordTo(uid: string): boolean {
  const store = new RecordStore();
  const owner = playerIn(store.read(['playerData']))?.userId;
  if (owner === uid) return false;
  // First of all, as it may have to make room for the other one.
  const own = readBackups().find((one) => one.uid === uid);
  if (owner) backUpRecord(store);
  return own !== undefined && restore(own, store);
}

/** Before the server's copy takes the place of a record that holds more than that. */
export function backUpRecord(store = new RecordStore()): void {
  const areas = store.read();
  const { userId: uid = '', version = 0 } = playerIn(areas) ?? {};
  const { base, sent } = store.facts;
  const texts = [...areas].map(([key, bytes]) => [key, toBase64(bytes)] as const);
  const sentText = sent > 0 ? store.sentText : '';
  const backup = { uid, version, base, sent, areas: texts, sentText };
  writeBackups([backup, ...readBackups()]);
}

/**
 * For support: the record and the player's newest backup change places, for the next start. What
 * comes back counts as newer than any other copy, so the server and all devices take it.
 */
export function exchangeRecord(): boolean {
  const store = new RecordStore();
  const { userId, version = 0 } = playerIn(store.read(['playerData'])) ?? {};
  const other = readBackups().find(({ uid }) => uid === userId);
  if (!other) return false;
  backUpRecord(store);
  return restore({ ...other, sent: 0 }, store, version + 1);
}

/** For a player who wants to be gone. */
export function forgetBackups(uid: string): void {
  const others = readBackups().filter((one) => one.uid !== uid);
  PrefUtils.clearData(BACKUPS_KEY);
  if (others.length > 0) writeBackups(others);
}

const playerIn = (areas: Areas): pbMsg.UserPlayerData | null =>
  decodeAreas(areas.values()).playerData;

function restore(backup: Backup, store: RecordStore, version?: number): boolean {
  // Those of earlier builds lack the rest.
  const { base, sent = 0, sentText = '', areas: texts } = backup;
  try {
    const areas = new Map(texts.map(([key, text]) => [key, fromBase64(text)]));
    // Throws for damaged bytes, which must not become the record.
    const { playerData } = decodeAreas(areas.values());
    if (version) areas.set('playerData', encodeArea('playerData', { ...playerData, version }));
    if (sent > 0) store.sentText = sentText;
    store.facts = { base, sent };
    if (!store.write(areas)) return false;
  } catch (error) {
    Logger.warn('The backup of the record is damaged:', error);
    return false;
  }
  // Only now: whenever the app ends, the record is somewhere.
  writeBackups(readBackups().filter((one) => !isSame(one, backup)));
  return true;
}

const isSame = (a: Backup, b: Backup): boolean => a.uid === b.uid && a.version === b.version;

function readBackups(): Backup[] {
  try {
    const backups: Backup[] = JSON.parse(PrefUtils.getString(BACKUPS_KEY, '[]'));
    return backups.filter((one) => Number.isSafeInteger(one?.base));
  } catch {
    return [];
  }
}

/** Newest first, as many as there is room for. */
function writeBackups(backups: readonly Backup[]): void {
  const kept: Backup[] = [];
  for (const backup of backups) {
    const ofPlayer = kept.filter(({ uid }) => uid === backup.uid);
    const isKnown = ofPlayer.some((one) => isSame(one, backup));
    if (!isKnown && ofPlayer.length < MOST_OF_A_PLAYER) kept.push(backup);
  }
  const before = PrefUtils.getString(BACKUPS_KEY, '[]');
  do {
    const text = JSON.stringify(kept);
    if (text.length <= MOST_SPACE && PrefUtils.setString(BACKUPS_KEY, text)) return;
    kept.pop();
  } while (kept.length > 0);
  // Not even the newest fits, so the others need not make room for it.
  PrefUtils.setString(BACKUPS_KEY, before);
}
