import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { clock, faults, guarded, registered, timers } from '../../engine';
import { isBeginner, isTabGuideDue } from '../../guide/guide-gates';
import { PlayerPrefs } from '../../player/player-prefs';
import { currentObstacles, isPageCovered, obstacles } from '../../rooms/screen-obstacles';
import { ViewManager } from '../../ui';
import { ViewAction } from '../../ui/view-watchers';
import { isInMainRoomOrBoard } from '../pages';
import { newcomerOffers } from './newcomer-offers';
import { PlayerRest } from './player-rest';
import { causedByPlayer, type PopupName, popupOrder } from './popup-order';
import { popupHooks, popups } from './ports';
import type { PopupTask, Urgency } from './show-view-task';

/** Seconds between two looks for a moment, and so between two windows. */
const CHECK_INTERVAL = 0.2;
/** Seconds without a touch before anything comes: never between two taps. */
const REST_BEFORE_POPUP = 0.9;
/** Seconds without a touch or a pop-up that make a pause in the play. */
const REST_BEFORE_NEWS = 4;
/** Seconds of play from one piece of news to the next: news must not meet the player at each return. */
const NEWS_INTERVAL = 120;
/** Seconds until what did not come is tried again. */
const RETRY_DELAY = 60;

/** The most urgent first. */
const urgencies: readonly Urgency[] = ['owed', 'news', 'offer'];

/** Why something doesn't come, in plain words. Whoever needs only the first is spared the costly ones. */
type Reasons = Generator<string, void>;

/**
 * Decides what comes up by itself, and when. Features hand in requests; what can't come now waits, and
 * one thing is shown at a time.
 */
@registered('PopupJudge')
export class PopupJudge extends BaseController {
  /** What the player sees, or is about to see. */
  showing: PopupName | null = null;

  /** What has been asked for. */
  private readonly requested = new Set<PopupName>();
  /** What the start or a new level asked for. */
  private welcomeNames: readonly PopupName[] = [];
  /** When those may come that did not come before, or came a short while ago. */
  private readonly waitsUntil = new Map<PopupName, number>();
  private isBusy = false;
  /** When the player was done with the last pop-up, and with the last news or offer. */
  private lastPopup = Number.NEGATIVE_INFINITY;
  private lastNews = Number.NEGATIVE_INFINITY;
  private readonly rest = new PlayerRest(this.scope, () => this.showing !== null);

  /** In vain where there is no screen, and for what the player is looking at already. */
  static request(...names: readonly PopupName[]): void {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return;
    for (const name of names) if (!popups[name]?.window?.isViewVisible) judge.requested.add(name);
  }

  /** The game has just opened, or a new level has come: the first news of it is welcome at once. */
  static requestAsWelcome(...names: readonly PopupName[]): void {
    const judge = Entry.require(PopupJudge);
    judge.welcomeNames = names;
    judge.rest.hasBegunNothing = true;
    PopupJudge.request(...names);
  }

  /** All that keeps it from coming now, in plain words; null for what is there or about to come. */
  static whyNotShown(name: PopupName): string | null {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return 'there is no screen';
    if (judge.showing === name) return null;
    const end = reasonToDrop(name);
    if (end) return end;
    const reasons = [...judge.reasonsAgainstAll(), ...judge.reasonsAgainst(name)];
    if (!judge.requested.has(name)) reasons.push('nobody has asked for it');
    if (reasons.length > 0) return reasons.join(', ');
    const next = judge.choosePopup();
    return next === name ? null : `${next} comes first`;
  }

  /** For a lesson: it is not to begin before the window that tells what it is about. */
  static canStillCome(name: PopupName): boolean {
    return isDue(name);
  }

  /** For what a page brings by itself: it lies over nothing, and takes no tap that was meant for the page. */
  get canPageInterrupt(): boolean {
    const isFree = !isPageCovered() && !obstacles['the game waits for a reply']();
    return this.showing === null && this.isPlayerResting && isFree;
  }

