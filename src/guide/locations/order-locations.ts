import { BoardType } from '../../board/model/game-board-define';
import { Entry } from '../../core/entry';
import { waitingItems } from '../../tasks/claim-item';
import { TaskManager } from '../../tasks/task-manager';
import { TaskView } from '../../tasks/task-view';
import { UnclaimedItemListViewController } from '../../tasks/unclaimed/unclaimed-item-list-view-controller';
import type { GuideLocation } from '../ports';
import { centerOf, rectAround } from '../tutorial-defines';

/** From the middle of the button that delivers, to behind its word. */
const BUTTON_END = 34;

/** The list of unclaimed items while it is open, and the row of this item in it. */
export function unclaimedRow(itemId: string) {
  const { view, isViewVisible } = Entry.require(UnclaimedItemListViewController);
  const index = waitingItems(BoardType.MAIN).findIndex((one) => one.itemId === itemId);
  return isViewVisible && view?.isValid() && index >= 0 ? { view, index } : null;
}

export const orderLocations = {
  TaskItemLocation: () => TaskView.instantiate?.getFirstTaskWorldRect(),
  /** The first card, of whatever kind, if it is ready: a tap anywhere on it delivers it. */
  TaskCompleteLocation() {
    const [order] = TaskManager.instance.getSortAllDoingTasks();
    const card = order?.checkTaskComplete() && TaskView.instantiate?.cardOf(order);
    if (!card) return null;
    const [rect, button] = [card.getTaskRect(), card.completeBtnPoint];
    const { x, y } = centerOf(rect);
    return { ...rect, delta: { x: button.x + BUTTON_END - x, y: button.y - y } };
  },
  TaskMagicLocation: () => TaskView.instantiate?.getMagicViewWorldRect(),

  BoardReceiveLocation() {
    const strip = TaskView.instantiate;
    return strip?.unclaimedBtn.isPlaced ? rectAround(strip.getUnclaimedBtnWorldPos(), 130) : null;
  },
  BoardReceiveItemLocation(itemId) {
    const row = unclaimedRow(itemId);
    const point = row?.view.getTargetItemWorldPos(row.index);
    return point && rectAround(point, 112);
  },
} satisfies Record<string, GuideLocation>;
