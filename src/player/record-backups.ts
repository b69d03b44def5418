import { Logger } from '../core/logger';
import { PrefUtils } from '../core/pref-utils';
import { fromBase64, toBase64 } from '../protocol/base64';
import type { pbMsg } from '../protocol/messages';
import { deviceId } from './device-id';
import { type AreaKey, type Areas, decodeAreas, encodeArea } from './record-areas';
import { type RecordFacts, RecordStore } from './record-store';
import { trailWithDevice, versionAndTrailOf } from './record-trail';

/**
 * A record that was replaced by another one on this device, with everything that the device knew
 * about the old record.
 */
interface Backup extends RecordFacts {
  readonly uid: string;
  readonly version: number;
  readonly areas: readonly (readonly [AreaKey, string])[];
  /** The areas that were sent as version `sent`, encoded as in `RecordStore.sentText`. */
  readonly sentText: string;
}

/** What is stored under one of the `BACKUP_PLACES`: all backups of this device. */
interface BackupList {
  /** Increases with each write. */
  readonly number: number;
  readonly backups: readonly Backup[];
}

export const BACKUPS_KEY = 'record_backups';
/**
 * Two keys that are used in turn. The old text is only deleted after the new one was written, so
 * nothing is lost if the app ends in between.
 */
const BACKUP_PLACES = [BACKUPS_KEY, `${BACKUPS_KEY}/2`] as const;
/** For each player, the latest backup and one earlier backup are kept. */
const MAX_BACKUPS_PER_PLAYER = 2;
/**
 * Longest text for all backups, in characters. They share the device's storage with the record that
 * is being played.
 */
const MAX_LENGTH = 900_000;

/**
 * Returns the record of the player with this id, or of the last player if no id is given. If the
 * device contains another player's record, the wanted record is read from its backup on the device,
 * because the server may not have all of it. From then on, `store` saves the returned record, even
 * if the device has no room for both.
 */
export function switchToRecordOf(store: RecordStore, keys: readonly AreaKey[], uid = ''): Areas {
  const areas = store.read(keys);
  const owner = playerIn(areas)?.userId;
  if (!uid || owner === uid) return areas;
  const backup = newestBackup(uid);
  // A record without a player's id was played before the login. It belongs to this player, unless
  // there is a backup.
  return owner || backup ? continueFromBackup(backup, store) : areas;
}

/**
 * Makes `store` back up the record on the device before the next write replaces it with another
 * record. If the new record comes from a backup, this backup is passed as `backupToDelete`, and is
 * deleted after the write.
 */
export function backUpBeforeNextWrite(store: RecordStore, backupToDelete?: Backup): void {
  const needed = [...backUpStoredRecord(), ...(backupToDelete ? [backupToDelete] : [])];
  store.replacedRecord = {
    backUp: prepareBackups([...needed, ...readBackups()], needed.length),
    onReplaced() {
      if (!backupToDelete) return;
      storeBackups(readBackups().filter((one) => !isSameBackup(one, backupToDelete)));
    },
  };
}

/**
 * For support: exchanges the record with the player's newest backup. The next start continues with
 * the backup. It then counts as newer than any other copy, so the server and all devices accept it.
 */
export function swapRecordWithBackup(): boolean {
  const store = new RecordStore();
  const present = decodeAreas(store.read().values());
  const { userId, version = 0 } = present.playerData ?? {};
  const areas = new Map(continueFromBackup(newestBackup(userId), store));
  const { playerData, xyzData } = decodeAreas(areas.values());
  if (!playerData) return false;
  // The backup gets the trail of the current record: the list of devices on which that record was
  // played. Otherwise another copy of the current record could win over the backup, only because
  // the game was left open there.
  const xyz = trailWithDevice(versionAndTrailOf(present), deviceId());
  areas.set('playerData', encodeArea('playerData', { ...playerData, version: version + 1 }));
  areas.set('xyzData', encodeArea('xyzData', { ...xyzData, xyz }));
  store.facts = { ...store.facts, sent: 0 };
  return store.write(areas);
}

/**
 * Deletes the player's backups, and keeps those of other players. Called when a player deletes the
 * account.
 */
export function deleteBackups(uid: string): void {
  const others = readBackups().filter((one) => one.uid !== uid);
  if (others.length > 0) storeBackups(others);
  else for (const place of BACKUP_PLACES) PrefUtils.clearData(place);
}

