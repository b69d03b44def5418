import { buildKind } from '../core/build-kind';
import { Logger } from '../core/logger';
import { timers } from '../engine';
import { BrowserHost } from '../engine/host/browser/browser-host';
import { askRetry, connectFirstPicture } from './first-page';
import { endGame, launch } from './launch';
import { type PageView, viewOfPage } from './page-view';

declare global {
  interface Window {
    /** What tests and tools may ask of the running game. */
    game?: { ready: boolean } & Partial<PageView>;
  }
}

buildKind.release = import.meta.env.PROD;
connectFirstPicture();

const canvas = document.querySelector<HTMLCanvasElement>('#game');
if (!canvas) throw new Error('The page has no canvas to draw on.');
const game = { ready: false, ...viewOfPage(canvas) };
window.game = game;

const host = new BrowserHost({ canvas, name: 'osmanthus-lane', background: '#fff3dc' });
host.device.exit = () => void leave();

try {
  await launch(host);
  game.ready = true;
} catch (error) {
  // Without WebGL nothing can be drawn, not even a dialog.
  Logger.error(error);
  await askRetry('unfit');
  location.reload();
}

/** Most pages can't close themselves: then the game ends behind the first picture. */
async function leave(): Promise<void> {
  host.events.emit('hide');
  window.close();
  // Whoever wanted to leave is done by then.
  await timers.sleep(0);
  endGame();
  await askRetry('closed');
  location.reload();
}
