import { PopupJudge } from '../../activities/popups/popup-judge';
import type { BaseItem } from '../../board/model/base-item';
import { BoardType } from '../../board/model/game-board-define';
import { boardHooks } from '../../board/model/ports';
import { boardViewHooks } from '../../board/view/ports';
import type { Scope } from '../../core/port';
import { aimAt, findCell, isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { type GuideChecker, guideCheckers } from '../../guide/ports';
import { passOf } from '../../passcard/model/pass-card-controller';
import { stripHooks } from '../../tasks/ports';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { TaskView } from '../../tasks/task-view';
import { FIRST_SNACK } from './pet-define';
import { isSnack, PetPassCardController } from './pet-pass-card-controller';

/** Its own order pays more for the others. */
const isToBeFed = (item: BaseItem): boolean =>
  isSnack(item) && !boardHooks.asksBeforeUse.some(item);

const isDue: GuideChecker = ({ notRun }) =>
  notRun &&
  PetPassCardController.instance.isActivityValid() &&
  isMainBoardTop() &&
  !PopupJudge.isToCome('PetRuleViewTask');

/** Who has fed the cat in this run knows how. */
const hasFed = (): boolean => passOf('pet').passCardValue > 0;

const isOrderShown = (): boolean =>
  TaskManager.instance
    .getAllDoingTasks(BoardType.MAIN)
    .some((task) => task.taskType === TaskType.PetLimitTask && TaskView.instantiate?.cardOf(task));

/** The first snack, the first two that are alike, and the first order. */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    PetItemUseChecker: (guide) => isDue(guide) && !hasFed() && aimAt(findCell(isToBeFed)),
    PetItemMergeChecker: isDue,
    PetTaskChecker: (guide) => isDue(guide) && isOrderShown(),
  });
  scope.add(boardViewHooks.changed, ({ boardData: { boardType, gameBoard } }) => {
    if (boardType !== BoardType.MAIN || GuideTrigger.run('PetItemUseChecker')) return;
    const alike = gameBoard.boardGrids.filter(({ freeItem }) => freeItem?.itemId === FIRST_SNACK);
    if (alike.length >= 2 && GuideTrigger.run('PetItemMergeChecker')) return;
    // The first order comes together with the first snack, whose lesson holds the screen.
    GuideTrigger.run('PetTaskChecker');
  });
  scope.add(stripHooks.cardShown, ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) GuideTrigger.run('PetTaskChecker');
  });
}
