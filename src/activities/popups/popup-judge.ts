import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { clock, faults, guarded, registered, timers } from '../../engine';
import { hasMask } from '../../guide/conditions';
import { areGuidesDone, isBeginner, isGuideRunning } from '../../guide/guide-gates';
import { PlayerPrefs } from '../../player/player-prefs';
import { ViewManager } from '../../ui';
import { LoadingManager } from '../../ui/loading-manager';
import { ViewAction } from '../../ui/view-watchers';
import { isAtHome } from '../pages';
import { answersToPlayer, type PopupName } from './order';
import { PlayerRest } from './player-rest';
import { popupHooks, popups } from './ports';
import { isCoveredByHost, isScreenFree } from './screen-state';
import type { PopupTask, Urgency } from './show-view-task';

/** Seconds between two looks for a moment, and so between two windows. */
const GLANCE = 0.2;
/** Seconds without a touch before anything comes: never between two taps. */
const BREATH = 0.9;
/** Seconds without a touch or a pop-up that make a pause in the play. */
const PAUSE = 4;
/** Seconds after which news whose time has not come is asked again whether it still holds. */
const ROUND = 4;
/** Seconds of play from one piece of news to the next: news must not meet the player at each return. */
const DISTANCE = 120;
/** Seconds until what did not come is tried again. */
const RETRY = 60;

/**
 * Decides what comes up by itself, and when. Features hand in requests; what can't come now waits, and
 * one thing is shown at a time.
 */
@registered('PopupJudge')
export class PopupJudge extends BaseController {
  /** What the player sees, or is about to see. */
  showing: PopupName | null = null;

  /** What waits, in the order in which it was asked for. */
  private agenda: readonly PopupName[] = [];
  /** When those may come that did not come before, or came a short while ago. */
  private readonly waitsUntil = new Map<PopupName, number>();
  private isBusy = false;
  private nextRound = 0;
  /** When the player was done with the last pop-up, and with the last news or offer. */
  private lastPopup = Number.NEGATIVE_INFINITY;
  private lastNews = Number.NEGATIVE_INFINITY;
  private readonly rest = new PlayerRest(this.scope, () => this.showing !== null);

  /** In vain where there is no screen, and for what the player is looking at already. */
  static request(...names: readonly PopupName[]): void {
    const judge = Entry.getController(PopupJudge);
    if (!judge) return;
    const unseen = names.filter((name) => !popups[name]?.window?.isViewVisible);
    judge.agenda = [...new Set([...judge.agenda, ...unseen])];
  }

  /** The game has just opened, or a new level has come. These go first, and news is welcome at once. */
  static welcome(...names: readonly PopupName[]): void {
    const judge = Entry.require(PopupJudge);
    judge.agenda = [...new Set([...names, ...judge.agenda])];
    judge.rest.isFresh = true;
  }

  /** For a lesson: it is not to begin before the window that tells what it is about. */
  static isToCome(name: PopupName): boolean {
    return isDue(name);
  }

  /** For what a page brings by itself: it lies over nothing, and takes no tap that was meant for the page. */
  get isPause(): boolean {
    const isFree = !hasMask() && !LoadingManager.instance.isWaiting;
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
        if (action !== ViewAction.Show) return;
        this.agenda = this.agenda.filter((name) => !seen.includes(name));
      },
    });
  }

  private look(): void {
    // Nobody rests under a video or a payment: what it gives is to be seen arriving.
    if (isCoveredByHost()) this.rest.restart();
    const name = this.isBusy ? undefined : this.choose();
    const task = name && popups[name];
    if (task) void this.bring(name, task);
  }

  /** What may come now: the most urgent, and of those the first. */
  private choose(): PopupName | undefined {
    if (this.agenda.length === 0 || !this.isPlayerResting) return undefined;
    const { isNewsTime } = this;
    const isRound = clock.time >= this.nextRound;
    const asked = this.agenda.filter(
      (name) => isNewsTime || isRound || popups[name]?.urgency === 'owed',
    );
    if (asked.length === 0 || !isScreenFree()) return undefined;
    if (isRound) this.nextRound = clock.time + ROUND;
    const due = asked.filter(isDue);
    this.agenda = this.agenda.filter((name) => due.includes(name) || !asked.includes(name));
    const isTaught = areGuidesDone();
    const isEngaged = popupHooks.cantPopup.some();
    const fitting = due.filter((name) => {
      if (isEngaged && !answersToPlayer.includes(name)) return false;
      const mayCome = clock.time >= (this.waitsUntil.get(name) ?? 0);
      if (!mayCome || !(isTaught || popups[name]?.skipsGuideGates)) return false;
      const fits = answers(name, 'fits');
      if (fits === undefined) this.waitsUntil.set(name, clock.time + RETRY);
      return fits;
    });
    const first = (urgency: Urgency) => fitting.find((name) => popups[name]?.urgency === urgency);
    return first('owed') ?? (isNewsTime ? (first('news') ?? first('offer')) : undefined);
  }

  private get isNewsTime(): boolean {
    const pause = Math.min(this.rest.seconds, clock.time - this.lastPopup);
    const isPause = pause >= PAUSE && clock.time - this.lastNews >= DISTANCE;
    if (!isPause && !this.rest.isFresh) return false;
    return isAtHome() && !isGuideRunning() && !popupHooks.cantPopup.some();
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
      this.drop(name);
    }
    this.isBusy = false;
  }

  private async show(name: PopupName, task: PopupTask): Promise<void> {
    let isSeen = false;
    this.drop(name);
    this.showing = name;
    try {
      await task.execute(() => {
        isSeen = true;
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

  private drop(name: PopupName): void {
    this.agenda = this.agenda.filter((one) => one !== name);
  }
}

const known = () => Object.keys(popups) as PopupName[];
const seenKey = (name: PopupName): string => `popup.${name}`;

function isDue(name: PopupName): boolean {
  const task = popups[name];
  if (!task || (isBeginner() && !task.skipsGuideGates)) return false;
  return !wasSeen(name, task) && answers(name, 'predicate') === true;
}

function wasSeen(name: PopupName, { every }: PopupTask): boolean {
  if (!every) return false;
  const last = PlayerPrefs.getInt(seenKey(name), 0);
  return every === 'day' ? TickManager.isDoneToday(last) : TickManager.secondsSince(last) < every;
}

/** Undefined, and so no, from one that fails to answer: it keeps nothing from the others. */
function answers(name: PopupName, question: 'predicate' | 'fits'): boolean | undefined {
  let answer: boolean | undefined;
  guarded(name, () => {
    answer = popups[name]?.[question]?.() ?? true;
  });
  return answer;
}
