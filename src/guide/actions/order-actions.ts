import { timers } from '../../engine';
import { TaskView } from '../../tasks/task-view';
import { findListRow } from '../locations/order-locations';
import type { GuideActionKind } from '../ports';
import { tapAction } from './tap-action';

/** Seconds in which the NPC says thanks and the next order card appears. */
const DELIVERY = 1.3;

function takeFromList(itemId: string): boolean {
  const row = findListRow(itemId);
  const isTaken = row?.view.takeTargetUnclaimed(row.index) ?? false;
  // Close the list, because it would hide the board.
  row?.view.close();
  return isTaken;
}

export const orderActions = {
  TaskFinishAction: (guide) => ({
    // Not possible if the order needs items from the warehouse: a window would first ask the
    // player, but it would open below the overlay.
    satisfy: () => !TaskView.instantiate?.firstOrderNeedsWareHouse,
    ...tapAction(async () => {
      const isDelivered = await TaskView.instantiate?.noviceCompleteFirstTask();
      return isDelivered === true && timers.sleep(DELIVERY);
    })(guide),
  }),
  OpenReceiveListAction: tapAction(
    () => TaskView.instantiate?.unclaimedBtn.openUnclaimedList() ?? false,
  ),
  TakeItemFromReceiveAction(guide, itemId) {
    // Rewards of orders may have filled the list, so that the row isn't visible.
    const row = findListRow(itemId);
    row?.view.scrollToRow(row.index);
    return tapAction(takeFromList)(guide, itemId);
  },
} satisfies Record<string, GuideActionKind>;
