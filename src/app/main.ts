import { buildKind } from '../core/build-kind';
import { Logger } from '../core/logger';
import { BrowserHost } from '../engine/host/browser/browser-host';
import { askRetry, connectFirstPicture } from './first-page';
import { launch } from './launch';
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

try {
  await launch(new BrowserHost({ canvas, name: 'osmanthus-lane', background: '#fff3dc' }));
  game.ready = true;
} catch (error) {
  // Without WebGL nothing can be drawn, not even a dialog.
  Logger.error(error);
  await askRetry('这个浏览器打不开小巷，换一个试试');
  location.reload();
}
