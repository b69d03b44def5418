import { distance, type Point, type Rect, rectContains } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { Button } from '../ui/button';

/** In design units: a thumb that taps on comes down again so near. */
const REACH = 40;
/** Seconds in which the second half of a double tap follows. */
export const DOUBLE_TAP_SECONDS = 0.35;
/** Seconds: who taps on any sooner has not looked at what is under the finger now. */
const PAUSE = 0.48;
/** Seconds that it takes to see what has come up. */
export const GLANCE_SECONDS = 0.8;
/** Seconds within which nobody has seen it: the finger was on its way before. */
const REACTION = 0.25;

interface Tap {
  readonly point: Readonly<Point>;
  readonly time: number;
  /** What was meant. None where the tap was stray, or has hit no button. */
  readonly button: Button | null;
  readonly hasClicked: boolean;
  readonly hasClosed: boolean;
}

/** Something has come up by itself, or later than its tap let expect. */
interface Surprise {
  readonly isWindow: boolean;
  /** The player has tapped for it, and so needs no glance to know it. */
  readonly isAwaited: boolean;
  /** In the seconds of the frame clock, which run slowly where frames are long. */
  readonly time: number;
  /** In real seconds: when it stood on the screen. */
  seenSince: number;
}

/**
 * Fingers tap on where once is enough, and windows come up under them. Here alone is decided whether
 * a tap was meant for the button that it hits:
 *
 * - no button takes the second half of a double tap that has clicked another one, however slow where the
 *   first half has turned the page;
 * - nor the second half of one that has closed a window by a tap on no button. Whoever taps there any later
 *   means it: a longer wait would take more taps from players who buy again, or go on, than it would save;
 * - nor does one take a tap over which its window has just come up: for longer if the thumb was at play there;
 * - a `deliberate` button takes no tap of a finger that taps on at one place and began with something
 *   else, nor one before the player can have seen what came up there, nor while its window is still on its way;
 * - a double tap on a `deliberate` button counts once.
 */
class StrayTaps {
  /** The latest ones. */
  private taps: Tap[] = [];
  /** Of the finger that is being lifted. */
  private target: Button | null = null;
  private isVouched = false;
  private clickedAt = Number.NEGATIVE_INFINITY;
  private touchedAt = Number.NEGATIVE_INFINITY;
  private turnedAt = Number.NEGATIVE_INFINITY;
  /** The finger that is at work now has closed a window. */
  private hasClosed = false;
  private readonly surprises = new WeakMap<Node, Surprise>();
  private readonly coming = new WeakSet<Node>();
  /** Since the running frame began, and in the one before. */
  private fresh: Surprise[] = [];
  private drawn: Surprise[] = [];

  /** Whether what happens now is the answer to a button, and so no surprise. */
  get isAnsweringTap(): boolean {
    return this.clickedAt === clock.time;
  }

  /** A button clicks, or something else answers a tap as one does. */
  noteClick(): void {
    this.clickedAt = clock.time;
  }

  /** Shows what a click has asked for, and had to be waited for. */
  showAsAnswer<T>(show: () => T): T {
    const { clickedAt } = this;
    this.clickedAt = clock.time;
    const shown = show();
    this.clickedAt = clickedAt;
    return shown;
  }

  /** Whether a finger does what happens now: it is not on its way to anything else. */
  get isHandlingTouch(): boolean {
    return this.touchedAt === clock.time;
  }

  /** What this node shows has come up by itself. A window takes the place of what was there. */
  noteSurprise(node: Node, isWindow = false, isAwaited = false): void {
    const { time } = clock;
    const surprise = { isWindow, isAwaited, time, seenSince: Number.POSITIVE_INFINITY };
    this.surprises.set(node, surprise);
    this.fresh.push(surprise);
  }

  /** What lay below it is new to the finger that has closed it, also by a tap on no button. */
  noteWindowClosed(): void {
    if (this.isHandlingTouch) this.hasClosed = true;
  }

  /** A window moves to its place: what passes under a finger meanwhile isn't what the finger aimed at. */
  noteWindowMoving(window: Node): void {
    this.coming.add(window);
  }

  noteWindowArrived(window: Node): void {
    this.coming.delete(window);
  }

  /**
   * This page has taken the screen, which is no surprise: the player has seen it come. But whoever taps on at
   * one place has asked for it, not for what lies there.
   */
  notePageTurned(page: Node): void {
    this.surprises.delete(page);
    this.turnedAt = clock.time;
  }

