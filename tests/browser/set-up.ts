import { test as anyTest, onTestFinished } from 'vitest';
import { browsers } from './browsers';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

/** A test that needs a browser, and is skipped where there is none. */
export const test = anyTest.skipIf(!browsers.chromium.find());

/** It ends with the test. */
export async function startServer(settings?: Record<string, string>): Promise<GameServer> {
  const server = await GameServer.start({ STAND_INS: '1', ...settings });
  onTestFinished(() => server.stop());
  return server;
}

/** A small phone on which the game has not been opened yet. It ends with the test. */
export async function startPhone(
  options?: Parameters<typeof GamePage.launch>[0],
): Promise<GamePage> {
  const game = await GamePage.launch({ isSmall: true, ...options });
  onTestFinished(() => game.close());
  return game;
}

/** A player past the opening story, with a server of their own on which these events run. */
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
