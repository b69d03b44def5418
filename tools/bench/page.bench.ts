import { performance } from 'node:perf_hooks';
import type { Page } from 'playwright-core';
import { buildPage } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import type { Measured, Measurements } from './measure';

interface Start {
  milliseconds: number;
  bytes: number;
}

let starts: Promise<{ cold: Start; cached: Start }> | null = null;

/** A player who opens the game for the first time and sees the story, and again in the lane. */
function measureStarts(): Promise<{ cold: Start; cached: Start }> {
  starts ??= (async () => {
    await buildPage();
    const server = await GameServer.start();
    const game = await GamePage.launch();
    try {
      // The server prepares its files, and the browser itself, for the first who comes.
      await game.open(server.address);
      await game.forget();
      const cold = await measure(game.page, () => game.open(server.address));
      await game.tapOn('skip_btn');
      await game.find('room_view');
      // What it loads for later is there by then.
      await game.page.waitForTimeout(3000);
      const cached = await measure(game.page, () => game.open(server.address));
      return { cold, cached };
    } finally {
      await game.close();
      await server.stop();
    }
  })();
  return starts;
}

async function measure(page: Page, open: () => Promise<void>): Promise<Start> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Network.enable');
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength;
  });
  const start = performance.now();
  await open();
  const milliseconds = performance.now() - start;
  await devtools.detach();
  return { milliseconds, bytes };
}

const time = ({ milliseconds }: Start, goal: number): Measured => ({
  value: milliseconds,
  unit: 'ms',
  goal,
});

export const measurements: Measurements = {
  'from opening the page to the first screen': async () => time((await measureStarts()).cold, 2500),
  'the same from cache': async () => time((await measureStarts()).cached, 1500),
  'sent until then': async () => ({
    value: (await measureStarts()).cold.bytes / 1e6,
    unit: 'MB',
    goal: 1.5,
  }),
};
