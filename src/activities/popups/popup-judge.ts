import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { callSafely, clock, faults, registered, timers } from '../../engine';
import { isBeginner, isTabGuideDue } from '../../guide/guide-gates';
import { PlayerPrefs } from '../../player/player-prefs';
import { isPageCovered, popupObstacles, reasonsAgainstPopups } from '../../rooms/screen-obstacles';
import { ViewManager } from '../../ui';
import { ViewAction } from '../../ui/view-watchers';
import { isInMainRoomOrBoard } from '../pages';
import { newcomerOffers } from './newcomer-offers';
import { PlayerRest } from './player-idle-time';
import { causedByPlayer, type PopupName, popupOrder } from './popup-order';
import { popupHooks, popups } from './ports';
import type { PopupTask, Urgency } from './show-view-task';

/**
 * Seconds from one check for a possible pop-up to the next, and so the least time between two
 * pop-ups.
 */
const CHECK_INTERVAL = 0.2;
/** Seconds without a touch before any pop-up opens, so that no pop-up comes between two taps. */
const REST_BEFORE_POPUP = 0.9;
/**
 * Seconds without a touch or a pop-up after which a pop-up with news or an offer may open. So it
 * waits for a pause in the play.
 */
const REST_BEFORE_NEWS = 4;
/**
 * Seconds of play between two pop-ups with news or offers, so that the player doesn't meet one at
 * each return to the game.
 */
const NEWS_INTERVAL = 120;
/** Seconds until a pop-up that failed to open is tried again. */
const RETRY_DELAY = 60;

/** All urgencies, the most urgent first. */
const urgencies: readonly Urgency[] = ['owed', 'news', 'offer'];

/**
 * The reasons why a pop-up doesn't open, in plain words. They are generated one by one, because
 * some checks are slow and most callers need only the first reason.
 */
type Reasons = Generator<string, void>;

/**
 * Decides which pop-ups open, and when. Features request them. Requests that don't fit now wait,
 * and only one pop-up opens at a time.
 */
@registered('PopupJudge')
export class PopupJudge extends BaseController {
  /** The pop-up that the player sees, or is about to see. */
  showing: PopupName | null = null;

  /** The pop-ups that were requested and are still waiting. */
  private readonly requested = new Set<PopupName>();
  /** The pop-ups that were requested for the start of the game or for a new level. */
  private welcomeNames: readonly PopupName[] = [];
  /**
   * The time until which a pop-up must wait, because it failed to open or was shown a short while
   * ago.
   */
  private readonly waitsUntil = new Map<PopupName, number>();
  private isBusy = false;
  /** When the last pop-up of any kind closed, and the last one with news or an offer. */
  private lastPopup = Number.NEGATIVE_INFINITY;
  private lastNews = Number.NEGATIVE_INFINITY;
  private readonly rest = new PlayerRest(this.scope, () => this.showing !== null);

  /**
   * Requests pop-ups. Does nothing if the game runs without screens, or for a window that is
   * already open.
   */
  static request(...names: readonly PopupName[]): void {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return;
    for (const name of names) if (!popups[name]?.window?.isViewVisible) judge.requested.add(name);
  }

  /**
   * Requests pop-ups for the start of the game or for a new level. The first pop-up with news or an
   * offer needn't wait for a pause, unless the player has already begun to play.
   */
  static requestWelcomePopups(...names: readonly PopupName[]): void {
    const judge = Entry.require(PopupJudge);
    judge.welcomeNames = names;
    judge.rest.hasBegunNothing = true;
    PopupJudge.request(...names);
  }

  /**
   * Returns all reasons why a pop-up doesn't open now, in plain words. Returns null if it is open
   * or about to open.
   */
  static whyNotShown(name: PopupName): string | null {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return 'the game runs without screens';
    if (judge.showing === name) return null;
    const end = reasonToDrop(name);
    if (end) return end;
    const reasons = [...judge.reasonsAgainstAll(), ...judge.reasonsAgainst(name)];
    if (!judge.requested.has(name)) reasons.push('no feature has requested it');
    if (reasons.length > 0) return reasons.join(', ');
    const next = judge.choosePopup();
    return next === name ? null : `${next} comes first`;
  }

