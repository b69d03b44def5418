import { GuideModel } from '../config/models';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { clock, registered, stage } from '../engine';
import { AnalyticsSpot } from '../platform/analytics/analytics-spot';
import { SDKManager } from '../platform/sdk-manager';
import { PlayerManager } from '../player/player-manager';
import { PlayerPrefs } from '../player/player-prefs';
import { type MaskHandle, MaskManager } from '../ui/mask-manager';
import { type GuideAim, GuideData, STAY } from './guide-data';
import { type CheckerName, checkerGuides, GuidePrefKey } from './guide-defines';
import { guideCheckers } from './ports';
import { StepWatch } from './step-watch';
import { RectMerge } from './tutorial-defines';
import { TutorialOption } from './tutorial-option';
import { TutorialViewController } from './tutorial-view-controller';

/**
 * Seconds until an interrupted lesson may start again. After each further interruption, the wait is
 * four times as long.
 */
const RETRY = 60;

/** Decides which guide runs, leads it from step to step, and ends a guide that can't continue. */
@registered('GuideManager')
export class GuideManager extends BaseManager {
  /** The current step of the running guide; null if no guide is running. */
  running: GuideData | null = null;
  /** The checker that has started the running guide. Listeners of `GUIDE_END` can still read it. */
  runningChecker: CheckerName | null = null;

  private watch: StepWatch | null = null;
  /**
   * The mask that blocks touches during a lesson until the overlay is open and does that itself.
   */
  private mask: MaskHandle = 0;
  /** How often each lesson was interrupted since the app started, and when it may start again. */
  private readonly interruptions = new Map<CheckerName, { times: number; until: number }>();

  static get instance(): GuideManager {
    return Entry.require(GuideManager);
  }

  /**
   * Forgets the running guide, because an effect of its step may end after the game was closed. The
   * guide must not continue then.
   */
  override onDestroy(): void {
    this.running = null;
  }

  // ---- state of the guides ----

  isExecuting(): boolean {
    return this.running !== null;
  }
  isExecuteForceGuide(): boolean {
    return this.running?.configModel.force ?? false;
  }
  /** Whether the running guide is the rookie guide. Listeners of `GUIDE_END` can still ask this. */
  isInRookieChecker(): boolean {
    return this.runningChecker === 'RookieGuideChecker';
  }

  isCheckerSatisfied(checker: CheckerName): boolean {
    return this.check(checker) !== false;
  }
  /** Whether the player has done the lesson or seen the hint, on any device. */
  isGuideCheckerExecuted(checker: CheckerName): boolean {
    return finishedGuides().has(checker);
  }

  /** Whether the guide has ever started on this device, even if it was interrupted. */
  hasStartedOnDevice(checker: CheckerName): boolean {
    return this.getIncreaseGuideCount(checkerGuides[checker]) > 0;
  }

  /** Whether the lesson was interrupted since the app started. */
  wasInterrupted(checker: CheckerName): boolean {
    return this.interruptions.has(checker);
  }

  /** Returns how often this row has started on this device. */
  getIncreaseGuideCount(rowId: string): number {
    return PlayerPrefs.getInt(GuidePrefKey.StartCount + rowId, 0);
  }

  // ---- starting and ending ----

  /** Starts the guide of this checker if it may start now. Returns whether it has started. */
  checkGuideAndExecute(checker: CheckerName, { merge = RectMerge.None } = {}): boolean {
    const answer = this.check(checker);
    const aim = answer === true ? {} : answer;
    const step = aim && this.createStepIfDoable(aim.from ?? checkerGuides[checker], aim);
    if (!step || !this.outranksRunning(step)) return false;
    step.rectMerge = merge;
    Logger.info(`Execute guide process: ${checker}`);
    this.runningChecker = checker;
    // A forced guide cancels all touches, because a finger that is already down would otherwise
    // continue to play below the overlay.
    if (step.configModel.force) stage.touches.cancelAll();
    else this.finishGuide(checker);
    this.executeGuide(step, true);
    EventManager.dispatch(EventName.GUIDE_BEGIN, { force: this.isExecuteForceGuide() });
    return true;
  }

  /**
   * Continues the running guide with the step that has this id. "-1" leaves the current step on the
   * screen. If there is no such step, the guide ends, and counts as completed.
   */
  executeGuideById(nextId: string): void {
    if (nextId === STAY) return;
    const step = this.createStepIfDoable(nextId);
    if (step) this.executeGuide(step);
    else if (GuideModel.getModelById(nextId))
      this.interruptGuide('its next step can not be done now');
    else this.endGuide();
  }

  /** Ends the running guide if its current step has this id. */
  finishGuideById(runningId: string): void {
    if (this.running?.configId === runningId) this.endGuide();
  }

