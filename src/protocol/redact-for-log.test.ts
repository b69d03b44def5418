/*
 * Checks that `redactForLog` drops texts under names it doesn't list, while numbers, byte counts
 * and listed texts such as `uid` stay.
 */
import { expect, test } from 'vitest';
import { pbMsg } from './messages';
import { redactForLog } from './redact-for-log';

test('a log shows whom a message is about, but no text that could be a secret', () => {
  const login = pbMsg.NcAppleAuthLogin.create({ identityToken: 'secret' });
  expect(redactForLog({ head: { uid: '7', sign: 'secret' }, login })).toEqual({
    head: { uid: '7' },
    login: {},
  });
  // A list is judged by its first entry, so `newList` disappears like `newField`.
  const unknown = {
    newField: 'secret',
    newList: ['secret'],
    newBytes: new Uint8Array(2),
    count: 3,
  };
  expect(redactForLog([unknown])).toEqual([{ newBytes: '2 bytes', count: 3 }]);
});
