import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { player } from '../../board/model/ports';
import { suggestProducersToTap } from '../../board/view/board-queries';
import { boardViewHooks } from '../../board/view/ports';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { tapAction } from '../../guide/actions/tap-action';
import {
  findCellWhereItem,
  isBoardViewTop,
  onlyOnce,
  toGuideLocation,
} from '../../guide/conditions';
import type { GuideAim } from '../../guide/guide-data';
import { GuideTrigger } from '../../guide/guide-trigger';
import { guideActions, guideCheckers, guideLocations, guideMoments } from '../../guide/ports';
import { ScratchController } from './scratch-controller';
import { TICKET } from './scratch-define';
import { ScratchViewController } from './scratch-windows';

const view = () => Entry.require(ScratchViewController).shownView;

/**
 * Aims the guide at a producer on the main board. A tap on it gives its product and a ticket, at no
 * cost. A player who has had a ticket before doesn't get another one: the guide then only shows how
 * to use the ticket that lies on the board, and doesn't start if there is none.
 */
function aimAtProducerOrTicket(): GuideAim | false {
  const board = BoardController.getCurBoardData();
  if (board?.boardType !== BoardType.MAIN) return false;
  if (player.hasDiscovered(TICKET)) {
    return findCellWhereItem(({ itemId }) => itemId === TICKET) !== undefined && { from: '220009' };
  }
  const cell = suggestProducersToTap(board).find(({ item }) => item?.itemConfig.energyUse);
  const [product] = cell?.item ? ItemHelper.produceEntries(cell.item.itemConfig) : [];
  if (!cell || !product) return false;
  const action = [product.id, TICKET].map((itemId) => `BoardBorn_${itemId}`);
  return { locations: [toGuideLocation(cell)], action };
}

function tryGuideBoardBornItem(): boolean {
  const event = ScratchController.instance;
  const isKnown = event.scratchData.startViewOpen && event.isActivityValid();
  return isKnown && GuideTrigger.run('ScratchItemBornChecker');
}

/**
 * Installs the guides to the first ticket and to the first cell of the card. Also installs the
 * finger that shows players what to do if they hesitate at the card.
 */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    ScratchItemBornChecker: ({ notRun }) => notRun && isBoardViewTop() && aimAtProducerOrTicket(),
    ScratchChecker: onlyOnce,
    ScratchPromptChecker: () => true,
  });
  scope.provide(guideLocations, {
    ScratchFirstGridLocation: () => view()?.getFirstGridRect(),
    ScratchAnyGridLocation: () => view()?.getAnyScratchGridRect(),
  });
  scope.provide(guideActions, {
    ScratchFirstGridAction: (guide) => {
      const action = tapAction(() => view()?.scratchFirstGrid() ?? false)(guide);
      // The player may also rub the cell. That counts like a tap, wherever the finger is lifted.
      return { ...action, onTutorialDragEnd: (start) => action.onTutorialTouch?.(start) };
    },
  });
  scope.add(boardViewHooks.changed, tryGuideBoardBornItem);
  scope.add(guideMoments.boardFocused, tryGuideBoardBornItem);
}
