import { i18nManager } from '../../core/i18n-manager';
import { fade, type Label, type Node, type ProgressBar, type Tween, tween } from '../../engine';
import { levelAtTotalExp } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { pulseOnce } from '../pulse-once';
import type { CounterFace } from './resource-counter';

/**
 * Seconds in which a counter's number runs up or down to its new value. It runs up quickly, because
 * several icons may arrive one after the other.
 */
const UP = 0.12;
const DOWN = 0.3;
/** Units in which a number is written if it has more digits than fit. */
const units = [
  { size: 10_000, key: 'number_large' },
  { size: 1000, key: 'number_thousands' },
] as const;

/**
 * Next to the plus button, only three digits fit. A longer number hides the button and takes over
 * its width.
 */
const PLUS = { most: 999, width: 34 };

export class NumberFace implements CounterFace {
  private roll: Tween<NumberFace> | null = null;
  private readonly place: Pick<Node, 'x' | 'width'>;

  /** `plus` is the button with which the player buys more of the resource. */
  constructor(
    private readonly label: Label,
    private value: number,
    private readonly plus: Node | null = null,
  ) {
    const { x, width } = label.node;
    this.place = { x, width };
    this.writeNumber();
  }

  animateTo(amount: number, before: number): void {
    if (amount === before) return;
    this.roll?.stop();
    const start = this.value;
    this.roll = tween(this as NumberFace)
      .animate(amount > before ? UP : DOWN, (share) => {
        this.value = Math.round(start + (amount - start) * share);
        this.writeNumber();
      })
      .start();
  }

  private writeNumber(): void {
    const { label, value, plus, place } = this;
    if (plus) {
      const hasPlus = value <= PLUS.most;
      fade(plus, hasPlus);
      const gained = hasPlus ? 0 : PLUS.width;
      label.node.x = place.x + gained / 2;
      label.node.width = place.width + gained;
    }
    label.string = shortNumber(value, 4);
  }
}

/** Writes the number with a unit, such as thousands, if it has more than `digits` digits. */
export function shortNumber(value: number, digits: number): string {
  const unit = value >= 10 ** digits && units.find(({ size }) => value >= size);
  if (!unit) return String(value);
  const count = value / unit.size;
  // Where four digits fit, "1.2" and its unit fit as well, but "12.3" doesn't.
  const parts = digits > 3 && count < 10 ? 10 : 1;
  return i18nManager.getLabel(unit.key, [Math.floor(count * parts) / parts]);
}

/** Shows the player's level in a badge, and the progress to the next level in a bar next to it. */
export class LevelFace implements CounterFace {
  /**
   * The value on the screen: the level, and after the decimal point the progress to the next level.
   */
  private value = 0;
  private goal = { level: 0, share: 0 };
  private run: Tween<ProgressBar> | null = null;

  constructor(
    private readonly bar: ProgressBar,
    private readonly percent: Label,
    private readonly label: Label,
    private readonly badge: Node,
  ) {}

  /**
   * Shows the level that belongs to this total experience. Callers leave out experience whose icons
   * are still flying, so the level changes when the icons arrive.
   */
  animateTo(totalExp: number): void {
    const { level, share } = levelAtTotalExp(totalExp, PlayerManager.instance.userData.level);
    if (level === this.goal.level && share === this.goal.share) return;
    this.goal = { level, share };
    this.run?.stop();
    const [shown, end] = [this.value, level + share];
    if (shown === 0 || end < shown) {
      this.showLevelAndProgress(end);
      return;
    }
    // The bar fills up before the next level begins. After a gain of several levels, it still fills
    // up only once.
    const start = Math.max(shown, level - 1 + (shown % 1));
    this.run = tween(this.bar)
      .animate(0.3, (part) => this.showLevelAndProgress(start + (end - start) * part), {
        easing: 'sineOut',
      })
      .start();
  }

  private showLevelAndProgress(exactLevel: number): void {
    // At the end of the last level, the bar must be full instead of starting a new level.
    const level = Math.min(Math.floor(exactLevel), this.goal.level);
    const share = exactLevel - level;
    const isNext = this.value > 0 && this.label.string !== String(level);
    this.value = exactLevel;
    this.label.string = String(level);
    if (isNext) pulseOnce(this.badge);
    this.bar.progress = share;
    // The small addition corrects rounding errors: 5.6 - 5 is a little less than 0.6.
    this.percent.string = `${Math.floor(share * 100 + 1e-6)}%`;
  }
}
