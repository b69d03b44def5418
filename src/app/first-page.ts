import { firstPicture } from './ports';

/** The picture that the page shows by itself, see index.html. */
const element = (): HTMLElement | null => document.querySelector('#first');

export function connectFirstPicture(): void {
  const bar = element()?.querySelector<HTMLElement>('.bar');
  firstPicture.patience = 1.5;
  firstPicture.showProgress = (share) => bar?.style.setProperty('--share', `${share * 100}%`);
  firstPicture.hide = () => element()?.classList.add('over');
  firstPicture.waitForRetry = () => askRetry('还没连上小巷，请看看网络');
}

/** Settles when the player wants to try again. */
export function askRetry(words: string): Promise<void> {
  const first = element();
  const button = first?.querySelector('button');
  const text = first?.querySelector('p');
  if (!first || !button || !text) return Promise.resolve();
  first.className = 'failed';
  text.textContent = words;
  return new Promise((resolve) => {
    button.onclick = () => {
      first.className = '';
      text.textContent = '正在叫醒邻居……';
      resolve();
    };
  });
}
