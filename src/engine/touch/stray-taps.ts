import { distance, type Point, type Rect, rectContains } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { Button } from '../ui/button';

/** In design units. A thumb that keeps tapping comes down again within this distance. */
const REACH = 40;
/** Time within which the second half of a double tap follows the first. */
export const DOUBLE_TAP_SECONDS = 0.35;
/** Seconds. A player who taps again sooner hasn't looked at what is under the finger now. */
const PAUSE = 0.48;
/** Time that a player needs to see what has appeared. */
export const GLANCE_SECONDS = 0.8;
/** Seconds after something new has appeared. A tap within this time was already on its way. */
const REACTION = 0.25;

interface Tap {
  readonly point: Readonly<Point>;
  readonly time: number;
  /** The button for which the tap was meant. Null if the tap was stray or has hit no button. */
  readonly button: Button | null;
  readonly hasClicked: boolean;
  readonly hasClosed: boolean;
}

/** Something that has appeared by itself, or later than expected after a tap. */
interface Surprise {
  readonly isWindow: boolean;
  /** Whether the player has asked for it by a tap, and so recognises it without a closer look. */
  readonly isAwaited: boolean;
  /** In seconds of the frame clock, which runs slowly if frames are long. */
  readonly time: number;
  /** Real time since which it has been visible on the screen. */
  seenSince: number;
}

/**
 * Decides whether a tap was meant for the button that it hits. Players keep tapping where one tap
 * is enough, and windows appear under their fingers. These are the rules:
 * - No button accepts the second half of a double tap whose first half has clicked another button.
 *   If the first half has turned the page, this applies even to a slow double tap.
 * - No button accepts the second half of a double tap that has closed a window without hitting a
 *   button. Any later tap there counts: a longer wait would take more taps away from players who
 *   buy again, or continue, than it would save.
 * - No button accepts a tap while its window is only just appearing. The wait is longer if the
 *   thumb was already tapping there.
 * - A `deliberate` button accepts no tap of a finger that keeps tapping at one place and began with
 *   something else. It also accepts none before the player can have seen what appeared there, nor
 *   while its window is still moving to its place.
 * - A double tap on a `deliberate` button counts only once.
 */
class StrayTaps {
  /** The taps of about the last second. */
  private taps: Tap[] = [];
  /** The button that is hit by the finger that is being lifted. */
  private target: Button | null = null;
  private isVouched = false;
  private clickedAt = Number.NEGATIVE_INFINITY;
  private touchedAt = Number.NEGATIVE_INFINITY;
  private turnedAt = Number.NEGATIVE_INFINITY;
  /** Whether the touch that is being handled has closed a window. */
  private hasClosed = false;
  private readonly surprises = new WeakMap<Node, Surprise>();
  private readonly coming = new WeakSet<Node>();
  /** Surprises since the current frame began. `drawn` contains those of the frame before. */
  private fresh: Surprise[] = [];
  private drawn: Surprise[] = [];

  /** Whether everything that happens now is the answer to a click, and so no surprise. */
  get isAnsweringTap(): boolean {
    return this.clickedAt === clock.time;
  }

  /** Called when a button clicks, or when something else answers a tap like a button. */
  noteClick(): void {
    this.clickedAt = clock.time;
  }

  /**
   * Shows something for which the player has clicked, but which had to load first. It then counts
   * as an answer to that click.
   */
  showAsAnswer<T>(show: () => T): T {
    const { clickedAt } = this;
    this.clickedAt = clock.time;
    const shown = show();
    this.clickedAt = clickedAt;
    return shown;
  }

  /**
   * Whether everything that happens now is caused by a finger that comes down or is lifted. This
   * finger isn't on its way to anything else.
   */
  get isHandlingTouch(): boolean {
    return this.touchedAt === clock.time;
  }

  /**
   * Called when a node shows something that has appeared by itself. `isWindow` means that it covers
   * what was there before; `isAwaited`, that the player has tapped for it.
   */
  noteSurprise(node: Node, isWindow = false, isAwaited = false): void {
    const { time } = clock;
    const surprise = { isWindow, isAwaited, time, seenSince: Number.POSITIVE_INFINITY };
    this.surprises.set(node, surprise);
    this.fresh.push(surprise);
  }

  /**
   * Called when a window closes, even by a tap that hits no button. Whatever was below it is new to
   * the finger that has closed it.
   */
  noteWindowClosed(): void {
    if (this.isHandlingTouch) this.hasClosed = true;
  }

  /**
   * Called when a window begins to move to its place. A button that passes under a finger meanwhile
   * isn't what the finger aimed at.
   */
  noteWindowMoving(window: Node): void {
    this.coming.add(window);
  }

  noteWindowStopped(window: Node): void {
    this.coming.delete(window);
  }

