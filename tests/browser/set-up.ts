import { test as anyTest, onTestFinished } from 'vitest';
import { browsers } from './browsers';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

/** Defines a test that needs Chromium, and skips it where there is none. */
export const test = anyTest.skipIf(!browsers.chromium.find());

/** Starts a server that stops when the test ends. */
export async function startServer(
  settings?: Record<string, string>,
  program?: readonly string[],
): Promise<GameServer> {
  const server = await GameServer.start({ STAND_INS: '1', ...settings }, program);
  onTestFinished(() => server.stop());
  return server;
}

/**
 * Starts a browser with a small screen that hasn't opened the game yet. It closes when the test
 * ends.
 */
export async function startPhone(
  options?: Parameters<typeof GamePage.launch>[0],
): Promise<GamePage> {
  const game = await GamePage.launch({ isSmall: true, ...options });
  onTestFinished(() => game.close());
  return game;
}

/**
 * Opens the game for a player who has seen the opening story. The player has a server of their own,
 * on which only these live events run.
 */
export async function startPlayer({
  events = 'none',
  level = 1,
  isRookie = false,
} = {}): Promise<GamePage> {
  const server = await startServer({ EVENTS: events });
  const game = await startPhone({ level, isRookie });
  await game.open(server.address);
  await game.tapOn('skip_btn');
  return game;
}
