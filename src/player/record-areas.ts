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

/** The areas of the record. */
export const DataKeys: readonly DataKey[] = [...numbers.keys()];

export const areaNumber = (key: DataKey): number => numbers.get(key) ?? 0;
/** Nothing for an area of a later release. */
export const areaWithNumber = (number: number): DataKey | undefined => keys.get(number);

/** Stands for all areas of later releases: the game carries them along unread. */
export const LATER_AREAS = 'laterAreas';
export type AreaKey = DataKey | typeof LATER_AREAS;
export const AreaKeys: readonly AreaKey[] = [...DataKeys, LATER_AREAS];

/** The numbers of the areas that are there, as an upload lists them. */
export const areaNumbersIn = (record: Plain<pbMsg.UserData>): number[] => [
  ...DataKeys.filter((key) => record[key]).map(areaNumber),
  ...(getUnknownFields(record) ?? []).map(({ id }) => id),
];

export const encodeLaterAreas = (record: object): Uint8Array =>
  pbMsg.UserData.encode(copyUnknownFields(pbMsg.UserData.create(), record));

/**
 * Encoded areas. An area that did not change keeps its very bytes, so who remembers them sees what
 * is new without reading them.
 */
export type Areas = ReadonlyMap<AreaKey, Uint8Array>;

/**
 * `record` is what was read from them. Its areas of later releases are one from now on, and those that an older
 * game had carried along, and this one knows, come with the next `encode`.
 */
export function regroupLaterAreas(read: Areas, record: pbMsg.UserData): Areas {
  const areas = new Map([...read].filter(([key]) => numbers.has(key as DataKey)));
  const later = encodeLaterAreas(record);
  if (later.length > 0) areas.set(LATER_AREAS, later);
  return areas;
}

/** A record with nothing but this area, so that all of them joined are the record again. */
export function encodeArea(key: DataKey, area: object): Uint8Array {
  return pbMsg.UserData.encode({ [key]: area });
}

/** Encodes one area of a record, but only when it has changed: most never do within a second. */
export class AreaEncoder {
  private readonly detector = pbMsg.UserData.changeDetector();
  private readonly record: Partial<Record<DataKey, object>> = {};
  private bytes: Uint8Array | null = null;
  /** The area as it was read or encoded last; only where it has fields of a later release. */
  private last: object | null = null;

  constructor(private readonly key: DataKey) {}

  /** The area goes on from there. */
  rememberUnknownFields(read: object | null): void {
    this.last = read && hasUnknownFields(read) ? read : null;
  }

  /** Returns `before` itself when the bytes are the same. */
  encode(model: AreaModel, before: Uint8Array | undefined): Uint8Array {
    const area = model.serialization();
    // A model that is saved itself still has the very messages that were read, and none that its rules replaced.
    if (this.last && area !== model) {
      // Items move, and carry their own along.
      carryOverUnknownFields(this.last, area, pbMsg.BoardItem);
      this.rememberUnknownFields(area);
    }
    const last = this.bytes;
    // An area that can't be encoded must fail again, not pass for unchanged.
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
