import { pbMsg } from './messages';

/** Whoever reads one of these in a log could pass for the player. */
const credentials: ReadonlySet<string> = new Set([
  'authCode',
  'authEncryptedData',
  'authIv',
  'authRawData',
  'authSign',
  'idNum',
  'password',
  'paySign',
  'playerSSign',
  'recoveryToken',
  'session',
  'sign',
  'token',
  'userToken',
]);

const LONGEST_LIST = 20;

/** A message as the log shows it: without credentials, and short where it would fill pages. */
export function readable(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (value instanceof Uint8Array) return `${value.length} bytes`;
  if (Array.isArray(value)) {
    return value.length > LONGEST_LIST ? `${value.length} entries` : value.map(readable);
  }
  if (value instanceof pbMsg.UserData) return Object.keys(value).join(', ');
  return Object.fromEntries(
    Object.entries(value)
      .filter(([name]) => !credentials.has(name))
      .map(([name, part]) => [name, readable(part)]),
  );
}
