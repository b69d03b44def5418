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

/** A clock that was set far back must not hold the player in the guide. */
const MOST_WAITS = 3;

const kitchen = () => Entry.require(ChefBoardViewController);
const recipeCard = () => Entry.require(ChefDescViewController);

/** A step that names no machine means the oven. */
function machineView(type?: string) {
  const { view } = kitchen();
  if (!view?.isActive()) return undefined;
  return view.machineLayer.machineWithType(Number(type) || MachineType.OVEN);
}

/** The player watches it cook. A reply of the server may correct the game's clock meanwhile. */
async function untilCooked(type?: string): Promise<void> {
  const left = () => machineView(type)?.machine.data.curWorkCdTime ?? 0;
  let waits = 0;
  // The clock counts whole seconds, hence a little more.
  do await timers.sleep(left() + 0.3);
  while (left() > 0 && ++waits < MOST_WAITS);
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
      beforeShowTutorialPromise: () => untilCooked(type),
    }),
  });
}
