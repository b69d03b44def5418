import { expect, onTestFinished, test } from 'vitest';
import { openLastRelease } from '../releases/bundle';
import * as today from '../releases/game';

const last = await openLastRelease();
type Release = typeof today;

async function playBetween(
  games: readonly [Release, Release],
  servers: readonly [Release, Release],
) {
  const stored = new Map<string, Uint8Array>();
  const phone = new Map<string, string>();
  let server = await servers[0].startServer(stored);
  onTestFinished(() => server.close());
  const open = async (release: Release, texts = phone) => {
    const game = new release.ReleasedGame(server.address, texts);
    await game.open();
    return game;
  };

  let game = await open(games[0]);
  game.earn(1000);
  await game.save();
  expect(await game.takeMails()).toBe(1);
  await game.buyMonthCard();
  await game.claimMonthCard();
  await game.save();
  const { diamonds } = game;
  expect(diamonds).toBeGreaterThan(1000);
  await game.close();
  await server.close();

  // The other release takes over, on the server and on the phone.
  server = await servers[1].startServer(stored);
  game = await open(games[1]);
  expect(game.diamonds).toBe(diamonds);
  expect(await game.takeMails()).toBe(0);
  game.earn(100);
  await game.save();
  await game.close();

  // And gives way again.
  game = await open(games[0]);
  expect(game.diamonds).toBe(diamonds + 100);
  expect(game.errors).toEqual([]);
  await game.close();
}

test.each([
  ["the last release's game plays on today's server", [last, last], [today, today]],
  ["today's game plays on the last release's server", [today, today], [last, last]],
  ['the game is updated, and taken back', [last, today], [today, today]],
  ['the server is updated, and taken back', [today, today], [last, today]],
] as const)('%s', (_, games, servers) => playBetween(games, servers));