  /** Whether a finger taps on at this point, so that it has not looked at what is there now. */
  wasJustTapped(point: Point): boolean {
    return this.tapsAt(point).some((tap) => isRecent(tap, PAUSE));
  }

  /** The same for a place that only the host watches, so that `isStray` is never asked. */
  wasJustTappedWithin({ x, y, width, height }: Rect): boolean {
    const size = { width: width + 2 * REACH, height: height + 2 * REACH };
    const near = { x: x - REACH, y: y - REACH, ...size };
    return this.taps.some(
      (tap) => isRecent(tap, PAUSE) && rectContains(near, tap.point.x, tap.point.y),
    );
  }

  /** Whether a button was clicked at this point a moment ago: what lies there now is new to the finger. */
  wasJustClicked(point: Point): boolean {
    return this.tapsAt(point).some(({ hasClicked }) => hasClicked);
  }

  /** The button that is being clicked gets another meaning, as if another took its place. */
  noteButtonChanged(): void {
    this.target = null;
  }

  /** For touches that the game makes where the player was told to tap: those are meant. */
  runIntendedTouch(touch: () => void): void {
    this.isVouched = true;
    touch();
    this.isVouched = false;
  }

  /** Whether what a node shows has come up by itself only now. Without `mustBeSeen` that goes for windows. */
  isTooNewToTap(shown: Node, mustBeSeen = false): boolean {
    for (let node: Node | null = shown; node; node = node.parent) {
      const surprise = this.surprises.get(node);
      if (!surprise || !(mustBeSeen || surprise.isWindow)) continue;
      const wait = mustBeSeen && !surprise.isAwaited ? GLANCE_SECONDS : REACTION;
      if (clock.now - surprise.seenSince >= wait) continue;
      if (isWithin(surprise.time, wait)) return true;
    }
    return false;
  }

  // ---- for engine files only ----

  /** A frame begins. What came up before the last one is on the screen by now, however long it took to draw. */
  noteFrame(): void {
    const { fresh, drawn } = this;
    for (const surprise of drawn) surprise.seenSince = clock.now;
    drawn.length = 0;
    this.drawn = fresh;
    this.fresh = drawn;
  }

  /** Asked once for each tap. */
  isStray(button: Button, point: Point): boolean {
    if (this.isVouched) return false;
    const { deliberate, node } = button;
    const here = this.tapsAt(point);
    const others = here.filter((tap) => tap.button !== button);
    const wait =
      deliberate || isWithin(this.turnedAt, GLANCE_SECONDS) ? GLANCE_SECONDS : DOUBLE_TAP_SECONDS;
    const isReplaced = others.some(
      (tap) =>
        (tap.hasClicked && isRecent(tap, wait)) ||
        (tap.hasClosed && isRecent(tap, DOUBLE_TAP_SECONDS)),
    );
    const tapsOn = others.some((tap) => isRecent(tap, PAUSE));
    const isAtPlay = here.length > 0 && here.every((tap) => !tap.button && !tap.hasClicked);
    const isUnseen = this.isTooNewToTap(node, deliberate || isAtPlay);
    const isBlind = isReplaced || isUnseen || (deliberate && (tapsOn || this.isStillMoving(node)));
    this.target = isBlind ? null : button;
    const isDouble = here.some((tap) => tap.hasClicked && isRecent(tap, PAUSE));
    return isBlind || (deliberate && isDouble);
  }

  /** Before anything hears of a finger that comes down or is lifted. */
  noteFinger(): void {
    this.touchedAt = clock.time;
  }

  /** Of each finger that was lifted, after it has clicked. */
  noteTouch(start: Point, end: Point): void {
    const { target: button, isAnsweringTap: hasClicked, hasClosed } = this;
    this.target = null;
    this.hasClosed = false;
    this.taps = this.taps.filter((tap) => isRecent(tap, GLANCE_SECONDS));
    // Who has dragged a list may tap on it at once.
    if (distance(start, end) >= REACH) return;
    this.taps.push({ point: { ...start }, time: clock.now, button, hasClicked, hasClosed });
  }

  private isStillMoving(shown: Node): boolean {
    for (let node: Node | null = shown; node; node = node.parent) {
      if (this.coming.has(node)) return true;
    }
    return false;
  }

  private tapsAt(point: Point): Tap[] {
    return this.taps.filter(
      (tap) => distance(tap.point, point) < REACH && isRecent(tap, GLANCE_SECONDS),
    );
  }
}

const isWithin = (time: number, seconds: number): boolean => clock.time - time < seconds;
const isRecent = ({ time }: Tap, seconds: number): boolean => clock.now - time < seconds;

export const strayTaps = new StrayTaps();
