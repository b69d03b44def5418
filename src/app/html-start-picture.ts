import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { defineFeature } from '../core/define-feature';
import { host, stage } from '../engine';
import { hostStartPicture } from './ports';

/** Number of steps in which the progress bar grows. */
const STEPS = 40;
/** Seconds that the server has to reply. After that, it counts as unreachable. */
const REPLY_TIMEOUT = 5;

/** The element of index.html that the page shows before the game can draw anything. */
const startPictureElement = (): HTMLElement | null => document.querySelector('#first');

/**
 * Lets the page's start picture replace the loading screen, and shows the progress of the start in
 * its bar.
 */
export const htmlStartPictureFeature = defineFeature({
  install(scope) {
    const bar = startPictureElement()?.querySelector<HTMLElement>('.bar');
    let steps = 0;
    scope.provide(hostStartPicture, {
      maxSeconds: 6,
      showProgress(share) {
        // The bar moves in few steps, and the browser animates it in between. This takes no time
        // from the start of the game.
        if (steps === Math.floor(share * STEPS)) return;
        steps = Math.floor(share * STEPS);
        bar?.style.setProperty('--share', `${(steps / STEPS) * 100}%`);
      },
      hide() {
        stage.isCovered = false;
        stage.once('after-draw', () => startPictureElement()?.classList.add('over'));
      },
      show() {
        stage.isCovered = true;
        startPictureElement()?.classList.remove('over');
      },
      waitForRetry: (connectionBack) => showProblemUntilRetry('offline', connectionBack),
    });
  },
});

/**
 * Tells the player about a problem. Resolves when the player presses the button, or when `solved`
 * resolves because the problem is gone.
 */
export function showProblemUntilRetry(
  problem: 'offline' | 'unfit' | 'insecure' | 'closed',
  solved?: Promise<unknown>,
): Promise<void> {
  const button = startPictureElement()?.querySelector<HTMLElement>(`.${problem} button`);
  if (!button) return Promise.resolve();
  const page = document.documentElement.dataset;
  page.matter = problem;
  return new Promise((resolve) => {
    const goOn = (): void => {
      button.onclick = null;
      delete page.matter;
      resolve();
    };
    button.onclick = goOn;
    void solved?.then(() => button.onclick === goOn && goOn());
  });
}

/**
 * Waits until the server can be reached, then reloads the page. Without a connection, a reload
 * would only show the browser's own error page.
 */
export async function reloadWhenReachable(): Promise<void> {
  hostStartPicture.show();
  const ask = () =>
    host().network.request({ url: location.href, bypassCaches: true, timeout: REPLY_TIMEOUT });
  const isThere = async () => (await ask().catch(() => null)) !== null;
  while (!(await isThere())) {
    let isWaiting = true;
    const connectionBack = retryLoadWhileWanted('The page', ask, () => isWaiting);
    await showProblemUntilRetry('offline', connectionBack);
    isWaiting = false;
  }
  location.reload();
}