  /**
   * Called when a page has taken the screen. That is no surprise, because the player has seen it
   * happen. But a player who keeps tapping at one place has asked for the page, and not for the
   * button that is there now.
   */
  notePageTurned(page: Node): void {
    this.surprises.delete(page);
    this.turnedAt = clock.time;
  }

  /**
   * Whether the player has tapped at this point so recently that nobody can have looked at what is
   * there now.
   */
  wasJustTapped(point: Point): boolean {
    return this.recentTapsNear(point).some((tap) => isRecent(tap, PAUSE));
  }

  /**
   * Whether the player has tapped in or near this rectangle so recently that nobody can have looked
   * at what is there now. Needed where only the host watches for taps, so that
   * `noteTapAndCheckStray` is never called.
   */
  wasJustTappedWithin({ x, y, width, height }: Rect): boolean {
    const size = { width: width + 2 * REACH, height: height + 2 * REACH };
    const near = { x: x - REACH, y: y - REACH, ...size };
    return this.taps.some(
      (tap) => isRecent(tap, PAUSE) && rectContains(near, tap.point.x, tap.point.y),
    );
  }

  /**
   * Whether a button was clicked at this point a moment ago. Whatever is there now is new to the
   * finger.
   */
  wasButtonJustClicked(point: Point): boolean {
    return this.recentTapsNear(point).some(({ hasClicked }) => hasClicked);
  }

  /**
   * Called when the button that is being clicked changes its meaning, as if another button took its
   * place.
   */
  noteButtonReplaced(): void {
    this.target = null;
  }

  /**
   * Runs a touch that the game itself makes where the player was told to tap. Such a touch is never
   * stray.
   */
  runUnchecked(touch: () => void): void {
    this.isVouched = true;
    touch();
    this.isVouched = false;
  }

  /**
   * Whether the node shows something that appeared by itself so recently that a tap can't be meant
   * for it. Without `mustBeSeen`, only windows count, and the time is shorter.
   */
  isTooNewToTap(shown: Node, mustBeSeen = false): boolean {
    for (let node: Node | null = shown; node; node = node.parent) {
      const surprise = this.surprises.get(node);
      if (!surprise || !(mustBeSeen || surprise.isWindow)) continue;
      const wait = mustBeSeen && !surprise.isAwaited ? GLANCE_SECONDS : REACTION;
      if (clock.realSeconds - surprise.seenSince >= wait) continue;
      if (isWithin(surprise.time, wait)) return true;
    }
    return false;
  }

  // ---- for engine files only ----

  /**
   * Called when a frame begins. Whatever appeared before the previous frame is visible by now,
   * however long it took to draw.
   */
  noteFrameBegan(): void {
    const { fresh, drawn } = this;
    for (const surprise of drawn) surprise.seenSince = clock.realSeconds;
    drawn.length = 0;
    this.drawn = fresh;
    this.fresh = drawn;
  }

  /**
   * Whether a tap wasn't meant for this button. Must be called once for each tap, because it also
   * remembers the button that was hit.
   */
  noteTapAndCheckStray(button: Button, point: Point): boolean {
    if (this.isVouched) return false;
    const { deliberate, node } = button;
    const here = this.recentTapsNear(point);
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
    const isBlind =
      isReplaced || isUnseen || (deliberate && (tapsOn || this.isInMovingWindow(node)));
    this.target = isBlind ? null : button;
    const isDouble = here.some((tap) => tap.hasClicked && isRecent(tap, PAUSE));
    return isBlind || (deliberate && isDouble);
  }

  /** Called when a finger comes down or is lifted, before any listener is notified. */
  noteFingerDownOrUp(): void {
    this.touchedAt = clock.time;
  }

  /** Called for each finger that was lifted, after it has clicked. */
  noteTouchEnd(start: Point, end: Point): void {
    const { target: button, isAnsweringTap: hasClicked, hasClosed } = this;
    this.target = null;
    this.hasClosed = false;
    this.taps = this.taps.filter((tap) => isRecent(tap, GLANCE_SECONDS));
    // A player who has dragged a list may tap on it at once.
    if (distance(start, end) >= REACH) return;
    this.taps.push({ point: { ...start }, time: clock.realSeconds, button, hasClicked, hasClosed });
  }

  private isInMovingWindow(shown: Node): boolean {
    for (let node: Node | null = shown; node; node = node.parent) {
      if (this.coming.has(node)) return true;
    }
    return false;
  }

  private recentTapsNear(point: Point): Tap[] {
    return this.taps.filter(
      (tap) => distance(tap.point, point) < REACH && isRecent(tap, GLANCE_SECONDS),
    );
  }
}

const isWithin = (time: number, seconds: number): boolean => clock.time - time < seconds;
const isRecent = ({ time }: Tap, seconds: number): boolean => clock.realSeconds - time < seconds;

export const strayTaps = new StrayTaps();
