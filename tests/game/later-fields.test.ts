import { expect, test } from 'vitest';
import { pbMsg, unknownIn } from '../../src/protocol/messages';
import { addUnknown } from '../../src/protocol/messages/unknown-fields';
import { readRecords } from '../releases/bundle';
import { serveRecord } from '../releases/serve-record';

/** The last number that an area can have, and a text that tells where it stood. */
const LATER = 99;
const laterField = (place: string) => ({
  id: LATER,
  bytes: Uint8Array.of(0x9a, 0x06, place.length, ...Buffer.from(place, 'latin1')),
});

/** Calls for the record and every message in it, with the names that lead there. */
function visit(message: object, act: (message: object, place: string) => void, place = ''): void {
  act(message, place);
  for (const [name, value] of Object.entries(message)) {
    for (const part of [value].flat()) {
      if (typeof part !== 'object' || part === null || part instanceof Uint8Array) continue;
      visit(part, act, place ? `${place}.${name}` : name);
    }
  }
}

/** How many messages at each place have a field of a later release. */
function laterFieldsIn(record: pbMsg.UserData): Record<string, number> {
  const counts: Record<string, number> = {};
  record.operationData = null;
  visit(record, (message, place) => {
    if (unknownIn(message)?.some(({ id }) => id === LATER))
      counts[place] = (counts[place] ?? 0) + 1;
  });
  return counts;
}

test('an older game keeps what a later release has saved, in every message of the record', async () => {
  const record = pbMsg.UserData.decode(readRecords().at(-1)?.[1] ?? new Uint8Array());
  visit(record, (message, place) => addUnknown(message, laterField(place)));
  const before = laterFieldsIn(record);
  const { game, savedRecord } = await serveRecord(record);
  await game.open();
  game.earn(1);
  await game.save();
  await game.close();
  const after = laterFieldsIn((await savedRecord()) ?? pbMsg.UserData.create());
  const lost = Object.keys(before).filter((place) => after[place] !== before[place]);
  expect(lost.map((place) => `${place}: ${after[place] ?? 0} of ${before[place]}`)).toEqual([]);
});
