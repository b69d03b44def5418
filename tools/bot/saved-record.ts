import { playerPorts } from '../../src/player/ports';
import { DataKeys, decodeAreas } from '../../src/player/record-areas';
import { RecordStore } from '../../src/player/record-store';
import { type Copy, describeCopy } from '../../src/player/record-trail';
import { toBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';

/** The record that the phone has saved, but for the log of gains, which the server doesn't keep. */
export function savedRecord(): pbMsg.UserData {
  const areas = DataKeys.filter((key) => key !== 'operationData');
  return decodeAreas(new RecordStore().read(areas).values());
}

/** What the record that the phone has saved says of itself. */
export const savedCopy = (): Copy =>
  describeCopy(decodeAreas(new RecordStore().read(['playerData', 'xyzData']).values()));

/** As it lies on the phone, area by area; but for the log of gains, which the server has. */
export function savedTexts(): string[] {
  const areas = DataKeys.filter((key) => key !== 'operationData');
  return [...new RecordStore().read(areas).values()].map(toBase64);
}

/** The record that the server sent with the last login. */
export function loginRecord(): pbMsg.UserData {
  const data = playerPorts.loginResult()?.userData?.data;
  return pbMsg.UserData.decode(pbMsg.UserData.encode({ ...data, operationData: null }));
}

/** The paths of all values that differ. */
export function differences(a: unknown, b: unknown, path = 'record'): string[] {
  if (!isObject(a) || !isObject(b)) return a === b ? [] : [`${path}: ${show(a)} → ${show(b)}`];
  const keys = new Set([...Object.keys(a), ...Object.keys(b)]);
  return [...keys].flatMap((key) => differences(a[key], b[key], `${path}.${key}`));
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

const show = (value: unknown): string => (isObject(value) ? '{…}' : String(value));
