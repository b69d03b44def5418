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
 * The record of that player, or of whoever played last: from its backup where the device holds the one of
 * another player, as the server may not have all of it. `store` goes on with it, whether the device has
 * room for both or not.
 */
export function readRecord(store: RecordStore, wanted: readonly DataKey[], uid = ''): Areas {
  const areas = store.read(wanted);
  const owner = playerIn(areas)?.userId;
  if (!uid || owner === uid) return areas;
  const backup = newestOf(uid);
  // What was played before there was a name is the player's.
  return owner || backup ? goOnWith(backup, store) : areas;
}

/** Nothing that `store` writes takes the place of what lies there now before that is backed up. */
export function keepReplaced(store: RecordStore, successor?: Backup): void {
  const needed = [...backUpDevice(), ...(successor ? [successor] : [])];
  store.predecessor = {
    keep: () => writeBackups([...needed, ...readBackups()], needed.length),
    leave() {
      if (!successor) return;
      const others = readBackups().filter((one) => !isSame(one, successor));
      PrefUtils.setString(BACKUPS_KEY, JSON.stringify(others));
    },
  };
}

/**
 * For support: the record and the player's newest backup change places, for the next start. What
 * comes back counts as newer than any other copy, so the server and all devices take it.
 */
export function exchangeRecord(): boolean {
  const store = new RecordStore();
  const { userId, version = 0 } = playerIn(store.read()) ?? {};
  const areas = new Map(goOnWith(newestOf(userId), store));
  const { playerData } = decodeAreas(areas.values());
  if (!playerData) return false;
  areas.set('playerData', encodeArea('playerData', { ...playerData, version: version + 1 }));
  store.facts = { ...store.facts, sent: 0 };
  return store.write(areas);
}

/** For a player who wants to be gone. */
export function forgetBackups(uid: string): void {
  const others = readBackups().filter((one) => one.uid !== uid);
  PrefUtils.clearData(BACKUPS_KEY);
  if (others.length > 0) PrefUtils.setString(BACKUPS_KEY, JSON.stringify(others));
}

const playerIn = (areas: Areas): pbMsg.UserPlayerData | null =>
  decodeAreas(areas.values()).playerData;

/** Nothing comes of a backup that was never made, or is damaged. */
function goOnWith(backup: Backup | undefined, store: RecordStore): Areas {
  const areas = backup && areasIn(backup);
  const successor = areas ? backup : undefined;
  // Those of earlier builds lack the rest.
  const { base = 0, sent = 0, sentText = '' } = successor ?? {};
  store.facts = { base, sent };
  store.sentText = sentText;
  keepReplaced(store, successor);
  return areas ?? new Map();
}

function areasIn({ areas: texts }: Backup): Areas | undefined {
  try {
    const areas = new Map(texts.map(([key, text]) => [key, fromBase64(text)]));
    // Throws for damaged bytes, which must not become the record.
    decodeAreas(areas.values());
    return areas;
  } catch (error) {
    Logger.warn('The backup of the record is damaged:', error);
    return undefined;
  }
}

/** Of the record that lies on the device now; none of one that nobody has played. */
function backUpDevice(): Backup[] {
  const store = new RecordStore();
  const areas = store.read();
  const { userId: uid = '', version = 0 } = playerIn(areas) ?? {};
  const { base, sent } = store.facts;
  const texts = [...areas].map(([key, bytes]) => [key, toBase64(bytes)] as const);
  return uid ? [{ uid, version, base, sent, areas: texts, sentText: store.sentText }] : [];
}

const isSame = (a: Backup, b: Backup): boolean => a.uid === b.uid && a.version === b.version;

const newestOf = (uid?: string): Backup | undefined => readBackups().find((one) => one.uid === uid);

function readBackups(): Backup[] {
  try {
    const backups: Backup[] = JSON.parse(PrefUtils.getString(BACKUPS_KEY, '[]'));
    return backups.filter((one) => Number.isSafeInteger(one?.base));
  } catch {
    return [];
  }
}

/** As many as there is room for; false, and none is given up, when that is not for the first ones. */
function writeBackups(backups: readonly Backup[], least: number): boolean {
  const kept: Backup[] = [];
  for (const backup of backups) {
    const ofPlayer = kept.filter(({ uid }) => uid === backup.uid);
    const isKnown = ofPlayer.some((one) => isSame(one, backup));
    if (!isKnown && ofPlayer.length < MOST_OF_A_PLAYER) kept.push(backup);
  }
  const before = PrefUtils.getString(BACKUPS_KEY, '[]');
  for (; kept.length >= least; kept.pop()) {
    const text = JSON.stringify(kept);
    const fits = text.length <= MOST_SPACE || kept.length === least;
    if (fits && PrefUtils.setString(BACKUPS_KEY, text)) return true;
  }
  PrefUtils.setString(BACKUPS_KEY, before);
  return false;
}