  /** Ends the running guide because it can't continue. A lesson comes again later. */
  interruptGuide(trouble: string): void {
    const checker = this.runningChecker;
    if (this.isExecuteForceGuide() && checker) {
      Logger.warn(`Guide ${this.running?.configId} ends: ${trouble}`);
      const times = (this.interruptions.get(checker)?.times ?? 0) + 1;
      this.interruptions.set(checker, { times, until: clock.time + RETRY * 4 ** (times - 1) });
    }
    this.endGuide(false);
  }

  /** Marks the guide of this checker as done or seen. */
  finishGuide(checker: CheckerName): void {
    finishedGuides().add(checker);
  }

  protected override onUpdate(delta: number): void {
    const trouble = this.watch?.update(delta);
    if (trouble) this.interruptGuide(trouble);
  }

  private check(checker: CheckerName): boolean | GuideAim {
    if (clock.time < (this.interruptions.get(checker)?.until ?? 0)) return false;
    return guideCheckers[checker]?.({ notRun: !this.isGuideCheckerExecuted(checker) }) ?? false;
  }

  /**
   * Creates the guide step of the table row `id`. Returns null if there is no such row, if the step
   * shows nothing, or if its actions can't be done now.
   */
  private createStepIfDoable(id: string, aim?: GuideAim): GuideData | null {
    const row = GuideModel.getModelById(id);
    if (!row) return null;
    const moveOn = (from: GuideData, next: string | null) => {
      if (from !== this.running) return;
      if (next === null) this.interruptGuide('its effect failed');
      else this.executeGuideById(next);
    };
    const step = new GuideData(row, moveOn, aim);
    step.measureTargets();
    return step.optionFlags !== TutorialOption.None && step.canBeDone ? step : null;
  }

  private outranksRunning({ configModel: row }: GuideData): boolean {
    const present = this.running?.configModel;
    if (!present) return true;
    if (!present.force) return row.force || row.priority > present.priority;
    Logger.debug(
      `There is a force guide ${present.id} running, can't execute new guide: ${row.id}.`,
    );
    return false;
  }

  private executeGuide(step: GuideData, isFirst = false): void {
    const { id, force } = step.configModel;
    Logger.info(`Execute guide: ${id}, force: ${force}`);
    this.increaseGuideCount(id);
    if (this.getIncreaseGuideCount(id) === 1) trackFirstStart(id);
    this.leaveStep();
    this.running = step;
    this.watch = new StepWatch(step, overlay(), isFirst);
    const waits = step.actions.flatMap((action) => action.beforeShowTutorialPromise?.() ?? []);
    if (force && (waits.length > 0 || !overlay().shown)) {
      this.mask = Entry.require(MaskManager).showMaskInLayer(BLOCK);
    }
    if (waits.length === 0) {
      this.show(step);
      return;
    }
    // The hand and the words of the previous step would be misleading while this step waits.
    overlay().shown?.hideButBlockTouches();
    void Promise.allSettled(waits).then(() => step === this.running && this.show(step));
  }

  private show(step: GuideData): void {
    overlay().showView(step.toTutorialParams(), (_, isOpen) => {
      if (step !== this.running) return;
      this.hideMask();
      this.watch?.setOverlayResult(isOpen);
    });
    // The overlay already dims the screen while it fades in. If the mask did so as well, each
    // lesson would begin with a flicker.
    overlay().callWhenVisible(() => {
      if (step === this.running) Entry.require(MaskManager).fadeToTransparent(this.mask);
    });
    EventManager.dispatch(EventName.GUIDE_STEP, { step: step.configId });
  }

  /**
   * Ends the running guide. If `isDone` is false, the player hasn't completed it, so it isn't
   * marked as done.
   */
  private endGuide(isDone = true): void {
    if (!this.running) return;
    Logger.info(`Finish Guide: ${this.runningChecker}`);
    const force = this.isExecuteForceGuide();
    if (isDone && this.runningChecker) this.finishGuide(this.runningChecker);
    this.leaveStep();
    overlay().clearView();
    EventManager.dispatch(EventName.GUIDE_END, { force });
    // A listener of `GUIDE_END` may have started the next guide.
    if (!this.running) this.runningChecker = null;
    if (force) PlayerManager.sync();
  }

  private leaveStep(): void {
    this.running?.returnDraggedItem();
    this.running = this.watch = null;
    this.hideMask();
  }

  private hideMask(): void {
    Entry.require(MaskManager).hideMask(this.mask);
    this.mask = 0;
  }

  private increaseGuideCount(id: string): void {
    PlayerPrefs.setInt(GuidePrefKey.StartCount + id, this.getIncreaseGuideCount(id) + 1);
  }
}

const BLOCK = {
  viewLayer: ViewLayer.Top,
  maskOpacity: 127,
  hideWhenClickMask: false,
  showMask: true,
};

function trackFirstStart(id: string): void {
  SDKManager.Analytics.trackEvent(AnalyticsSpot.GuideNew).parameter('guide_id', id).flush();
}

const overlay = () => Entry.require(TutorialViewController);
const finishedGuides = () => PlayerManager.instance.userData.playerData.finishGuides;
