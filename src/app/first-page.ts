import { stage } from '../engine';
import { firstPicture } from './ports';

/** The picture that the page shows by itself, see index.html. */
const element = (): HTMLElement | null => document.querySelector('#first');

export function connectFirstPicture(): void {
  const bar = element()?.querySelector<HTMLElement>('.bar');
  firstPicture.patience = 6;
  stage.isCovered = true;
  firstPicture.showProgress = (share) => bar?.style.setProperty('--share', `${share * 100}%`);
  firstPicture.hide = () => {
    stage.isCovered = false;
    stage.once('after-draw', () => element()?.classList.add('over'));
  };
  firstPicture.waitForRetry = () => askRetry('offline');
}

/** Says what is the matter; settles when the player presses the button below. */
export function askRetry(matter: 'offline' | 'unfit' | 'closed'): Promise<void> {
  const first = element();
  const button = first?.querySelector<HTMLElement>(`.${matter} button`);
  if (!first || !button) return Promise.resolve();
  first.dataset.matter = matter;
  return new Promise((resolve) => {
    button.onclick = () => {
      delete first.dataset.matter;
      resolve();
    };
  });
}
