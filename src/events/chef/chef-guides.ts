import { MachineType } from '../../board/model/item-define';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { createDragAction, targetCell } from '../../guide/actions/board-actions';
import { tapAction } from '../../guide/actions/tap-action';
import { aimToResumeAt, findCellWhereItem } from '../../guide/conditions';
import { guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { PlayerManager } from '../../player/player-manager';
import { AtlasType } from '../../rooms/collection/atlas-define';
import { AtlasViewController } from '../../rooms/collection/atlas-view-controller';
import { TaskType } from '../../tasks/task-interface';
import { ChefController } from './chef-controller';
import { ChefBoardViewController, ChefDescViewController } from './chef-windows';

const [TOMATO, DOUGH, PIZZA] = ['1620012', '1620022', '1620051'];
/**
 * How many times the guide waits for a dish at most. Without this limit, the player would be stuck
 * in the guide if the game's clock was set far back.
 */
const MAX_WAITS = 3;

const kitchen = () => Entry.require(ChefBoardViewController);
const recipeCard = () => Entry.require(ChefDescViewController);

/**
 * Returns the view of a machine, or of the oven if the guide's step names no machine. Undefined
 * while the kitchen isn't on the screen.
 */
function machineView(type?: string) {
  const { view } = kitchen();
  if (!view?.isActive()) return undefined;
  return view.machineLayer.machineWithType(Number(type) || MachineType.OVEN);
}

/**
 * Waits while the player watches the machine cook, then looks again: a reply of the server may have
 * corrected the game's clock meanwhile.
 */
async function waitUntilCooked(type?: string): Promise<void> {
  const left = () => machineView(type)?.machine.data.curWorkCdTime ?? 0;
  let waits = 0;
  // The game's clock counts whole seconds, so wait a little longer.
  do await timers.sleep(left() + 0.3);
  while (left() > 0 && ++waits < MAX_WAITS);
}

const isOnBoard = (itemId: string) =>
  findCellWhereItem((item) => item.itemId === itemId) !== undefined;

/**
 * Returns the step from which an interrupted lesson of the first dish can continue, or false if it
 * can't.
 */
function interruptedStep(): string | false {
  const { taskData } = PlayerManager.instance.userData;
  const oven = machineView()?.machine.data;
  const served = taskData.getCompletedTasks(TaskType.ChefTask).length;
  if (!oven || served > 1) return false;
  if (served === 1) return '210071';
  if (isOnBoard(PIZZA)) return '210070';
  if (!oven.isFree()) return oven.targetItem === PIZZA && '210069';
  if (!isOnBoard(DOUGH)) return false;
  if (oven.firstItem) return oven.firstItem.itemId === TOMATO && '210068';
  return isOnBoard(TOMATO) && '210065';
}

/**
 * Each run begins with a lesson that cooks the first dish. An interrupted lesson continues later
 * only for players who have never finished it.
 */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    ChefRookieChecker: ({ notRun }) =>
      !ChefController.instance.userChefData.hadParticipated() ||
      (notRun && aimToResumeAt('ChefRookieChecker', interruptedStep())),
  });
  scope.provide(guideLocations, {
    BoardMachineLocation: (type) => machineView(type)?.getMachineWorldRect(),
    HideChefDescViewLocation: () => recipeCard().getCloseBtnRect(),
    ChefAtlasViewLocation: () => kitchen().getAtlasBtnRect(),
  });
  scope.provide(guideActions, {
    OpenChefDescViewAction: tapAction(
      (itemId) => new Promise((done) => recipeCard().showView(itemId, (_, ok) => done(ok))),
    ),
    OpenChefAtlasViewAction: tapAction(() => {
      const collection = Entry.require(AtlasViewController);
      return new Promise((done) => collection.showView(AtlasType.CHEF, (_, ok) => done(ok)));
    }),
    BoardMachinePutItemInAction: (guide, type) => ({
      ...createDragAction(guide, (point) =>
        guide.isLocationInsideRectAtIndex(point, 0) ? { cell: targetCell(guide), goal: 1 } : null,
      ),
      satisfy: () => machineView(type)?.machine.data.isFree() ?? false,
    }),
    BoardMachineTakeFreeItemAction: tapAction(
      (type) => machineView(type)?.returnIngredient() ?? false,
    ),
    BoardMachineTakeTargetItemAction: (guide, type) => ({
      ...tapAction(() => machineView(type)?.takeTargetItem() ?? false)(guide),
      beforeShowTutorialPromise: () => waitUntilCooked(type),
    }),
  });
}