  /**
   * Returns whether this pop-up still has a reason to open. A tutorial that follows a pop-up waits
   * while this is true.
   */
  static isStillDue(name: PopupName): boolean {
    return isDue(name);
  }

  /**
   * Whether a page may show something by itself now: nothing covers the page or is about to cover
   * it, the game isn't waiting for a reply, and the player isn't about to tap on the page.
   */
  get isPageIdle(): boolean {
    const isFree = !isPageCovered() && !popupObstacles['the game waits for a reply']();
    return this.showing === null && this.isPlayerResting && isFree;
  }

  private get isPlayerResting(): boolean {
    return this.rest.secondsWithoutTouch >= REST_BEFORE_POPUP;
  }

  protected override onInit(): void {
    const loop = timers.loop(CHECK_INTERVAL, CHECK_INTERVAL, () => this.showNextIfPossible());
    this.scope.defer(() => timers.cancel(loop));
    Entry.require(ViewManager).interpolate({
      canDealWithViewController: () => true,
      executeWithViewAction: (window, action) => {
        const seen = providedNames().filter((name) => popups[name]?.window === window);
        for (const name of seen) this.postponeNext(name);
        if (action === ViewAction.Show) for (const name of seen) this.requested.delete(name);
      },
    });
  }

  private showNextIfPossible(): void {
    // A video or a payment doesn't count as a rest, because the player should first see its rewards
    // arrive.
    if (popupObstacles['a video or a payment covers the game']()) this.rest.countFromNow();
    const name = this.isBusy ? undefined : this.choosePopup();
    const task = name && popups[name];
    if (task) void this.loadAndShow(name, task);
  }

  /**
   * Returns the most urgent pop-up that may open now; among equally urgent ones, the first in the
   * order. Requests that come before it but no longer have a reason are dropped.
   */
  private choosePopup(): PopupName | undefined {
    if (this.requested.size === 0 || !isEmpty(this.reasonsAgainstAll())) return undefined;
    for (const name of this.requestedInOrder()) {
      if (!isEmpty(this.reasonsAgainst(name))) continue;
      if (isDue(name)) return name;
      this.requested.delete(name);
    }
    return undefined;
  }

  private requestedInOrder(): PopupName[] {
    // The pop-ups for a new level have an order of their own, which counts until the player
    // continues to play.
    const order = this.rest.hasBegunNothing
      ? new Set([...this.welcomeNames, ...popupOrder])
      : popupOrder;
    const waiting = [...order].filter((name) => this.requested.has(name));
    return urgencies.flatMap((urgency) =>
      waiting.filter((name) => (popups[name]?.urgency ?? 'owed') === urgency),
    );
  }

  /** Returns the reasons why no pop-up at all may open now. */
  private *reasonsAgainstAll(): Reasons {
    if (this.showing) yield `${this.showing} is open`;
    if (!this.isPlayerResting) yield 'the player has just touched the screen';
    yield* reasonsAgainstPopups();
  }

