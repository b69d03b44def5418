import { distance, type Point, type Rect, rectContains } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { Button } from '../ui/button';

/** A thumb that taps the same place again lands within this distance, in design units. */
const REACH = 40;
/** Time within which the second half of a double tap follows the first. */
export const DOUBLE_TAP_SECONDS = 0.35;
/**
 * Shortest pause between two taps, in seconds, in which a player can look at what is under the
 * finger now.
 */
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
  /** Whether the player has tapped to get this, and so recognises it without a closer look. */
  readonly isAwaited: boolean;
  /** When this appeared, in seconds of the frame clock, which runs slowly if frames are long. */
  readonly time: number;
  /** Real time at which this became visible on the screen. */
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
  /** The button under the finger that is being lifted. */
  private target: Button | null = null;
  private isVouched = false;
  private clickedAt = Number.NEGATIVE_INFINITY;
  private touchedAt = Number.NEGATIVE_INFINITY;
  private turnedAt = Number.NEGATIVE_INFINITY;
  /** Whether the touch that is being handled has closed a window. */
  private hasClosed = false;
  private readonly surprises = new WeakMap<Node, Surprise>();
  private readonly coming = new WeakSet<Node>();
  /**
   * Surprises (nodes that appeared when the player didn't expect them) since the current frame
   * began. `drawn` contains those of the frame before.
   */
  private fresh: Surprise[] = [];
  private drawn: Surprise[] = [];

  /**
   * Whether the player has just clicked something. Whatever appears now is the answer to that
   * click, so it can't surprise the player.
   */
  get isHandlingClick(): boolean {
    return this.clickedAt === clock.time;
  }

  /** Called when a button was clicked, or when a tap on something else had an effect. */
  noteClick(): void {
    this.clickedAt = clock.time;
  }

  /**
   * Calls `show`, which shows something late in response to a click, for example because it had to
   * load first. It counts as the answer to that click, so it isn't treated as a surprise.
   */
  showAsAnswer<T>(show: () => T): T {
    const { clickedAt } = this;
    this.clickedAt = clock.time;
    const shown = show();
    this.clickedAt = clickedAt;
    return shown;
  }

  /**
   * Whether the code that runs now responds to a finger that has just come down or been lifted.
   * This finger can't already be on its way to something else.
   */
  get isHandlingTouch(): boolean {
    return this.touchedAt === clock.time;
  }

  /**
   * Called when a node appears at a moment that the player can't foresee. `isWindow` means that it
   * covers what was there before; `isAwaited`, that the player had tapped for it and was waiting.
   */
  noteSurprise(node: Node, isWindow = false, isAwaited = false): void {
    const { time } = clock;
    const surprise = { isWindow, isAwaited, time, seenSince: Number.POSITIVE_INFINITY };
    this.surprises.set(node, surprise);
    this.fresh.push(surprise);
  }

  /**
   * Called when a window closes, even if the tap that closed it hit no button. The player hasn't
   * seen yet what was below the window, so another tap at that place may be a mistake.
   */
  noteWindowClosed(): void {
    if (this.isHandlingTouch) this.hasClosed = true;
  }

  /**
   * Called when a window begins to move to its place, and when it has stopped. A button that passes
   * under a finger meanwhile isn't what the finger aimed at.
   */
  noteWindowMoving(window: Node, isMoving: boolean): void {
    if (isMoving) this.coming.add(window);
    else this.coming.delete(window);
  }

  /**
   * Called when another page has filled the screen. The page doesn't count as a surprise, because
   * the player has seen it arrive. But if the player keeps tapping at the same place, these taps
   * were meant to open the page, not to press the button that is there now.
   */
  notePageTurned(page: Node): void {
    this.surprises.delete(page);
    this.turnedAt = clock.time;
  }

  /**
   * Whether the player has tapped at this point so recently that they can't have looked at what is
   * there now.
   */
  wasJustTapped(point: Point): boolean {
    return this.recentTapsNear(point).some((tap) => isRecent(tap, PAUSE));
  }

  /**
   * Whether the player has tapped in or near this rectangle so recently that nobody can have looked
   * at what is there now. Needed, for example, for a button that the host draws, because
   * `noteTapAndCheckStray` is never called for it.
   */
  wasJustTappedWithin({ x, y, width, height }: Rect): boolean {
    const size = { width: width + 2 * REACH, height: height + 2 * REACH };
    const near = { x: x - REACH, y: y - REACH, ...size };
    return this.taps.some(
      (tap) => isRecent(tap, PAUSE) && rectContains(near, tap.point.x, tap.point.y),
    );
  }

  /**
   * Whether a button was clicked near this point a moment ago. If something else is there now,
   * another tap is probably still meant for the button.
   */
  wasButtonJustClicked(point: Point): boolean {
    return this.recentTapsNear(point).some(({ hasClicked }) => hasClicked);
  }

  /**
   * Called when the button that is being clicked gets a new purpose. From then on it counts as
   * another button, so the second half of a double tap doesn't click it.
   */
  noteButtonReplaced(): void {
    this.target = null;
  }

  /**
   * Runs a touch that the game makes for the player, at a place where the player was told to tap.
   * Such a touch never counts as stray.
   */
  runUnchecked(touch: () => void): void {
    this.isVouched = true;
    touch();
    this.isVouched = false;
  }

  /**
   * Whether a tap can't be meant for this node, because the node or a parent appeared by itself
   * only a moment ago. Without `mustBeSeen`, only windows count, and the time is shorter.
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
   * Called when a frame begins. From then on, everything that appeared before the previous frame
   * counts as visible, however long that frame took to draw.
   */
  noteFrameBegan(): void {
    const { fresh, drawn } = this;
    for (const surprise of drawn) surprise.seenSince = clock.realSeconds;
    drawn.length = 0;
    this.drawn = fresh;
    this.fresh = drawn;
  }

  /**
   * Remembers a tap on this button, and returns whether the tap was probably meant for something
   * else. Must be called exactly once for each tap.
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

  /** Called for each lifted finger, after the buttons and other listeners have handled the tap. */
  noteTouchEnd(start: Point, end: Point): void {
    const { target: button, isHandlingClick: hasClicked, hasClosed } = this;
    this.target = null;
    this.hasClosed = false;
    this.taps = this.taps.filter((tap) => isRecent(tap, GLANCE_SECONDS));
    // Don't remember a drag as a tap: a player who has dragged a list may tap there at once.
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
