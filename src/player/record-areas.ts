import { concatBytes } from '@noble/hashes/utils.js';
import {
  carryOverUnknownFields,
  copyUnknownFields,
  getUnknownFields,
  hasUnknownFields,
  type Plain,
  pbMsg,
} from '../protocol/messages';
import type { AreaModel } from './record-model';

export type DataKey = keyof pbMsg.UserData;

const numbers = pbMsg.UserData.fieldNumbers as ReadonlyMap<DataKey, number>;
const keys = new Map([...numbers].map(([key, number]) => [number, key]));

/** Names of the record's areas. */
export const DataKeys: readonly DataKey[] = [...numbers.keys()];

export const areaNumber = (key: DataKey): number => numbers.get(key) ?? 0;
/** Returns undefined for an area that belongs to a later release. */
export const areaWithNumber = (number: number): DataKey | undefined => keys.get(number);

/**
 * One key for all areas of later releases together. The game keeps their bytes without reading
 * them, for the next time that a newer game loads the record.
 */
export const UNKNOWN_AREAS = 'laterAreas';
export type AreaKey = DataKey | typeof UNKNOWN_AREAS;
export const AreaKeys: readonly AreaKey[] = [...DataKeys, UNKNOWN_AREAS];

/** Returns the numbers of all areas that the record contains, as an upload must list them. */
export const areaNumbersIn = (record: Plain<pbMsg.UserData>): number[] => [
  ...DataKeys.filter((key) => record[key]).map(areaNumber),
  ...(getUnknownFields(record) ?? []).map(({ id }) => id),
];

export const encodeUnknownAreas = (record: object): Uint8Array =>
  pbMsg.UserData.encode(copyUnknownFields(pbMsg.UserData.create(), record));

/**
 * The encoded areas of a record. An unchanged area keeps the same `Uint8Array` object, so code can
 * find the changed areas by comparing the objects, without reading the bytes.
 */
export type Areas = ReadonlyMap<AreaKey, Uint8Array>;

/**
 * Puts all areas that only later releases know into a single entry. `decodedRecord` must contain
 * the same data as `storedAreas`. An area that was unknown to the release that stored it, but is
 * known now, is left out here and added by the next `encodeAll`.
 */
export function withUnknownAreasBundled(storedAreas: Areas, decodedRecord: pbMsg.UserData): Areas {
  const areas = new Map([...storedAreas].filter(([key]) => numbers.has(key as DataKey)));
  const unknown = encodeUnknownAreas(decodedRecord);
  if (unknown.length > 0) areas.set(UNKNOWN_AREAS, unknown);
  return areas;
}

/**
 * Encodes a record that contains only this area. So the bytes of all areas, one after the other,
 * are the whole record.
 */
export function encodeArea(key: DataKey, area: object): Uint8Array {
  return pbMsg.UserData.encode({ [key]: area });
}

/**
 * Encodes one area of a record, but only if it has changed. Most areas don't change within a
 * second.
 */
export class AreaEncoder {
  private readonly detector = pbMsg.UserData.changeDetector();
  private readonly record: Partial<Record<DataKey, object>> = {};
  private bytes: Uint8Array | null = null;
  /**
   * The area as it was last read or encoded. Only kept if it contains fields of a later release.
   */
  private last: object | null = null;

  constructor(private readonly key: DataKey) {}

  /** Called with the area that was loaded, so that its unknown fields can be written again. */
  rememberUnknownFields(read: object | null): void {
    this.last = read && hasUnknownFields(read) ? read : null;
  }

  /**
   * Encodes the area. Returns `before` itself if the bytes are the same, so that callers can see at
   * once that nothing has changed.
   */
  encodeIfChanged(model: AreaModel, before: Uint8Array | undefined): Uint8Array {
    const area = model.serialization();
    // The loaded area can contain fields that this release doesn't know. A model that creates a new
    // area for each save lacks them, so they are copied. Nothing is copied if the model itself is
    // saved: its messages still have these fields, and messages that the game has replaced since
    // must not get any.
    if (this.last && area !== model) {
      // Old and new messages are matched by their place in the area. Board items move to other
      // places, so they keep their unknown fields themselves.
      carryOverUnknownFields(this.last, area, pbMsg.BoardItem);
      this.rememberUnknownFields(area);
    }
    const last = this.bytes;
    // If this area can't be encoded, the next call must fail again instead of finding it unchanged.
    this.bytes = null;
    this.record[this.key] = area;
    const hasChanged = this.detector.hasChanged(this.record);
    const bytes = last && !hasChanged ? last : encodeArea(this.key, area);
    this.bytes = before && sameBytes(before, bytes) ? before : bytes;
    return this.bytes;
  }
}

export const decodeAreas = (areas: Iterable<Uint8Array>): pbMsg.UserData =>
  pbMsg.UserData.decode(concatBytes(...areas));

export function sameBytes(a: Uint8Array | undefined, b: Uint8Array | undefined): boolean {
  if (a === b) return true;
  if (!a || a.length !== b?.length) return false;
  for (let i = 0; i < a.length; i++) if (a[i] !== b[i]) return false;
  return true;
}

export const pickAreas = (areas: Areas, keys: readonly AreaKey[]): Uint8Array[] =>
  keys.flatMap((key) => areas.get(key) ?? []);
