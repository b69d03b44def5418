import { type ProgressBar, tween, tweens } from '../../../engine';

/**
 * If cooking takes at least this many seconds, the bar isn't animated between the seconds, because
 * its steps are too small to be seen.
 */
const LONG = 60;

/**
 * Shows on the bar how many of the `total` seconds are left. `left` changes only once a second, so
 * the bar of a short countdown is animated in between.
 */
export function showTimeLeft(bar: ProgressBar, left: number, total: number): void {
  const [share, step] = [left / total, 1 / total];
  tweens.stopAllOf(bar);
  if (
    total >= LONG ||
    !bar.node.wasVisibleLastFrame ||
    Math.abs(bar.progress - share) > 1.01 * step
  ) {
    bar.progress = share;
  }
  if (total < LONG)
    tween(bar)
      .to(1, { progress: share - step })
      .start();
}
