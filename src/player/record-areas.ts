import { pbMsg } from '../protocol/messages';

export type DataKey = keyof pbMsg.UserData;

/** The areas of the record. One that is third in this list has the number 3 in uploads. */
export const DataKeys: readonly DataKey[] = (() => {
  const keys: DataKey[] = [];
  for (const key in pbMsg.UserData.create()) keys.push(key as DataKey);
  return keys;
})();

/**
 * Encoded areas. An area that did not change keeps its very bytes, so who remembers them sees what
 * is new without reading them.
 */
export type Areas = ReadonlyMap<DataKey, Uint8Array>;

/** A record with nothing but this area, so that all of them joined are the record again. */
export function encodeArea(key: DataKey, area: object): Uint8Array {
  return pbMsg.UserData.encode({ [key]: area });
}

export function decodeAreas(areas: Iterable<Uint8Array>): pbMsg.UserData {
  const record = pbMsg.UserData.create();
  for (const bytes of areas) Object.assign(record, pbMsg.UserData.decode(bytes));
  return record;
}

export function sameBytes(a: Uint8Array | undefined, b: Uint8Array | undefined): boolean {
  if (!a || a.length !== b?.length) return a === b;
  for (let i = 0; i < a.length; i++) if (a[i] !== b[i]) return false;
  return true;
}

export const pick = (areas: Areas, keys: readonly DataKey[]): Uint8Array[] =>
  keys.flatMap((key) => areas.get(key) ?? []);
