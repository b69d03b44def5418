import { expect, onTestFinished, test } from 'vitest';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { differences } from '../../tools/bot/saved-record';
import { loadLastRelease, readRecords } from '../releases/bundle';
import * as today from '../releases/game';
import { prepareGameWithRecord } from '../releases/serve-record';

const last = await loadLastRelease();
type Release = typeof today;

async function playBetween(
  games: readonly [Release, Release],
  servers: readonly [Release, Release],
) {
  const stored = new Map<string, Uint8Array>();
  const phone = new Map<string, string>();
  let now = Date.now();
  let server = await servers[0].startServer(stored, 0, now);
  onTestFinished(() => server.close());
  const open = async (release: Release) => {
    const game = new release.ReleasedGame(server.address, phone, now);
    await game.open();
    return game;
  };

  let game = await open(games[0]);
  game.earn(1000);
  await game.save();
  await game.buyMonthCard();
  await game.claimMonthCard();
  await game.save();
  let { diamonds } = game;
  expect(diamonds).toBeGreaterThan(1000);
  await game.close();
  await server.close();

  // The next day, the server and the phone change to the other release.
  now += DAY * 1000;
  server = await servers[1].startServer(stored, 0, now);
  game = await open(games[1]);
  expect(game.diamonds).toBe(diamonds);
  // Only the welcome mail is left. Everything that was claimed must not arrive again.
  expect(await game.takeMails()).toBe(1);
  await game.claimMonthCard();
  await game.buyMonthCard();
  expect(game.diamonds).toBeGreaterThan(diamonds);
  await game.save();
  ({ diamonds } = game);
  await game.close();

  // The phone goes back to the first release. The player must still own everything.
  game = await open(games[0]);
  expect([game.diamonds, await game.takeMails()]).toEqual([diamonds, 0]);
  expect(game.errors).toEqual([]);
  await game.close();
}

test.each([
  ["the last release's game plays on today's server", [last, last], [today, today]],
  ["today's game plays on the last release's server", [today, today], [last, last]],
  ['the game is updated, and taken back', [last, today], [today, today]],
  ['the server is updated', [today, today], [last, today]],
  ['the server is taken back to the last release', [today, today], [today, last]],
] as const)('%s', (_, games, servers) => playBetween(games, servers));

/**
 * Whether a change is harmless: another account, producers that continue to produce, mails that
 * aren't listed any more, and fields that the new release has added.
 */
const isExpected = (line: string): boolean =>
  /playerData\.(userId|version)|produce(Count|Seed)|: (null|undefined) →|mailId|NotedSince: 0/.test(
    line,
  ) || hasNewCards.test(line);

/**
 * Matches a line about a changed group of cards, if the tables have only added cards to the group.
 * The player has none of the new cards yet.
 */
const hasNewCards = /cardGroupDatas\.\d+\.data: (\d*)\|([\d,]*) → \1[05]+\|\2(,0)+$/;

test.each(readRecords())(
  'a record of release %s can be opened, and keeps everything in it',
  async (_, saved) => {
    const record = pbMsg.UserData.decode(saved);
    const { game } = await prepareGameWithRecord(record);
    await game.open();
    const changes = differences(record, pbMsg.UserData.decode(game.record));
    expect(changes.filter((line) => !isExpected(line))).toEqual([]);
    await game.close();
  },
);