  private get isPlayerResting(): boolean {
    return this.rest.seconds >= REST_BEFORE_POPUP;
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
    // Nobody rests under a video or a payment: what it gives is to be seen arriving.
    if (obstacles['a video or a payment covers the game']()) this.rest.restart();
    const name = this.isBusy ? undefined : this.choosePopup();
    const task = name && popups[name];
    if (task) void this.loadAndShow(name, task);
  }

  /** What may come now: the most urgent, and of those the first in the order. */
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
    // A new level has an order of its own, until the player goes on.
    const order = this.rest.hasBegunNothing
      ? new Set([...this.welcomeNames, ...popupOrder])
      : popupOrder;
    const waiting = [...order].filter((name) => this.requested.has(name));
    return urgencies.flatMap((urgency) =>
      waiting.filter((name) => (popups[name]?.urgency ?? 'owed') === urgency),
    );
  }

  /** What keeps everything from coming now. */
  private *reasonsAgainstAll(): Reasons {
    if (this.showing) yield `${this.showing} is there`;
    if (!this.isPlayerResting) yield 'the player has just touched the screen';
    yield* currentObstacles();
  }

  /** What keeps this one waiting. */
  private *reasonsAgainst(name: PopupName): Reasons {
    const { urgency = 'owed', skipsGuideGates } = popups[name] ?? {};
    const isNews = urgency !== 'owed';
    if (isNews && !this.rest.hasBegunNothing) {
      const pause = Math.min(this.rest.seconds, clock.time - this.lastPopup);
      if (pause < REST_BEFORE_NEWS) yield 'the player is busy';
      if (clock.time - this.lastNews < NEWS_INTERVAL) yield 'other news came a short while ago';
    }
    if (isNews && !isInMainRoomOrBoard()) yield 'the player is not at home';
    if ((isNews || !causedByPlayer.includes(name)) && popupHooks.cantPopup.some()) {
      yield 'a timed shift goes on';
    }
    if (clock.time < (this.waitsUntil.get(name) ?? 0)) {
      yield 'it came, or failed to come, a short while ago';
    }
    if (!skipsGuideGates && isTabGuideDue()) yield 'a new tab is to be shown';
    const fits = askTask(name, 'fits');
    if (fits === undefined) this.waitsUntil.set(name, clock.time + RETRY_DELAY);
    if (!fits) yield 'it belongs elsewhere';
  }

  private async loadAndShow(name: PopupName, task: PopupTask): Promise<void> {
    this.isBusy = true;
    try {
      // A window on its way would either block the player, or arrive in the middle of a drag.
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
    const distance = popups[name]?.distance;
    if (distance) this.waitsUntil.set(name, clock.time + distance);
  }
}

const providedNames = () => Object.keys(popups) as PopupName[];
const seenTimeKey = (name: PopupName): string => `popup.${name}`;

const isEmpty = (reasons: Reasons): boolean => reasons.next().done === true;
const isDue = (name: PopupName): boolean => reasonToDrop(name) === null;

/** Why a request for it is dropped, if it is. */
function reasonToDrop(name: PopupName): string | null {
  const task = popups[name];
  if (!task) return 'no feature brings it';
  if (isBeginner() && !task.skipsGuideGates) return 'beginners are spared it';
  if (wasSeen(name, task)) return 'the player has seen it';
  if (task.urgency === 'offer' && newcomerOffers.areUsedUp()) {
    return 'a newcomer has had enough offers today';
  }
  return askTask(name, 'predicate') ? null : 'there is no reason for it';
}

function wasSeen(name: PopupName, { every }: PopupTask): boolean {
  if (!every) return false;
  const last = PlayerPrefs.getInt(seenTimeKey(name), 0);
  return every === 'day' ? TickManager.isTimeToday(last) : TickManager.timestamp - last < every;
}

/** Undefined, and so no, from one that fails to answer: it keeps nothing from the others. */
function askTask(name: PopupName, question: 'predicate' | 'fits'): boolean | undefined {
  let answer: boolean | undefined;
  guarded(name, () => {
    answer = popups[name]?.[question]?.() ?? true;
  });
  return answer;
}
