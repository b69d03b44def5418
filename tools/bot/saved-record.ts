import { playerPorts } from '../../src/player/ports';
import { DataKeys, decodeAreas } from '../../src/player/record-areas';
import { RecordStore } from '../../src/player/record-store';
import { type Copy, versionAndTrailOf } from '../../src/player/record-trail';
import { toBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';

/**
 * Returns the record that the phone has saved. The log of gains is left out, because the server
 * doesn't keep it.
 */
export function savedRecord(): pbMsg.UserData {
  const areas = DataKeys.filter((key) => key !== 'operationData');
  return decodeAreas(new RecordStore().read(areas).values());
}

/**
 * Returns the version of the record that the phone has saved, and its trail: the devices on which
 * it was played.
 */
export const savedVersionAndTrail = (): Copy =>
  versionAndTrailOf(decodeAreas(new RecordStore().read(['playerData', 'xyzData']).values()));

/**
 * Returns the record that the phone has saved as texts, one for each area. The log of gains is left
 * out, because no backup needs it: the server already has it.
 */
export function savedTexts(): string[] {
  const areas = DataKeys.filter((key) => key !== 'operationData');
  return [...new RecordStore().read(areas).values()].map(toBase64);
}

/** Returns the record that the server sent with the latest login. */
export function recordSentAtLogin(): pbMsg.UserData {
  const data = playerPorts.loginResult()?.userData?.data;
  return pbMsg.UserData.decode(pbMsg.UserData.encode({ ...data, operationData: null }));
}

/** Lists all values that differ, with their paths. */
export function differences(a: unknown, b: unknown, path = 'record'): string[] {
  if (!isObject(a) || !isObject(b)) return a === b ? [] : [`${path}: ${show(a)} → ${show(b)}`];
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...keys].flatMap((key) => differences(a[key], b[key], `${path}.${key}`));
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

const show = (value: unknown): string => (isObject(value) ? '{…}' : String(value));
