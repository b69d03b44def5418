import { BoardType } from '../../board/model/game-board-define';
import { Entry } from '../../core/entry';
import { unclaimedItemsFor } from '../../tasks/claim-item';
import { TaskManager } from '../../tasks/task-manager';
import { TaskView } from '../../tasks/task-view';
import type { UnclaimedItemListView } from '../../tasks/unclaimed/unclaimed-item-list-view';
import { UnclaimedItemListViewController } from '../../tasks/unclaimed/unclaimed-item-list-view-controller';
import type { GuideLocation } from '../ports';
import { centerOf, rectAround } from '../tutorial-defines';

/**
 * Distance from the middle of the deliver button to the end of its text. The finger points there,
 * so that it doesn't hide the text.
 */
const BUTTON_END = 34;

/**
 * Returns the open list of unclaimed items and the index of this item's row. Returns null if the
 * list is closed or lacks the item.
 */
export function findListRow(itemId: string): { view: UnclaimedItemListView; index: number } | null {
  const { view, isViewVisible } = Entry.require(UnclaimedItemListViewController);
  const index = unclaimedItemsFor(BoardType.MAIN).findIndex((one) => one.itemId === itemId);
  return isViewVisible && view?.isValid() && index >= 0 ? { view, index } : null;
}

export const orderLocations = {
  TaskItemLocation: () => TaskView.instantiate?.getFirstTaskWorldRect(),
  /**
   * The first order card, of whatever type, if its order is ready. A tap anywhere on the card
   * delivers the order.
   */
  TaskCompleteLocation() {
    const [order] = TaskManager.instance.getSortAllDoingTasks();
    const card = order?.checkTaskComplete() && TaskView.instantiate?.cardOf(order);
    if (!card) return null;
    const [rect, button] = [card.getTaskRect(), card.completeBtnPoint];
    const { x, y } = centerOf(rect);
    return { ...rect, delta: { x: button.x + BUTTON_END - x, y: button.y - y } };
  },
  TaskMagicLocation: () => TaskView.instantiate?.getMagicViewWorldRect(),

  /** The button that opens the list of unclaimed items. */
  BoardReceiveLocation() {
    const strip = TaskView.instantiate;
    return strip?.unclaimedBtn.isPlaced ? rectAround(strip.getUnclaimedBtnWorldPos(), 130) : null;
  },
  /** The item's row in the open list of unclaimed items. */
  BoardReceiveItemLocation(itemId) {
    const row = findListRow(itemId);
    const point = row?.view.getTargetItemWorldPos(row.index);
    return point && rectAround(point, 112);
  },
} satisfies Record<string, GuideLocation>;
