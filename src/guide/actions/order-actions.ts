import { timers } from '../../engine';
import { TaskView } from '../../tasks/task-view';
import { unclaimedRow } from '../locations/order-locations';
import type { GuideActionKind } from '../ports';
import { tapAction } from './tap-action';

/** Seconds in which the npc gives thanks and the next card comes. */
const DELIVERY = 1.3;

export const orderActions = {
  TaskFinishAction: tapAction(async () => {
    const isDelivered = await TaskView.instantiate?.noviceCompleteFirstTask();
    return isDelivered === true && timers.sleep(DELIVERY);
  }),
  OpenReceiveListAction: tapAction(
    () => TaskView.instantiate?.unclaimedBtn.openUnclaimedList() ?? false,
  ),
  TakeItemFromReceiveAction: tapAction((itemId) => {
    const row = unclaimedRow(itemId);
    const isTaken = row?.view.takeTargetUnclaimed(row.index) ?? false;
    // It would hide the board.
    row?.view.close();
    return isTaken;
  }),
} satisfies Record<string, GuideActionKind>;
