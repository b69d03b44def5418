import { timers } from '../../engine';
import { TaskView } from '../../tasks/task-view';
import { unclaimedRow } from '../locations/order-locations';
import type { GuideActionKind } from '../ports';
import { tapAction } from './tap-action';

/** Seconds in which the npc gives thanks and the next card comes. */
const DELIVERY = 1.3;

function takeFromList(itemId: string): boolean {
  const row = unclaimedRow(itemId);
  const isTaken = row?.view.takeTargetUnclaimed(row.index) ?? false;
  // It would hide the board.
  row?.view.close();
  return isTaken;
}

export const orderActions = {
  TaskFinishAction: (guide) => ({
    // The question whether to take from the warehouse would open beneath the overlay.
    satisfy: () => !TaskView.instantiate?.needsWareHouse,
    ...tapAction(async () => {
      const isDelivered = await TaskView.instantiate?.noviceCompleteFirstTask();
      return isDelivered === true && timers.sleep(DELIVERY);
    })(guide),
  }),
  OpenReceiveListAction: tapAction(
    () => TaskView.instantiate?.unclaimedBtn.openUnclaimedList() ?? false,
  ),
  TakeItemFromReceiveAction(guide, itemId) {
    // Gifts of orders may have piled up before it.
    const row = unclaimedRow(itemId);
    row?.view.scrollToRow(row.index);
    return tapAction(takeFromList)(guide, itemId);
  },
} satisfies Record<string, GuideActionKind>;
