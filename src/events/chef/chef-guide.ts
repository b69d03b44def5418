import { MachineType } from '../../board/model/item-define';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { timers } from '../../engine';
import { cellAt, dragAction } from '../../guide/actions/board-actions';
import { tapAction } from '../../guide/actions/tap-action';
import { guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { AtlasType } from '../../rooms/collection/atlas-define';
import { AtlasViewController } from '../../rooms/collection/atlas-view-controller';
import { ChefController } from './chef-controller';
import { ChefBoardViewController, ChefDescViewController } from './chef-windows';

const kitchen = () => Entry.require(ChefBoardViewController);
const recipeCard = () => Entry.require(ChefDescViewController);

/** A step that names no machine means the oven. */
function machineView(type?: string) {
  const { view } = kitchen();
  if (!view?.isActive()) return undefined;
  return view.machineLayer.machineWithType(Number(type) || MachineType.OVEN);
}

/** The first dish of a run is cooked hand in hand. */
export function installChefGuide(scope: Scope): void {
  scope.provide(guideCheckers, {
    ChefRookieChecker: () => !ChefController.instance.userChefData.hadParticipated(),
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
      ...dragAction(guide, (point) =>
        guide.isLocationInsideRectAtIndex(point, 0) ? { cell: cellAt(guide), goal: 1 } : null,
      ),
      satisfy: () => machineView(type)?.machine.data.isFree() ?? false,
    }),
    BoardMachineTakeFreeItemAction: tapAction((type) => machineView(type)?.takeFreeItem() ?? false),
    BoardMachineTakeTargetItemAction: (guide, type) => ({
      ...tapAction(() => machineView(type)?.takeTargetItem() ?? false)(guide),
      // The player watches it cook. The clock counts whole seconds, hence a little more.
      beforeShowTutorialPromise: () =>
        timers.sleep((machineView(type)?.machine.data.curWorkCdTime ?? 0) + 0.3),
    }),
  });
}
