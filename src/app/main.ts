import '../engine/host/browser/newer-methods';
import { buildKind } from '../core/build-kind';
import { Logger } from '../core/logger';
import { stage } from '../engine';
import { BrowserHost } from '../engine/host/browser/browser-host';
import { features } from './features';
import { firstPageFeature, reloadWhenReachable, showProblemUntilRetry } from './first-page';
import { launch } from './launch';
import { createPageView, type PageView } from './page-view';

declare global {
  interface Window {
    /** What tests and tools may ask of the running game. */
    game?: { ready: boolean } & Partial<PageView>;
  }
}

/** In seconds. */
const REPLY_TIMEOUT = 5;
/** Stands in the address of a page that the game has left. */
const CLOSED = '#closed';

buildKind.release = import.meta.env.PROD;
stage.isCovered = true;

const canvas = document.querySelector<HTMLCanvasElement>('#game');
if (!canvas) throw new Error('The page has no canvas to draw on.');
const game = { ready: false, ...createPageView(canvas) };
window.game = game;

const host = new BrowserHost({ canvas, name: 'osmanthus-lane', background: '#fff3dc' });
host.device.exit = closePage;
host.device.restart = () => void reloadWhenReachable();
// No top-level await: the modules of windows import this one's chunk, and would wait for it.
void run();

async function run(): Promise<void> {
  // The page has said so already.
  if (document.documentElement.dataset.matter === 'old') return;
  if (location.hash === CLOSED) {
    history.replaceState(null, '', location.pathname + location.search);
    await showProblemUntilRetry('closed');
  }
  if (isFromCache() && (await isPageReachable())) {
    location.reload();
    return;
  }
  // The login refuses to go where it can be overheard, and no retry would change that.
  while (location.protocol === 'http:' && !isSecureContext) {
    await showProblemUntilRetry('insecure');
    location.protocol = 'https:';
  }

  try {
    await launch(host, [...features, firstPageFeature]);
    game.ready = true;
    performance.mark('ready');
    if (import.meta.env.DEV) await (await import('./test-tools')).openTestTools();
  } catch (error) {
    // Without WebGL nothing can be drawn, not even a dialog.
    Logger.error(error);
    await showProblemUntilRetry('unfit');
    location.reload();
  }
}

/** "Back" and tabs that return take the page from the browser's cache, whatever the server has by now. */
function isFromCache(): boolean {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return visit?.type === 'back_forward';
}

/** Without the line, a reload would only show the browser's error page. */
async function isPageReachable(): Promise<boolean> {
  const request = { url: location.href, fresh: true, timeout: REPLY_TIMEOUT };
  const reply = await host.network.request(request).catch(() => null);
  return reply?.status === 200;
}

/** Most pages can't close themselves. Then a new one waits until the player wants to come back. */
function closePage(): void {
  window.close();
  location.hash = CLOSED;
  void reloadWhenReachable();
}
