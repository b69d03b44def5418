import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { defineFeature } from '../core/define-feature';
import { host, stage } from '../engine';
import { firstPicture } from './ports';

/** Of the bar. */
const STEPS = 40;
/** Seconds. */
const REPLY_TIMEOUT = 5;

/** The picture that the page shows by itself, see index.html. */
const firstPictureElement = (): HTMLElement | null => document.querySelector('#first');

/** Lets it stand in for the loading screen. */
export const firstPageFeature = defineFeature({
  install(scope) {
    const bar = firstPictureElement()?.querySelector<HTMLElement>('.bar');
    let steps = 0;
    scope.provide(firstPicture, {
      maxSeconds: 6,
      showProgress(share) {
        // Between two steps it moves by itself, and costs the start nothing.
        if (steps === Math.floor(share * STEPS)) return;
        steps = Math.floor(share * STEPS);
        bar?.style.setProperty('--share', `${(steps / STEPS) * 100}%`);
      },
      hide() {
        stage.isCovered = false;
        stage.once('after-draw', () => firstPictureElement()?.classList.add('over'));
      },
      show() {
        stage.isCovered = true;
        firstPictureElement()?.classList.remove('over');
      },
      waitForRetry: (lineBack) => showProblemUntilRetry('offline', lineBack),
    });
  },
});

/** Says what is the matter; settles when the player presses the button below, or it has passed by itself. */
export function showProblemUntilRetry(
  matter: 'offline' | 'unfit' | 'insecure' | 'closed',
  passed?: Promise<unknown>,
): Promise<void> {
  const button = firstPictureElement()?.querySelector<HTMLElement>(`.${matter} button`);
  if (!button) return Promise.resolve();
  const page = document.documentElement.dataset;
  page.matter = matter;
  return new Promise((resolve) => {
    const goOn = (): void => {
      button.onclick = null;
      delete page.matter;
      resolve();
    };
    button.onclick = goOn;
    void passed?.then(() => button.onclick === goOn && goOn());
  });
}

/** Without the line, a reload would only bring the browser's own error page. */
export async function reloadWhenReachable(): Promise<void> {
  firstPicture.show();
  const ask = () =>
    host().network.request({ url: location.href, bypassCaches: true, timeout: REPLY_TIMEOUT });
  const isThere = async () => (await ask().catch(() => null)) !== null;
  while (!(await isThere())) {
    let isWaiting = true;
    const lineBack = loadWhileWanted('The page', ask, () => isWaiting);
    await showProblemUntilRetry('offline', lineBack);
    isWaiting = false;
  }
  location.reload();
}