const playerIn = (areas: Areas): pbMsg.UserPlayerData | null =>
  decodeAreas(areas.values()).playerData;

/**
 * Makes `store` continue with this backup, and returns the backup's areas. Returns no areas if the
 * backup is missing or damaged.
 */
function continueFromBackup(backup: Backup | undefined, store: RecordStore): Areas {
  const areas = backup && decodeBackup(backup);
  const successor = areas ? backup : undefined;
  // Backups from earlier builds don't have all these fields.
  const { base = 0, sent = 0, sentText = '' } = successor ?? {};
  store.facts = { base, sent };
  store.sentText = sentText;
  backUpBeforeNextWrite(store, successor);
  return areas ?? new Map();
}

function decodeBackup({ areas: texts }: Backup): Areas | undefined {
  try {
    const areas = new Map(texts.map(([key, text]) => [key, fromBase64(text)]));
    // Throws if the bytes are damaged, so that they can't become the player's record.
    decodeAreas(areas.values());
    return areas;
  } catch (error) {
    Logger.warn("A backup of the record is damaged and can't be used:", error);
    return undefined;
  }
}

/**
 * Returns a backup of the record that is on the device now. Returns none if nobody has played it.
 */
function backUpStoredRecord(): Backup[] {
  const store = new RecordStore();
  const areas = store.read();
  const { userId: uid = '', version = 0 } = playerIn(areas) ?? {};
  const { base, sent } = store.facts;
  const texts = [...areas].map(([key, bytes]) => [key, toBase64(bytes)] as const);
  return uid ? [{ uid, version, base, sent, areas: texts, sentText: store.sentText }] : [];
}

const isSameBackup = (a: Backup, b: Backup): boolean => a.uid === b.uid && a.version === b.version;

const newestBackup = (uid?: string): Backup | undefined =>
  readBackups().find((one) => one.uid === uid);

const readBackups = (): readonly Backup[] => newestBackupList()?.shelf.backups ?? [];

function newestBackupList(): { readonly place: string; readonly shelf: BackupList } | undefined {
  return BACKUP_PLACES.flatMap((place) => {
    const shelf = readBackupList(place);
    return shelf ? [{ place, shelf }] : [];
  }).sort((a, b) => b.shelf.number - a.shelf.number)[0];
}

function readBackupList(place: string): BackupList | undefined {
  try {
    const stored: BackupList | Backup[] | null = JSON.parse(PrefUtils.getString(place, 'null'));
    if (!stored) return undefined;
    // Earlier builds stored just the list of backups.
    const { number, backups } = Array.isArray(stored) ? { number: 0, backups: stored } : stored;
    return { number, backups: backups.filter((one) => Number.isSafeInteger(one?.base)) };
  } catch {
    return undefined;
  }
}

const storeBackups = (backups: readonly Backup[]): boolean =>
  prepareBackups(backups, backups.length)();

/**
 * Returns a function that stores as many backups as there is room for. If even the first `least`
 * backups don't fit, the function changes nothing and returns false, and the next save calls it
 * again.
 */
function prepareBackups(backups: readonly Backup[], least: number): () => boolean {
  const kept: Backup[] = [];
  for (const backup of backups) {
    const ofPlayer = kept.filter(({ uid }) => uid === backup.uid);
    const isKnown = ofPlayer.some((one) => isSameBackup(one, backup));
    if (!isKnown && ofPlayer.length < MAX_BACKUPS_PER_PLAYER) kept.push(backup);
  }
  const before = newestBackupList();
  const place = BACKUP_PLACES.find((one) => one !== before?.place) ?? BACKUPS_KEY;
  const number = (before?.shelf.number ?? 0) + 1;
  const texts: string[] = [];
  for (let count = kept.length; count >= least; count--) {
    const text = JSON.stringify({ number, backups: kept.slice(0, count) } satisfies BackupList);
    if (text.length <= MAX_LENGTH || count === least) texts.push(text);
  }
  let isStored = false;
  return () => {
    if (isStored) return true;
    isStored = texts.some((text) => PrefUtils.setString(place, text));
    if (isStored && before) PrefUtils.clearData(before.place);
    return isStored;
  };
}
