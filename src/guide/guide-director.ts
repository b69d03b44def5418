import type { BaseItem } from '../board/model/base-item';
import type { BoardData } from '../board/model/board-data';
import type { BornResult } from '../board/model/born-result';
import { TapProduceItem } from '../board/model/item-kinds';
import { boardHooks } from '../board/model/ports';
import { boardViewHooks } from '../board/view/ports';
import { BaseController } from '../core/base-controller';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { FrameworkEvent } from '../core/framework-enum';
import { startHooks } from '../core/ports';
import { waitUntil } from '../core/until';
import { registered, stage, timers } from '../engine';
import { isPageCovered, popupObstacles } from '../rooms/screen-obstacles';
import { stripHooks } from '../tasks/ports';
import { TaskView } from '../tasks/task-view';
import { isRoomViewTop, userLevel } from './conditions';
import { isBeginner, isGuideDue, isGuideRunning } from './guide-gates';
import { GuideManager } from './guide-manager';
import { GuideTrigger } from './guide-trigger';
import { shownBoard } from './locations/board-locations';
import { guideMoments } from './ports';

/** Seconds for which the player sees a change on the board before a lesson about it starts. */
const LESSON_DELAY = 0.6;
/** Seconds without a touch until the room shows a hint. */
const ROOM_HINT_DELAY = 3;
/**
 * Level at which the player is shown the themes. By then the basics are well known, and the pop-ups
 * of the first events haven't begun yet.
 */
const THEME_LEVEL = 8;

type Chain = readonly (() => boolean)[];

/**
 * Lessons that start as soon as the board is in the right state for them. If several could start,
 * the first in this list does.
 */
const lessons: Chain = [
  GuideTrigger.checkStoreGuide,
  GuideTrigger.checkForceWareHouseGuide,
  GuideTrigger.checkFirstTaskGuide,
  GuideTrigger.checkFirstBuildRoomGuide,
  GuideTrigger.checkUnclaimedItemGuide,
  GuideTrigger.checkBubbleGuide,
  GuideTrigger.checkEnergyUseGuide,
  GuideTrigger.checkProduceItemDetailGuide,
];

const onFocus: Chain = [
  ...lessons,
  GuideTrigger.checkBuildRoomGuide,
  () => guideMoments.boardFocused.some(),
];

/**
 * Wraps the check of a hint about the strip. If the hint starts, the strip scrolls back to its left
 * end, because the player may have scrolled the target away.
 */
const inStrip = (check: () => boolean) => () => {
  const isShown = check();
  if (isShown) TaskView.instantiate?.tryScrollToLeft();
  return isShown;
};

const boardHints: Chain = [
  inStrip(GuideTrigger.checkBuildRoomPromptGuide),
  inStrip(GuideTrigger.checkCompleteTaskGuide),
  GuideTrigger.checkWareHouseGuide,
  GuideTrigger.checkBoardMergeGuide,
  GuideTrigger.checkBoardBornGuide,
  () => guideMoments.boardIdle.some(),
];

const roomHints: Chain = [
  GuideTrigger.checkMainBuildRoomGuide,
  () => isBeginner() && GuideTrigger.checkMainToBoardGuide(),
  () => userLevel() === THEME_LEVEL && GuideTrigger.checkThemeGuide(),
];

const startFirst = (chain: Chain): boolean => chain.some((check) => check());
const isScreenTouched = (): boolean => stage.touches.isTappingOrDragging;

/** Starts a hint about the next step on the board, unless the player is touching the screen. */
export const tryStartBoardHint = (): boolean => !isScreenTouched() && startFirst(boardHints);

/** Starts the guides of the board and the room at the right moments. */
@registered('GuideDirector')
export class GuideDirector extends BaseController {
  /** The producer whose waiting time the player can end for free, because a lesson teaches that. */
  private freeProducer: BaseItem | null = null;
  private lessonTimer = 0;
  private roomTimer = 0;

