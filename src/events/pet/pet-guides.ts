import type { BaseItem } from '../../board/model/base-item';
import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { boardHooks } from '../../board/model/ports';
import { boardViewHooks } from '../../board/view/ports';
import type { Scope } from '../../core/port';
import { aimAtCells, findCellWhereItem, isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { guideCheckers } from '../../guide/ports';
import { passOf } from '../../passcard/model/pass-card-controller';
import { PlayerManager } from '../../player/player-manager';
import { stripHooks } from '../../tasks/ports';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { TaskView } from '../../tasks/task-view';
import { eventLesson } from '../common/event-lesson';
import { FIRST_SNACK } from './pet-define';
import { isSnack, PetPassCardController } from './pet-pass-card-controller';

/**
 * Whether the lesson may tell the player to feed this snack. A snack that the cat's order needs is
 * worth more there.
 */
const canBeFedUnasked = (item: BaseItem): boolean =>
  isSnack(item) && !boardHooks.asksBeforeUse.some(item);

const lesson = eventLesson(() => PetPassCardController.instance, 'PetRuleViewTask');

const hasFed = (): boolean => passOf('pet').passCardValue > 0;
const hasMerged = (): boolean => {
  const { mergeTarget } = ItemHelper.itemConfigForId(FIRST_SNACK) ?? {};
  return !PlayerManager.instance.userData.statisticData.isNewMergeItemId(mergeTarget ?? '');
};

const isOrderShown = (): boolean =>
  TaskManager.instance
    .getAllDoingTasks(BoardType.MAIN)
    .some((task) => task.taskType === TaskType.PetLimitTask && TaskView.instantiate?.cardOf(task));

/** Adds the guides about the first snack, the first two equal snacks and the first order. */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    PetItemUseChecker: lesson({
      isKnown: hasFed,
      begins: () => isMainBoardTop() && aimAtCells(findCellWhereItem(canBeFedUnasked)),
    }),
    PetItemMergeChecker: lesson({ isKnown: hasMerged, begins: isMainBoardTop }),
    PetTaskChecker: lesson({ begins: () => isMainBoardTop() && isOrderShown() }),
  });
  scope.add(boardViewHooks.changed, ({ boardData: { boardType, gameBoard } }) => {
    if (boardType !== BoardType.MAIN || GuideTrigger.run('PetItemUseChecker')) return;
    const alike = gameBoard.boardGrids.filter(({ freeItem }) => freeItem?.itemId === FIRST_SNACK);
    if (alike.length >= 2 && GuideTrigger.run('PetItemMergeChecker')) return;
    // The first order appears together with the first snack, so its lesson has to wait until the
    // snack's lesson is over.
    GuideTrigger.run('PetTaskChecker');
  });
  scope.add(stripHooks.cardShown, ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) GuideTrigger.run('PetTaskChecker');
  });
}
