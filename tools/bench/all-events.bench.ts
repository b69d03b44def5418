import { buildPageAndServer } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { type Measurements, ms } from './measure';
import {
  FEW_PIXELS,
  measureTotal,
  scriptTimePerFrame,
  setPixelRatio,
  spyScript,
  texturesOf,
} from './page-spy';

/** A level at which players can take part in every live event. */
const LEVEL = 20;
/**
 * Points on the screen: an item of the starting board, and a covered cell. An item that is dropped
 * there returns to its place.
 */
const ITEM = { x: 195, y: 470 };
const COVERED_CELL = { x: 350, y: 640 };

const TRIES = 4;

/**
 * Repeats a measurement until no pop-up covers the board. Every half minute, a live event that the
 * player hasn't entered yet opens a pop-up.
 */
async function measureUncovered(game: GamePage, measure: () => Promise<number>): Promise<number> {
  for (let tries = 0; tries < TRIES; tries++) {
    await game.closePopUps();
    const value = await measure();
    if (await game.page.evaluate(() => window.game?.reach?.('ware_house_entry'))) return value;
  }
  throw new Error(`The board was covered by pop-ups during ${TRIES} measurements.`);
}

/**
 * Plays the release build in Chromium, and measures the board while every live event is running.
 */
async function play(server: GameServer) {
  const game = await GamePage.launch({ level: LEVEL });
  const { page } = game;
  try {
    await page.addInitScript(spyScript);
    const devtools = await page.context().newCDPSession(page);
    await game.open(server.address);
    await setPixelRatio(page, devtools, FEW_PIXELS);
    await game.tapOn('skip_btn');
    await game.closePopUps();
    await game.openBoard();
    const atRest = await measureUncovered(game, () => scriptTimePerFrame(page, devtools));
    const drag = () => game.drag(ITEM, COVERED_CELL, 60);
    const inDrag = await measureUncovered(game, () => scriptTimePerFrame(page, devtools, drag));
    await setPixelRatio(page, devtools, 2);
    await game.closePopUps();
    await game.savePicture('all-events');
    if (game.errors.length > 0) throw new Error(game.errors.join('\n'));
    return { atRest, inDrag, textures: await texturesOf(page) };
  } finally {
    await game.close();
  }
}

await buildPageAndServer();
const server = await GameServer.start({ EVENTS: 'all', STAND_INS: '1' });
const { atRest, inDrag, textures } = await play(server).finally(() => server.stop());

export const measurements: Measurements = {
  'script per frame, board at rest': () => ms(atRest, 0.25),
  'script per frame, during a drag': () => ms(inDrag, 1),
  'textures on the GPU': measureTotal(textures, 'MB', 128),
};