  protected override onInit(): void {
    const { scope } = this;
    // Wait a frame, so that no guide starts while the page is still opening or the previous guide
    // is still ending.
    scope.add(boardViewHooks.focused, () => timers.nextFrame(() => void this.startDueBoardGuide()));
    scope.add(boardViewHooks.changed, () => this.scheduleNextLesson(LESSON_DELAY));
    scope.add(stripHooks.settled, () => this.scheduleNextLesson(0));
    scope.add(stripHooks.emptied, GuideTrigger.checkBuildRoomGuide);
    scope.add(boardHooks.produced, (board, result) => this.teachSpeedUpWhenEmpty(board, result));
    scope.add(startHooks.warmUp, () => this.restartRoomHintTimer());
    const events = EventManager.instance;
    events.addListener(EventName.GUIDE_END, this.withdrawUnusedSpeedUp, this);
    events.addListener(EventName.GUIDE_END, this.scheduleNextGuide, this);
    events.addListener(FrameworkEvent.HideView, this.scheduleLessonsAndRoomHints, this);
    events.addListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, this.restartRoomHintTimer, this);
    stage.root.on('capture-end', this.restartRoomHintTimer, this);
  }

  override onDestroy(): void {
    stage.root.off('capture-end', null, this);
    timers.cancel(this.lessonTimer);
    timers.cancel(this.roomTimer);
  }

  /**
   * Lets the player skip this producer's current or next waiting time for free: the wait for its
   * refill, or for a box to unlock. Null ends the offer.
   */
  offerFreeSpeedUp(producer: BaseItem | null): void {
    this.freeProducer = producer;
  }

  hasFreeSpeedUp(producer: BaseItem): boolean {
    return producer === this.freeProducer;
  }

  /**
   * Called when the player has built something. Returns whether a hint for the next object has
   * started.
   */
  hintAtNextRoomObject(): boolean {
    this.restartRoomHintTimer();
    return isBeginner() && GuideTrigger.checkMainBuildRoomGuide();
  }

  /**
   * Starts the guide that is due when a board comes to the front. Waits for the curtain first: it
   * still hides the board from a player who comes from the board of a cup or the kitchen.
   */
  private async startDueBoardGuide(): Promise<void> {
    await waitUntil(() => !popupObstacles['the curtain is on the screen']());
    startFirst(onFocus);
  }

  /**
   * If the lesson about speed-ups was interrupted, it starts again later. Until then, the player has
   * to pay for a speed-up again.
   */
  private withdrawUnusedSpeedUp(): void {
    const { instance: guides } = GuideManager;
    const { runningChecker: ended } = guides;
    if (ended === 'ProduceItemSpeedUpChecker' && !guides.isGuideCheckerExecuted(ended)) {
      this.offerFreeSpeedUp(null);
    }
  }

  private scheduleNextGuide({ force: wasLesson }: { readonly force?: boolean } = {}): void {
    // The guides of the first minute follow each other like a single lesson. The next one starts at
    // once, so that the overlay stays open.
    if (wasLesson && !GuideTrigger.isRookieGuideExecuted())
      timers.nextFrame(() => startFirst(lessons));
    this.scheduleLessonsAndRoomHints();
  }

  private scheduleLessonsAndRoomHints(): void {
    this.scheduleNextLesson(LESSON_DELAY);
    this.restartRoomHintTimer();
  }

  /**
   * Checks the lessons after a delay, but never during a touch, because a lesson would interrupt a
   * drag.
   */
  private scheduleNextLesson(seconds: number): void {
    if (this.lessonTimer) return;
    this.lessonTimer = timers.delay(seconds, () => {
      this.lessonTimer = 0;
      if (isScreenTouched()) this.scheduleNextLesson(LESSON_DELAY);
      else if (shownBoard()) startFirst(lessons);
    });
  }

  private restartRoomHintTimer(): void {
    timers.cancel(this.roomTimer);
    this.roomTimer = timers.delay(ROOM_HINT_DELAY, () => {
      if (isScreenTouched() || isPageCovered()) this.restartRoomHintTimer();
      else if (isRoomViewTop()) startFirst(roomHints);
    });
  }

  /**
   * When a producer is empty for the first time, starts a lesson in which the player refills it at
   * once for free.
   */
  private teachSpeedUpWhenEmpty(board: BoardData, { byTap, source: item }: BornResult): void {
    // The producer has made an item, so the free speed-up was used or is no longer needed.
    if (item === this.freeProducer) this.freeProducer = null;
    if (!byTap || !(item instanceof TapProduceItem) || item.canProduce) return;
    timers.nextFrame(() => {
      const cell = board.gameBoard.gridOf(item);
      const canWake = cell && item.isWaitingForRefill && !isGuideRunning();
      if (!canWake || !isGuideDue('ProduceItemSpeedUpChecker')) return;
      this.offerFreeSpeedUp(item);
      shownBoard()?.selectBoardGrid(cell);
      GuideTrigger.checkProduceItemSpeedUpGuide();
    });
  }
}
