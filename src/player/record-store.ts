import { GameSynchronizeKey } from '../core/game-const';
import { Logger } from '../core/logger';
import { host } from '../engine';
import { fromBase64, toBase64 } from '../protocol/base64';
import { pbMsg } from '../protocol/messages';
import {
  type AreaKey,
  AreaKeys,
  type Areas,
  DataKeys,
  decodeAreas,
  encodeArea,
} from './record-areas';

/** What the device knows about its record, in addition to the record itself. */
export interface RecordFacts {
  /** Version of the server's copy on which this record is based. */
  readonly base: number;
  /**
   * Version that was sent with a request whose outcome isn't known. 0 if there is no such request.
   */
  readonly sent: number;
}

/**
 * Table of contents of the stored record. It lists the texts that together form one saved state.
 */
interface Contents extends RecordFacts {
  /** Increases with each save. */
  readonly number: number;
  /**
   * For each text, under which of its two keys it is stored ("a" or "b", see `SIDES`), followed by
   * its checksum.
   */
  readonly areas: Readonly<Partial<Record<AreaKey | typeof SENT, string>>>;
}

/** The record that is still on the device, but is about to be replaced by another one. */
interface ReplacedRecord {
  /** Backs the record up. Until this has worked, nothing may be written in its place. */
  backUp(): boolean;
  /** Called when the new record has been written in place of this one. */
  onReplaced(): void;
}

const KEY = GameSynchronizeKey.UserDataKey;
/** Name under which `sentText` is stored on the device. */
const SENT = 'sent';

/**
 * Endings of the two keys under which each text can be stored. A save writes to the key that isn't
 * in use, so that the last complete state is kept until the new one is complete.
 */
const SIDES = ['a', 'b'] as const;

/**
 * The record on the device. A save writes only the areas that have changed, each next to its
 * previous text. At the end, it writes the table of contents, which says which texts are valid. So
 * the device always has one complete state, even if the app is killed.
 */
export class RecordStore {
  facts: RecordFacts = { base: 0, sent: 0 };
  /**
   * The record that was sent as version `facts.sent`, encoded as text. It is stored in case the app
   * ends before the reply arrives.
   */
  sentText = '';
  /**
   * The record on the device that this store is going to replace with its own. It must be backed up
   * before anything is written in its place. Null if there is no such record.
   */
  replacedRecord: ReplacedRecord | null = null;
  private contents: Contents = { number: 0, areas: {}, ...this.facts };
  private written: Areas = new Map();
  private writtenSentText = '';
  /**
   * The last tables of contents that this store has written, by preference key. A table that the
   * device refused is included, because later reads may still return it.
   */
  private readonly ownContents = new Map<string, string>();

  /**
   * Returns the newest state of the record in which no text is damaged: all its areas, or only the
   * `wanted` ones.
   */
  read(wanted: readonly AreaKey[] = AreaKeys): Areas {
    const states = SIDES.flatMap(readContents).sort((a, b) => b.number - a.number);
    const newest = states[0]?.number ?? 0;
    this.contents = { ...this.contents, number: newest };
    for (const contents of states) {
      const areas = readAreas(contents, wanted);
      if (!areas) continue;
      const { base, sent } = contents;
      this.facts = { base, sent };
      this.sentText = this.writtenSentText = (sent > 0 && readText(contents, SENT)) || '';
      // The number decides which of the two states the next save replaces. That must be the damaged
      // one, not the one that was just read.
      const number = contents.number === newest ? newest : newest + 1;
      this.contents = { ...contents, number };
      this.written = areas;
      return areas;
    }
    return readPlainRecord();
  }

  /** Returns false if the device refuses to store the areas. */
  write(areas: Areas): boolean {
    if (this.replacedRecord && !this.replacedRecord.backUp()) return false;
    if (this.isStorageCleared) this.forgetWrittenTexts();
    const { areas: before } = this.contents;
    const places = { [SENT]: before[SENT] } as Record<AreaKey | typeof SENT, string>;
    const put = (name: AreaKey | typeof SENT, text: string): boolean => {
      const side = before[name]?.startsWith('a') ? 'b' : 'a';
      places[name] = side + checksumOf(text);
      return host().preferences.write(placeOf(name, side), text);
    };
    for (const [key, bytes] of areas) {
      const place = this.written.get(key) === bytes && before[key];
      if (place) places[key] = place;
      else if (!put(key, toBase64(bytes))) return false;
    }
    const { sentText } = this;
    const isAsking = this.facts.sent > 0;
    if (isAsking && sentText !== this.writtenSentText && !put(SENT, sentText)) return false;
    const contents = { number: this.contents.number + 1, ...this.facts, areas: places };
    const [place, text] = [contentsPlace(contents.number), JSON.stringify(contents)];
    this.ownContents.set(place, text);
    if (!host().preferences.write(place, text)) return false;
    this.contents = contents;
    this.written = areas;
    if (isAsking) this.writtenSentText = sentText;
    const replaced = this.replacedRecord;
    this.replacedRecord = null;
    replaced?.onReplaced();
    return true;
  }