  /** Returns the reasons why this pop-up must wait. */
  private *reasonsAgainst(name: PopupName): Reasons {
    const { urgency = 'owed', opensForBeginners } = popups[name] ?? {};
    const isNews = urgency !== 'owed';
    if (isNews && !this.rest.hasBegunNothing) {
      const pause = Math.min(this.rest.secondsWithoutTouch, clock.time - this.lastPopup);
      if (pause < REST_BEFORE_NEWS) yield 'it waits for a pause in the play';
      if (clock.time - this.lastNews < NEWS_INTERVAL)
        yield 'other news was shown a short while ago';
    }
    if (isNews && !isInMainRoomOrBoard())
      yield "the player is neither in the main game's room nor at its boards";
    if ((isNews || !causedByPlayer.includes(name)) && popupHooks.cantPopup.some()) {
      yield 'the player must not be interrupted, as during a timed shift';
    }
    if (clock.time < (this.waitsUntil.get(name) ?? 0)) {
      yield 'it was shown, or failed to open, a short while ago';
    }
    if (!opensForBeginners && isTabGuideDue()) yield 'the guide to a new tab comes first';
    const fits = askTask(name, 'fits');
    if (fits === undefined) this.waitsUntil.set(name, clock.time + RETRY_DELAY);
    if (!fits) yield 'it belongs to another page';
  }

  private async loadAndShow(name: PopupName, task: PopupTask): Promise<void> {
    this.isBusy = true;
    try {
      // Files are loaded first, because a window that is still loading would either block the
      // player or appear in the middle of a drag.
      const isLoaded = (await task.preload?.()) ?? true;
      const hasGameEnded = Entry.getController(PopupJudge) !== this;
      if (hasGameEnded) return;
      if (!isLoaded) this.waitsUntil.set(name, clock.time + RETRY_DELAY);
      else if (this.choosePopup() === name) await this.show(name, task);
    } catch (error) {
      faults.report(error, name);
      this.requested.delete(name);
    }
    this.isBusy = false;
  }

  private async show(name: PopupName, task: PopupTask): Promise<void> {
    let isSeen = false;
    this.requested.delete(name);
    this.showing = name;
    try {
      await task.execute(() => {
        isSeen = true;
        if (task.urgency === 'offer') newcomerOffers.countOffer();
        if (task.every) PlayerPrefs.setInt(seenTimeKey(name), TickManager.timestamp);
      });
    } finally {
      this.showing = null;
      this.lastPopup = clock.time;
      if (isSeen) this.postponeNext(name);
      if (isSeen && task.urgency !== 'owed') {
        this.lastNews = clock.time;
        this.rest.hasBegunNothing = false;
      }
    }
    if (isSeen) return;
    this.waitsUntil.set(name, clock.time + RETRY_DELAY);
    PopupJudge.request(name);
  }

  private postponeNext(name: PopupName): void {
    const seconds = popups[name]?.secondsBetweenShowings;
    if (seconds) this.waitsUntil.set(name, clock.time + seconds);
  }
}

const providedNames = () => Object.keys(popups) as PopupName[];
const seenTimeKey = (name: PopupName): string => `popup.${name}`;

const isEmpty = (reasons: Reasons): boolean => reasons.next().done === true;
const isDue = (name: PopupName): boolean => reasonToDrop(name) === null;

function reasonToDrop(name: PopupName): string | null {
  const task = popups[name];
  if (!task) return 'no feature provides it';
  if (isBeginner() && !task.opensForBeginners) return "beginners don't get it";
  if (wasSeen(name, task)) return 'the player has seen it';
  if (task.urgency === 'offer' && newcomerOffers.areUsedUp()) {
    return 'a new player has had enough offers today';
  }
  return askTask(name, 'predicate') ? null : 'there is no reason for it';
}

function wasSeen(name: PopupName, { every }: PopupTask): boolean {
  if (!every) return false;
  const last = PlayerPrefs.getInt(seenTimeKey(name), 0);
  return every === 'day' ? TickManager.isTimeToday(last) : TickManager.timestamp - last < every;
}

/**
 * Asks a task whether there is a reason for it (`predicate`) or whether it fits the page (`fits`).
 * If that throws an error, the result is undefined, which counts as no, and other pop-ups aren't
 * affected.
 */
function askTask(name: PopupName, question: 'predicate' | 'fits'): boolean | undefined {
  let answer: boolean | undefined;
  callSafely(name, () => {
    answer = popups[name]?.[question]?.() ?? true;
  });
  return answer;
}
