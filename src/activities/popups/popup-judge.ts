import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { clock, faults, guarded, registered, timers } from '../../engine';
import { isBeginner, isTabGuideDue } from '../../guide/guide-gates';
import { PlayerPrefs } from '../../player/player-prefs';
import { isPageCovered, obstacles, presentObstacles } from '../../rooms/screen-obstacles';
import { ViewManager } from '../../ui';
import { ViewAction } from '../../ui/view-watchers';
import { isAtHome } from '../pages';
import { newcomerOffers } from './newcomer-offers';
import { PlayerRest } from './player-rest';
import { answersToPlayer, type PopupName, popupOrder } from './popup-order';
import { popupHooks, popups } from './ports';
import type { PopupTask, Urgency } from './show-view-task';

/** Seconds between two looks for a moment, and so between two windows. */
const GLANCE = 0.2;
/** Seconds without a touch before anything comes: never between two taps. */
const BREATH = 0.9;
/** Seconds without a touch or a pop-up that make a pause in the play. */
const PAUSE = 4;
/** Seconds of play from one piece of news to the next: news must not meet the player at each return. */
const DISTANCE = 120;
/** Seconds until what did not come is tried again. */
const RETRY = 60;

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
  private readonly agenda = new Set<PopupName>();
  /** What the start or a new level asked for. */
  private welcomed: readonly PopupName[] = [];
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
    for (const name of names) if (!popups[name]?.window?.isViewVisible) judge.agenda.add(name);
  }

  /** The game has just opened, or a new level has come: the first news of it is welcome at once. */
  static welcome(...names: readonly PopupName[]): void {
    const judge = Entry.require(PopupJudge);
    judge.welcomed = names;
    judge.rest.isFresh = true;
    PopupJudge.request(...names);
  }

  /** All that keeps it from coming now, in plain words; null for what is there or about to come. */
  static whyNot(name: PopupName): string | null {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return 'there is no screen';
    if (judge.showing === name) return null;
    const end = endOf(name);
    if (end) return end;
    const reasons = [...judge.hindrances(), ...judge.delays(name)];
    if (!judge.agenda.has(name)) reasons.push('nobody has asked for it');
    if (reasons.length > 0) return reasons.join(', ');
    const next = judge.choose();
    return next === name ? null : `${next} comes first`;
  }

  /** For a lesson: it is not to begin before the window that tells what it is about. */
  static isToCome(name: PopupName): boolean {
    return isDue(name);
  }

  /** For what a page brings by itself: it lies over nothing, and takes no tap that was meant for the page. */
  get isPause(): boolean {
    const isFree = !isPageCovered() && !obstacles['the game waits for a reply']();
    return this.showing === null && this.isPlayerResting && isFree;
  }

  private get isPlayerResting(): boolean {
    return this.rest.seconds >= BREATH;
  }

  protected override onInit(): void {
    const loop = timers.loop(GLANCE, GLANCE, () => this.look());
    this.scope.defer(() => timers.cancel(loop));
    Entry.require(ViewManager).interpolate({
      canDealWithViewController: () => true,
      executeWithViewAction: (window, action) => {
        const seen = known().filter((name) => popups[name]?.window === window);
        for (const name of seen) this.keepDistance(name);
        if (action === ViewAction.Show) for (const name of seen) this.agenda.delete(name);
      },
    });
  }

  private look(): void {
    // Nobody rests under a video or a payment: what it gives is to be seen arriving.
    if (obstacles['a video or a payment covers the game']()) this.rest.restart();
    const name = this.isBusy ? undefined : this.choose();
    const task = name && popups[name];
    if (task) void this.bring(name, task);
  }

  /** What may come now: the most urgent, and of those the first in the order. */
  private choose(): PopupName | undefined {
    if (this.agenda.size === 0 || !isNone(this.hindrances())) return undefined;
    for (const name of this.inOrder()) {
      if (!isNone(this.delays(name))) continue;
      if (isDue(name)) return name;
      this.agenda.delete(name);
    }
    return undefined;
  }

  private inOrder(): PopupName[] {
    // A new level has an order of its own, until the player goes on.
    const order = this.rest.isFresh ? new Set([...this.welcomed, ...popupOrder]) : popupOrder;
    const waiting = [...order].filter((name) => this.agenda.has(name));
    return urgencies.flatMap((urgency) =>
      waiting.filter((name) => (popups[name]?.urgency ?? 'owed') === urgency),
    );
  }

  /** What keeps everything from coming now. */
  private *hindrances(): Reasons {
    if (this.showing) yield `${this.showing} is there`;
    if (!this.isPlayerResting) yield 'the player has just touched the screen';
    yield* presentObstacles();
  }

  /** What keeps this one waiting. */
  private *delays(name: PopupName): Reasons {
    const { urgency = 'owed', skipsGuideGates } = popups[name] ?? {};
    const isNews = urgency !== 'owed';
    if (isNews && !this.rest.isFresh) {
      const pause = Math.min(this.rest.seconds, clock.time - this.lastPopup);
      if (pause < PAUSE) yield 'the player is busy';
      if (clock.time - this.lastNews < DISTANCE) yield 'other news came a short while ago';
    }
    if (isNews && !isAtHome()) yield 'the player is not at home';
    if ((isNews || !answersToPlayer.includes(name)) && popupHooks.cantPopup.some()) {
      yield 'a timed shift goes on';
    }
    if (clock.time < (this.waitsUntil.get(name) ?? 0)) {
      yield 'it came, or failed to come, a short while ago';
    }
    if (!skipsGuideGates && isTabGuideDue()) yield 'a new tab is to be shown';
    const fits = answers(name, 'fits');
    if (fits === undefined) this.waitsUntil.set(name, clock.time + RETRY);
    if (!fits) yield 'it belongs elsewhere';
  }

  private async bring(name: PopupName, task: PopupTask): Promise<void> {
    this.isBusy = true;
    try {
      // A window on its way would either block the player, or arrive in the middle of a drag.
      const isLoaded = (await task.preload?.()) ?? true;
      const hasGameEnded = Entry.getController(PopupJudge) !== this;
      if (hasGameEnded) return;
      if (!isLoaded) this.waitsUntil.set(name, clock.time + RETRY);
      else if (this.choose() === name) await this.show(name, task);
    } catch (error) {
      faults.report(error, name);
      this.agenda.delete(name);
    }
    this.isBusy = false;
  }

  private async show(name: PopupName, task: PopupTask): Promise<void> {
    let isSeen = false;
    this.agenda.delete(name);
    this.showing = name;
    try {
      await task.execute(() => {
        isSeen = true;
        if (task.urgency === 'offer') newcomerOffers.count();
        if (task.every) PlayerPrefs.setInt(seenKey(name), TickManager.timestamp);
      });
    } finally {
      this.showing = null;
      this.lastPopup = clock.time;
      if (isSeen) this.keepDistance(name);
      if (isSeen && task.urgency !== 'owed') {
        this.lastNews = clock.time;
        this.rest.isFresh = false;
      }
    }
    if (isSeen) return;
    this.waitsUntil.set(name, clock.time + RETRY);
    PopupJudge.request(name);
  }

  private keepDistance(name: PopupName): void {
    const distance = popups[name]?.distance;
    if (distance) this.waitsUntil.set(name, clock.time + distance);
  }
}