  /** Called when a request with these areas is about to be sent. */
  rememberSent(version: number, areas: readonly Uint8Array[]): void {
    this.sentText = areas.map(toBase64).join(' ');
    this.facts = { ...this.facts, sent: version };
  }

  /**
   * The record as it was sent with the request whose outcome isn't known. Null if there is no such
   * request.
   */
  get recordAwaitingReply(): pbMsg.UserData | null {
    const { sent } = this.facts;
    if (!sent) return null;
    try {
      const record = decodeAreas(this.sentText.split(' ').map(fromBase64));
      return record.playerData?.version === sent ? record : null;
    } catch {
      return null;
    }
  }

  /** Whether the browser has deleted the texts that this store has written. */
  private get isStorageCleared(): boolean {
    const place = contentsPlace(this.contents.number);
    return this.ownContents.has(place) && host().preferences.read(place) === null;
  }

  private forgetWrittenTexts(): void {
    this.contents = { ...this.contents, areas: {} };
    this.writtenSentText = '';
  }

  /**
   * Whether another window of the game has saved on this device since this window last read or
   * saved the record.
   */
  get wasChangedByOtherWindow(): boolean {
    const { number } = this.contents;
    return SIDES.some((side) => {
      const place = placeOf('contents', side);
      const isOwn = host().preferences.read(place) === this.ownContents.get(place);
      return !isOwn && (readContents(side)[0]?.number ?? 0) > number;
    });
  }
}

const placeOf = (name: string, side: string): string => `${KEY}/${name}.${side}`;
const contentsPlace = (number: number): string => placeOf('contents', SIDES[number % 2] as string);

function readContents(side: string): Contents[] {
  try {
    const text = host().preferences.read(placeOf('contents', side));
    const contents: unknown = JSON.parse(text ?? 'null');
    return isContents(contents) ? [contents] : [];
  } catch {
    return [];
  }
}

function isContents(value: unknown): value is Contents {
  const { number, base, sent, areas } = (value ?? {}) as Record<keyof Contents, unknown>;
  return (
    [number, base, sent].every(Number.isSafeInteger) &&
    typeof areas === 'object' &&
    areas !== null &&
    Object.values(areas).every((place) => typeof place === 'string')
  );
}

function readAreas(contents: Contents, wanted: readonly AreaKey[]): Areas | null {
  const areas = new Map<AreaKey, Uint8Array>();
  // To read all areas, this uses the names in the table of contents instead of `AreaKeys`, because
  // a newer game may have stored areas that this version doesn't know.
  const all = Object.keys(contents.areas).filter((name) => name !== SENT) as AreaKey[];
  for (const key of wanted === AreaKeys ? all : wanted) {
    if (!contents.areas[key]) continue;
    const text = readText(contents, key);
    if (text === null) return null;
    areas.set(key, fromBase64(text));
  }
  return areas;
}

/** Returns a stored text, or null if it is damaged or belongs to another save. */
function readText({ areas: places }: Contents, name: AreaKey | typeof SENT): string | null {
  const place = places[name] ?? '';
  const text = host().preferences.read(placeOf(name, place.charAt(0))) ?? '';
  return checksumOf(text) === place.slice(1) ? text : null;
}

/**
 * Returns a checksum that shows whether a stored text is complete and belongs to the expected save.
 */
function checksumOf(text: string): string {
  let sum = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) sum = Math.imul(sum ^ text.charCodeAt(i), 0x01000193);
  return `${text.length}.${(sum >>> 0).toString(36)}`;
}

/**
 * Reads a whole record that another version of the game stored in one text. `userData` contains its
 * bytes as base64, or its plain fields.
 */
function readPlainRecord(): Areas {
  try {
    const { userData } = JSON.parse(host().preferences.read(KEY) ?? '{}');
    if (!userData) return new Map();
    const record =
      typeof userData === 'string'
        ? pbMsg.UserData.decode(fromBase64(userData))
        : pbMsg.UserData.fromObject(userData);
    return new Map(
      DataKeys.flatMap((key) => (record[key] ? [[key, encodeArea(key, record[key])]] : [])),
    );
  } catch (error) {
    Logger.error("The record on this device is damaged and can't be used:", error);
    return new Map();
  }
}
