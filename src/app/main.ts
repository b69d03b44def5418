import '../engine/host/browser/newer-methods';
import { buildKind } from '../core/build-kind';
import { Logger } from '../core/logger';
import { stage } from '../engine';
import { BrowserHost } from '../engine/host/browser/browser-host';
import { features } from './features';
import { createGameInspector, type GameInspector } from './game-inspector';
import {
  htmlStartPictureFeature,
  reloadWhenReachable,
  showProblemUntilRetry,
} from './html-start-picture';
import { launch } from './launch';

declare global {
  interface Window {
    /** What tests and tools can ask the running game. */
    game?: { ready: boolean } & Partial<GameInspector>;
  }
}

/** Seconds that the server has to reply. After that, it counts as unreachable. */
const REPLY_TIMEOUT = 5;
/** The hash in the page's address after the player has closed the game. */
const CLOSED = '#closed';

buildKind.release = import.meta.env.PROD;
stage.isCovered = true;

const canvas = document.querySelector<HTMLCanvasElement>('#game');
if (!canvas) throw new Error('The page has no canvas to draw on.');
const game = { ready: false, ...createGameInspector(canvas) };
window.game = game;

const host = new BrowserHost({ canvas, name: 'osmanthus-lane', background: '#fff3dc' });
host.device.exit = closePage;
host.device.restart = () => void reloadWhenReachable();
// Don't await this. The code of the game's windows loads while `run` is under way, and imports this
// module. With `await`, that code would have to wait until `run` has ended.
void run();

async function run(): Promise<void> {
  // If the browser is too old, the page itself has already shown a message about it.
  if (document.documentElement.dataset.matter === 'old') return;
  if (location.hash === CLOSED) {
    history.replaceState(null, '', location.pathname + location.search);
    await showProblemUntilRetry('closed');
  }
  if (isFromCache() && (await isPageReachable())) {
    location.reload();
    return;
  }
  // The login refuses connections that others can read, and a retry wouldn't change that. So the
  // page has to change to https.
  while (location.protocol === 'http:' && !isSecureContext) {
    await showProblemUntilRetry('insecure');
    location.protocol = 'https:';
  }

  try {
    await launch(host, [...features, htmlStartPictureFeature]);
    game.ready = true;
    performance.mark('ready');
    if (import.meta.env.DEV) await (await import('./test-tools')).openTestTools();
  } catch (error) {
    // Without WebGL, nothing can be drawn, not even a dialog. So the page itself shows the message.
    Logger.error(error);
    await showProblemUntilRetry('unfit');
    location.reload();
  }
}

/**
 * Whether the player has returned to this page with the browser's back or forward button. The
 * browser then shows the page from its cache, even if the server has a newer version.
 */
function isFromCache(): boolean {
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return visit?.type === 'back_forward';
}

/**
 * Whether the server returns this page. Checked before a reload, because without a connection the
 * browser would only show its error page.
 */
async function isPageReachable(): Promise<boolean> {
  const request = { url: location.href, bypassCaches: true, timeout: REPLY_TIMEOUT };
  const reply = await host.network.request(request).catch(() => null);
  return reply?.status === 200;
}

/**
 * Closes the page. Most browsers don't allow that. Then the page reloads, and waits until the
 * player wants to continue.
 */
function closePage(): void {
  window.close();
  location.hash = CLOSED;
  void reloadWhenReachable();
}
