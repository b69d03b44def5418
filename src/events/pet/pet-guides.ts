import type { BaseItem } from '../../board/model/base-item';
import { BoardType } from '../../board/model/game-board-define';
import { boardHooks } from '../../board/model/ports';
import { boardViewHooks } from '../../board/view/ports';
import type { Scope } from '../../core/port';
import { aimAt, findCell, isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { type GuideChecker, guideCheckers } from '../../guide/ports';
import { stripHooks } from '../../tasks/ports';
import { TaskType } from '../../tasks/task-interface';
import { FIRST_SNACK } from './pet-define';
import { isSnack, PetPassCardController } from './pet-pass-card-controller';

/** Its own order pays more for the others. */
const isToBeFed = (item: BaseItem): boolean =>
  isSnack(item) && !boardHooks.asksBeforeUse.some(item);

const isDue: GuideChecker = ({ notRun }) =>
  notRun && PetPassCardController.instance.isActivityValid() && isMainBoardTop();

/** The first snack, the first two that are alike, and the first order. */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    PetItemUseChecker: (guide) => isDue(guide) && aimAt(findCell(isToBeFed)),
    PetItemMergeChecker: isDue,
    PetTaskChecker: isDue,
  });
  scope.add(boardViewHooks.changed, ({ boardData: { boardType, gameBoard } }) => {
    if (boardType !== BoardType.MAIN || GuideTrigger.run('PetItemUseChecker')) return;
    const alike = gameBoard.boardGrids.filter(({ freeItem }) => freeItem?.itemId === FIRST_SNACK);
    if (alike.length >= 2) GuideTrigger.run('PetItemMergeChecker');
  });
  scope.add(stripHooks.cardShown, ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) GuideTrigger.run('PetTaskChecker');
  });
}
