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
import { until } from '../core/until';
import { registered, stage, timers } from '../engine';
import { isPageCovered, obstacles } from '../rooms/screen-obstacles';
import { stripHooks } from '../tasks/ports';
import { TaskView } from '../tasks/task-view';
import { isRoomViewTop, userLevel } from './conditions';
import { isBeginner, isGuideDue, isGuideRunning } from './guide-gates';
import { GuideManager } from './guide-manager';
import { GuideTrigger } from './guide-trigger';
import { shownBoard } from './locations/board-locations';
import { guideMoments } from './ports';

/** Seconds in which a change of the board is seen before a lesson about it begins. */
const LESSON_DELAY = 0.6;
/** Seconds without a touch before the room gives a hint. */
const ROOM_HINT_DELAY = 3;
/** By then the basics are long known, and the pop-ups of the first events have not begun. */
const THEME_LEVEL = 8;

type Chain = readonly (() => boolean)[];

/** Each is due as soon as the board is in the state that it is about. The first that starts wins. */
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

/** What the hint points at may have been scrolled away. */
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
const isTouched = (): boolean => stage.touches.isBusy;

/** The board has lain idle. Returns whether a guide shows the next step. */
export const showBoardHint = (): boolean =>
  isGuideRunning() || (!isTouched() && startFirst(boardHints));

/** Watches the board and the room for the moments at which their guides are due. */
@registered('GuideDirector')
export class GuideDirector extends BaseController {
  /** The producer whose rest a lesson ends for free. */
  private freeProducer: BaseItem | null = null;
  private lessonTimer = 0;
  private roomTimer = 0;

  protected override onInit(): void {
    const { scope } = this;
    // Not within the page's own arrival, nor within the end of a guide.
    scope.add(boardViewHooks.focused, () => timers.nextFrame(() => void this.onBoardSeen()));
    scope.add(boardViewHooks.changed, () => this.checkLessons(LESSON_DELAY));
    scope.add(stripHooks.settled, () => this.checkLessons(0));
    scope.add(stripHooks.emptied, GuideTrigger.checkBuildRoomGuide);
    scope.add(boardHooks.produced, (board, result) => this.onProduced(board, result));
    scope.add(startHooks.warmUp, () => this.restartRoomTimer());
    const events = EventManager.instance;
    events.addListener(EventName.GUIDE_END, this.onGuideEnd, this);
    events.addListener(FrameworkEvent.HideView, this.onScreenChange, this);
    events.addListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, this.restartRoomTimer, this);
    stage.root.on('capture-end', this.restartRoomTimer, this);
  }

  override onDestroy(): void {
    stage.root.off('capture-end', null, this);
    timers.cancel(this.lessonTimer);
    timers.cancel(this.roomTimer);
  }

  /** The next rest of this producer, or the one that it has, can be ended for free. */
  offerFreeSpeedUp(producer: BaseItem | null): void {
    this.freeProducer = producer;
  }

  hasFreeSpeedUp(producer: BaseItem): boolean {
    return producer === this.freeProducer;
  }

  /** Something was built. Returns whether a hint leads on to the next object. */
  onObjectBuilt(): boolean {
    this.restartRoomTimer();
    return isBeginner() && GuideTrigger.checkMainBuildRoomGuide();
  }

  /** On the way from a cup or a kitchen the board has the focus while the curtain still hangs. */
  private async onBoardSeen(): Promise<void> {
    await until(() => !obstacles['the curtain is on the screen']());
    startFirst(onFocus);
  }

  private onGuideEnd({ force }: { readonly force?: boolean } = {}): void {
    const { instance: guides } = GuideManager;
    const { runningChecker: ended } = guides;
    // A lesson that broke off comes again, and brings its free waking then.
    if (ended === 'ProduceItemSpeedUpChecker' && !guides.isGuideCheckerExecuted(ended)) {
      this.offerFreeSpeedUp(null);
    }
    if (ended === 'BubbleChecker') {
      for (const bubble of shownBoard()?.boardData.gameBubbles ?? []) bubble.resume();
    }
    // The first minute is one lesson to the player: the overlay stays up between its guides.
    if (force && !GuideTrigger.isRookieGuideExecuted()) timers.nextFrame(() => startFirst(lessons));
    this.onScreenChange();
  }

  private onScreenChange(): void {
    this.checkLessons(LESSON_DELAY);
    this.restartRoomTimer();
  }

  /** Never under a finger: what it drags would be taken from it. */
  private checkLessons(seconds: number): void {
    if (this.lessonTimer) return;
    this.lessonTimer = timers.delay(seconds, () => {
      this.lessonTimer = 0;
      if (isTouched()) this.checkLessons(LESSON_DELAY);
      else if (shownBoard()) startFirst(lessons);
    });
  }

  private restartRoomTimer(): void {
    timers.cancel(this.roomTimer);
    this.roomTimer = timers.delay(ROOM_HINT_DELAY, () => {
      if (isTouched() || isPageCovered()) this.restartRoomTimer();
      else if (isRoomViewTop()) startFirst(roomHints);
    });
  }

  /** The first producer that has to rest is woken for free. */
  private onProduced(board: BoardData, { byTap, source: item }: BornResult): void {
    // It is awake, so the gift was used or is no longer needed.
    if (item === this.freeProducer) this.freeProducer = null;
    if (!byTap || !(item instanceof TapProduceItem) || item.canProduce) return;
    timers.nextFrame(() => {
      const cell = board.gameBoard.gridOf(item);
      const canWake = cell && item.isResting && !isGuideRunning();
      if (!canWake || !isGuideDue('ProduceItemSpeedUpChecker')) return;
      this.offerFreeSpeedUp(item);
      shownBoard()?.selectBoardGrid(cell);
      GuideTrigger.checkProduceItemSpeedUpGuide();
    });
  }
}
