import { Logger } from '../core/logger';
import { PrefUtils } from '../core/pref-utils';
import { fromBase64, toBase64 } from '../protocol/base64';
import { type DataKey, decodeAreas } from './record-areas';
import { RecordStore } from './record-store';

/** The record of a player whose place on this device another has taken. */
interface Backup {
  readonly uid: string;
  /** The version of the server's copy that it goes on from. */
  readonly base: number;
  readonly areas: readonly (readonly [DataKey, string])[];
}

const KEY = 'record_backups';
/** They share the device's storage with the record that is being played. */
const MAX_BACKUPS = 3;

/**
 * Readies the device for a player who has logged in. The record of another is backed up before it
 * is replaced, as the server may not have all of it; that of the player comes back from its backup.
 * Returns whether one came back.
 */
export function switchRecordTo(uid: string): boolean {
  const store = new RecordStore();
  const player = store.read(['playerData']);
  const owner = decodeAreas(player.values()).playerData?.userId;
  if (!owner || owner === uid) return false;

  const areas = [...store.read()].map(([key, bytes]) => [key, toBase64(bytes)] as const);
  const earlier = readBackups().filter((one) => one.uid !== owner);
  const backups = [{ uid: owner, base: store.facts.base, areas }, ...earlier];
  const own = backups.find((one) => one.uid === uid);
  if (own) {
    // Whenever the app ends, both records are somewhere.
    writeBackups(backups);
    if (!restore(own, store)) return false;
  }
  writeBackups(backups.filter((one) => one !== own).slice(0, MAX_BACKUPS));
  return own !== undefined;
}

function restore({ base, areas: texts }: Backup, store: RecordStore): boolean {
  try {
    const areas = new Map(texts.map(([key, text]) => [key, fromBase64(text)]));
    // Throws for damaged bytes, which must not become the record.
    decodeAreas(areas.values());
    store.facts = { base, sent: 0 };
    return store.write(areas);
  } catch (error) {
    Logger.warn('The backup of the record is damaged:', error);
    return false;
  }
}

function readBackups(): Backup[] {
  try {
    const backups: Backup[] = JSON.parse(PrefUtils.getString(KEY, '[]'));
    return backups.filter((one) => Number.isSafeInteger(one?.base));
  } catch {
    return [];
  }
}

function writeBackups(backups: readonly Backup[]): void {
  PrefUtils.setString(KEY, JSON.stringify(backups));
}