const known = () => Object.keys(popups) as PopupName[];
const seenKey = (name: PopupName): string => `popup.${name}`;

const isNone = (reasons: Reasons): boolean => reasons.next().done === true;
const isDue = (name: PopupName): boolean => endOf(name) === null;

/** Why a request for it is dropped, if it is. */
function endOf(name: PopupName): string | null {
  const task = popups[name];
  if (!task) return 'no feature brings it';
  if (isBeginner() && !task.skipsGuideGates) return 'beginners are spared it';
  if (wasSeen(name, task)) return 'the player has seen it';
  if (task.urgency === 'offer' && newcomerOffers.areSpent()) {
    return 'a newcomer has had enough offers today';
  }
  return answers(name, 'predicate') ? null : 'there is no reason for it';
}

function wasSeen(name: PopupName, { every }: PopupTask): boolean {
  if (!every) return false;
  const last = PlayerPrefs.getInt(seenKey(name), 0);
  return every === 'day' ? TickManager.isTimeToday(last) : TickManager.timestamp - last < every;
}

/** Undefined, and so no, from one that fails to answer: it keeps nothing from the others. */
function answers(name: PopupName, question: 'predicate' | 'fits'): boolean | undefined {
  let answer: boolean | undefined;
  guarded(name, () => {
    answer = popups[name]?.[question]?.() ?? true;
  });
  return answer;
}
