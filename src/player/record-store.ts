import { GameSynchronizeKey } from '../core/game-const';
import { Logger } from '../core/logger';
import { host } from '../engine';
import { fromBase64, toBase64 } from '../protocol/base64';
import { pbMsg } from '../protocol/messages';
import { type Areas, type DataKey, DataKeys, decodeAreas, encodeArea } from './record-areas';

/** What the device knows about its record besides the record itself. */
export interface RecordFacts {
  /** The version of the server's copy that this record goes on from. */
  readonly base: number;
  /** The version that went out with a request whose outcome is not known; 0 when there is none. */
  readonly sent: number;
}

/** Names the texts that make up one state of the record. */
interface Contents extends RecordFacts {
  /** Higher with each save. */
  readonly number: number;
  /** For each area the side where it lies and the checksum of its text. */
  readonly areas: Readonly<Partial<Record<DataKey, string>>>;
}

const KEY = GameSynchronizeKey.UserDataKey;
const SENT = `${KEY}/sent`;

/** Each text has two places, so that the last whole state stays while the next one is written. */
const SIDES = ['a', 'b'] as const;

/**
 * The record on the device. A save writes only the areas that changed, each beside its last text,
 * and at the end the contents that name them: whenever the app is killed, one whole state is there.
 */
export class RecordStore {
  facts: RecordFacts = { base: 0, sent: 0 };
  private contents: Contents = { number: 0, areas: {}, ...this.facts };
  private written: Areas = new Map();
  /** The last two texts of contents that this store wrote, by their places. */
  private readonly ownContents = new Map<string, string>();

  /** The newest state that is whole; of all areas, or only of those that are asked for. */
  read(wanted: readonly DataKey[] = DataKeys): Areas {
    const states = SIDES.flatMap(readContents).sort((a, b) => b.number - a.number);
    const newest = states[0]?.number ?? 0;
    this.contents = { ...this.contents, number: newest };
    for (const contents of states) {
      const areas = readAreas(contents, wanted);
      if (!areas) continue;
      const { base, sent } = contents;
      this.facts = { base, sent };
      // The next one takes the place of a damaged one, never that of the last whole one.
      const number = contents.number === newest ? newest : newest + 1;
      this.contents = { ...contents, number };
      this.written = areas;
      return areas;
    }
    return readPlainRecord();
  }

  /** False when the device refuses, or when the game was opened again elsewhere on it. */
  write(areas: Areas): boolean {
    if (this.isTakenOver()) {
      Logger.warn('The record is in use by another window of the game.');
      return false;
    }
    const places = { ...this.contents.areas };
    for (const [key, bytes] of areas) {
      if (this.written.get(key) === bytes) continue;
      const side = places[key]?.startsWith('a') ? 'b' : 'a';
      const text = toBase64(bytes);
      if (!host().preferences.write(placeOf(key, side), text)) return false;
      places[key] = side + checksumOf(text);
    }
    const contents = { number: this.contents.number + 1, ...this.facts, areas: places };
    const [place, text] = [contentsPlace(contents.number), JSON.stringify(contents)];
    if (!host().preferences.write(place, text)) return false;
    this.ownContents.set(place, text);
    this.contents = contents;
    this.written = areas;
    return true;
  }

  /** What a request took along, for the case that the app doesn't live to see the reply. */
  get sentText(): string {
    return host().preferences.read(SENT) ?? '';
  }
  set sentText(text: string) {
    host().preferences.write(SENT, text);
  }
  storeSent(areas: readonly Uint8Array[]): void {
    this.sentText = areas.map(toBase64).join(' ');
  }
  /** Null when there is no such request, or the device did not store it. */
  get sentRecord(): pbMsg.UserData | null {
    const { sent } = this.facts;
    if (!sent) return null;
    try {
      const record = decodeAreas(this.sentText.split(' ').map(fromBase64));
      return record.playerData?.version === sent ? record : null;
    } catch {
      return null;
    }
  }

  private isTakenOver(): boolean {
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

function readAreas({ areas: places }: Contents, wanted: readonly DataKey[]): Areas | null {
  const areas = new Map<DataKey, Uint8Array>();
  for (const key of wanted) {
    const place = places[key];
    if (!place) continue;
    const text = host().preferences.read(placeOf(key, place.charAt(0))) ?? '';
    if (checksumOf(text) !== place.slice(1)) return null;
    areas.set(key, fromBase64(text));
  }
  return areas;
}

/** Told apart by this: whole texts, cut off ones and those of another save. */
function checksumOf(text: string): string {
  let sum = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) sum = Math.imul(sum ^ text.charCodeAt(i), 0x01000193);
  return `${text.length}.${(sum >>> 0).toString(36)}`;
}

/** A whole record in one text: `userData` is its bytes in base64, or the record as plain fields. */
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
    Logger.error('The record on this device is damaged:', error);
    return new Map();
  }
}
