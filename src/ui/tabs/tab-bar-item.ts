import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import {
  Component,
  fade,
  Label,
  Node,
  registered,
  setGrey,
  type Tween,
  timers,
  tween,
} from '../../engine';
import { findParts } from '../parts';

const needs = {
  icon: Node,
  name: Node,
  chosen_name: Node,
  lock: Node,
  level: Label,
  timer: Node,
  time: Label,
};

/** Seconds in which the icons and the highlight move when another tab is chosen. */
export const SETTLE_SECONDS = 0.22;

/** Position and scale of the icon while another page is open, and while this page is open. */
const AWAY = { y: 24, scale: 0.76 };
const HERE = { y: 46, scale: 1 };

/** The button of one page in the tab bar. */
@registered('TabBarItem')
export class TabBarItem extends Component {
  private found: ReturnType<typeof findParts<typeof needs>> | null = null;
  private isChosen: boolean | null = null;
  private locked = false;
  private motion: Tween<Node> | null = null;
  private heart: Tween<Node> | null = null;
  private endTime = 0;
  private loop = 0;

  get isLocked(): boolean {
    return this.locked;
  }

  lock(requiredLevel: number): void {
    this.parts.level.string = i18nManager.getLabel('tab_level', [requiredLevel]);
    this.setLocked(true);
  }

  unlock(): void {
    this.setLocked(false);
  }

  setChosen(chosen: boolean, animated: boolean): void {
    if (chosen === this.isChosen) return;
    this.isChosen = chosen;
    const { icon, chosen_name } = this.parts;
    fadeInOrHide(chosen_name, chosen);
    this.showOrHideName();
    this.showOrHideTimer();
    this.motion?.stop();
    const pose = chosen ? HERE : AWAY;
    if (animated) this.motion = tween(icon).to(SETTLE_SECONDS, pose, { easing: 'backOut' }).start();
    else Object.assign(icon, pose);
  }

  /**
   * Lets the item pulse twice, like a heart, because something has arrived there or the player
   * should go there.
   */
  playHeartbeat(): void {
    this.heart?.stop();
    this.heart = tween(this.node)
      .to(0.1, { scale: 1.16 }, { easing: 'sineOut' })
      .to(0.1, { scale: 1 }, { easing: 'sineInOut' })
      .to(0.1, { scale: 1.1 }, { easing: 'sineOut' })
      .to(0.16, { scale: 1 }, { easing: 'sineInOut' })
      .start();
  }

  /** Shows a countdown on the tab, for example until the player's cup ends. */
  startCountDownTimer(seconds: number): void {
    timers.cancel(this.loop);
    this.endTime = TickManager.timestamp + seconds;
    this.updateCountdown();
    if (seconds > 0) this.loop = timers.loop(1, 1, () => this.updateCountdown());
  }

  override onDestroy(): void {
    timers.cancel(this.loop);
  }

  private updateCountdown(): void {
    const left = this.endTime - TickManager.timestamp;
    this.showOrHideTimer();
    if (left > 0) this.parts.time.string = TickManager.formatActivityButtonTime(left);
    else timers.cancel(this.loop);
  }

  /**
   * Shows the tab's timer until its time is over, but not while the tab is chosen: the timer would
   * cover the icon, and the page itself shows the time.
   */
  private showOrHideTimer(): void {
    fade(this.parts.timer, !this.isChosen && this.endTime > TickManager.timestamp);
  }

  private setLocked(locked: boolean): void {
    this.locked = locked;
    this.parts.lock.active = locked;
    setGrey(this.parts.icon, locked);
    this.showOrHideName();
  }

  /** A locked item has no name, because the level at which it opens takes that place. */
  private showOrHideName(): void {
    fadeInOrHide(this.parts.name, !this.isChosen && !this.locked);
  }

  /**
   * The nodes inside the tab. They are looked up at the first use, because the tab view needs them
   * before the bar is on the screen.
   */
  private get parts() {
    this.found ??= findParts(this.node, needs, `The tab "${this.node.name}"`);
    return this.found;
  }
}

/**
 * Fades a name in, but hides it at once. If both names faded, they would overlap and nobody could
 * read them.
 */
function fadeInOrHide(name: Node, isShown: boolean): void {
  if (isShown) fade(name, true);
  else name.active = false;
}
