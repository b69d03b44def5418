import { type ProgressBar, tween, tweens } from '../../../engine';

/** Seconds of cooking from which on nobody sees the bar's steps. */
const LONG = 60;

/** Shows how many of the seconds are left. The bar runs evenly, although they are counted one by one. */
export function runDown(bar: ProgressBar, left: number, total: number): void {
  const [share, step] = [left / total, 1 / total];
  tweens.stopAllOf(bar);
  if (total >= LONG || !bar.node.isSeen || Math.abs(bar.progress - share) > 1.01 * step) {
    bar.progress = share;
  }
  if (total < LONG)
    tween(bar)
      .to(1, { progress: share - step })
      .start();
}
