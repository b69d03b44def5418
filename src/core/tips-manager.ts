import {
  callSafely,
  clock,
  Node,
  registered,
  stage,
  type Tween,
  timers,
  tween,
  Widget,
} from '../engine';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import { ViewLayer } from './framework-enum';
import { i18nManager } from './i18n-manager';
import { viewFramework } from './ports';
import type { TimerHandle } from './timer-manager';
import { makeTip } from './tip';

interface Tip {
  readonly text: string;
  readonly node: Node;
  readonly endCallbacks: (() => void)[];
  shownAt: number;
  end: TimerHandle;
  move: Tween<Node> | null;
}

/** Seconds that a player needs to read a tip. */
const READING_TIME = 0.6;
/**
 * Seconds that a tip stays visible. Long tips stay longer: `EXTRA_TIME_PER_LETTER` is added for
 * each letter after the first `LONG_TEXT` letters.
 */
const SHOWN_TIME = 1.6;
const LONG_TEXT = 14;
const EXTRA_TIME_PER_LETTER = 0.08;
const RISE = 40;
const GAP = 14;

/** Shows short messages to the player. A new tip pushes the earlier ones up. */
@registered('TipsManager')
export class TipsManager extends BaseManager {
  /** The newest tip comes first. */
  private readonly tips: Tip[] = [];
  private place: Node | null = null;
  private isSilent = false;

  static get instance(): TipsManager {
    return Entry.require(TipsManager);
  }

  get isShowingTips(): boolean {
    return this.tips.length > 0;
  }

  /**
   * `text` is the key of a text, or the text itself. `onEnd` is called when the tip has
   * disappeared.
   */
  show(text: string, params: readonly (string | number)[] = [], onEnd?: () => void): void {
    if (this.isSilent) {
      onEnd?.();
      return;
    }
    const words = i18nManager.has(text) ? i18nManager.getLabel(text, params) : text;
    const tip = this.tips.find((shown) => shown.text === words) ?? this.fadeInNewTip(words);
    if (tip !== this.tips[0]) this.showAsNewest(tip);
    if (onEnd) tip.endCallbacks.push(onEnd);
    tip.shownAt = clock.time;
    // A tip that is shown again stays longer instead of appearing twice.
    timers.cancel(tip.end);
    const stay = SHOWN_TIME + EXTRA_TIME_PER_LETTER * Math.max(0, words.length - LONG_TEXT);
    tip.end = timers.delay(stay, () => this.removeTip(tip));
  }

  /**
   * Called when a page or window opens that earlier tips must not cover. Removes all tips that were
   * shown before the time `before`, each as soon as the player has had time to read it. Tips with a
   * callback stay.
   */
  removeTipsOnceRead(before = clock.time): void {
    const isOld = (tip: Tip) => tip.shownAt < before && tip.endCallbacks.length === 0;
    for (const tip of this.tips.filter(isOld)) {
      timers.cancel(tip.end);
      const left = Math.max(0, tip.shownAt + READING_TIME - clock.time);
      tip.end = timers.delay(left, () => this.removeTip(tip));
    }
  }

  /**
   * Called when the player can only restart the game, and is being told why. Further failures have
   * the same cause, so tips about them would only confuse. Returns a function that allows tips
   * again.
   */
  ignoreFurtherTips(): () => void {
    this.isSilent = true;
    return () => {
      this.isSilent = false;
    };
  }

  private fadeInNewTip(text: string): Tip {
    const node = makeTip(text);
    node.y = node.height / 2 - RISE;
    node.opacity = 0;
    tween(node).to(0.2, { opacity: 255 }).start();
    this.tipsContainer().addChild(node);
    return { text, node, endCallbacks: [], shownAt: 0, end: 0, move: null };
  }

  /** Shows a tip as the newest, even if it was there before. */
  private showAsNewest(newest: Tip): void {
    const others = this.tips.filter((tip) => tip !== newest);
    this.tips.splice(0, this.tips.length, newest, ...others);
    this.arrangeTips();
  }

  private arrangeTips(): void {
    let foot = 0;
    for (const tip of this.tips) {
      const { node } = tip;
      tip.move?.stop();
      const y = foot + node.height / 2;
      tip.move = tween(node).to(0.2, { y }, { easing: 'backOut' }).start();
      foot += node.height + GAP;
    }
  }

  private removeTip(tip: Tip): void {
    this.tips.splice(this.tips.indexOf(tip), 1);
    tween(tip.node).to(0.15, { opacity: 0 }).start();
    // Uses a timer instead of the end of the animation, because the animation may be stopped.
    timers.delay(0.15, () => {
      tip.node.destroy();
      for (const call of tip.endCallbacks) callSafely('after a tip', call);
    });
  }

  /**
   * Returns the container for tips. It is slightly above the middle of the screen, where no finger
   * covers it.
   */
  private tipsContainer(): Node {
    const container = viewFramework.containerForLayer(ViewLayer.Supreme) ?? stage.root;
    if (!this.place?.isValid) {
      this.place = new Node('tips');
      Object.assign(this.place.addComponent(Widget), { centerX: 0, centerY: 160 });
    }
    if (this.place.parent !== container) container.addChild(this.place);
    return this.place;
  }
}

/**
 * Shows a tip. `text` is the key of a text, or the text itself. Does nothing after the game has
 * ended, because a late reply of the host may still call this function.
 */
export const tip = (...message: [text: string, params?: readonly (string | number)[]]): void =>
  void Entry.getManager(TipsManager)?.show(...message);
