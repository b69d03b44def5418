/*
 * Draws the workshop event during a shift, after it, and in its separate windows. `shift` prepares
 * the board, opens a shift, enters completed orders and their rewards, and then moves the clock
 * forward. The states differ mainly in how many seconds and orders they pass to it. `rule`, `pack`
 * and `pass` need no shift and open their windows directly.
 */
import { itemIdOf } from '../../../content/tables/chain';
import { tree } from '../../../content/tables/main-chains';
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { putItemInBoard } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { TickManager } from '../../../src/core/tick-manager';
import { timers } from '../../../src/engine';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { WorkshopController } from '../../../src/events/workshop/workshop-controller';
import {
  WorkShopActivityOpenViewController,
  WorkshopGiftPackViewController,
  WorkshopTaskOpenTipViewController,
  WorkshopTipsViewController,
} from '../../../src/events/workshop/workshop-windows';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../../src/passcard/window/pass-card-view-controller';
import { pbMsg } from '../../../src/protocol/messages';
import { TaskRewardType } from '../../../src/tasks/task-interface';
import { mainBoard } from '../../bot/board-snapshot';
import { eventScene } from '../event-pictures';
import type { SceneContext } from '../scene';

const workshop = () => WorkshopController.instance;

/**
 * Opens the fourth shift of a day, in which `orders` orders are completed, and lets this number of
 * `seconds` pass.
 */
async function shift({ screen }: SceneContext, seconds: number, orders: number): Promise<void> {
  const board = mainBoard();
  // Clears just the cells that have a free item. Whatever else occupies a cell stays.
  for (const cell of board.gameBoard.boardGrids) if (cell.freeItem) cell.item = null;
  const producer = ItemFactory.createItem(itemIdOf(tree, 5));
  if (producer) putItemInBoard(board, producer, { x: 0, y: 0 });
  // Announced once, after the items were removed and the producer was placed.
  announceChangeAndDiscoveries(board);
  const data = workshop().workshopData;
  workshop().participate();
  // Three shifts count as opened already, so the count has to be set before `tryOpenTask` opens
  // the next.
  data.record.dayTaskOpenCount = 3;
  workshop().tryOpenTask();
  data.record.taskCompleteTimes = orders;
  // Three orders give 18 points for the pass and 36 stars. With no orders, both amounts are 0.
  data.addReward(TaskRewardType.WorkshopPassValue, 6 * orders);
  data.addReward(TaskRewardType.RewardStar, 12 * orders);
  await screen.runUntilSettled(timers.sleep(3));
  // Moves the game's clock instead of waiting. The 3 seconds before it let the opening of the
  // shift play at the old time.
  TickManager.syncLocalTime(TickManager.timestamp + seconds);
  // After 200 or 875 seconds, 1.5 seconds are enough. The states with 1000 seconds play for 7.
  await screen.runUntilSettled(timers.sleep(seconds < 900 ? 1.5 : 7));
}

/** The workshop. `--state`: shift, last, reload, earlyShiftOffer, settle, rule, pack, pass. */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_WORKSHOP, {
  async shift(context) {
    // Calls the function above, not this method, because a method's name is not a variable inside
    // it.
    await shift(context, 200, 3);
    Entry.require(WorkshopTipsViewController).announceOrderPoints(6);
  },
  last: (context) => shift(context, 875, 12),
  reload: (context) => shift(context, 1000, 0),
  async earlyShiftOffer(context) {
    await shift(context, 1000, 0);
    Entry.require(WorkshopTaskOpenTipViewController).showView();
  },
  settle: (context) => shift(context, 1000, 13),
  rule: () => Entry.require(WorkShopActivityOpenViewController).showView(undefined),
  pack: () =>
    Entry.require(WorkshopGiftPackViewController).showView({ triggerType: PackTrigger.Button }),
  pass() {
    const pass = passOf('workshop');
    pass.addExpAndUplevel(90, { isNotShowAnimation: true });
    // The shown level is set to the level just reached, before the window opens, so the two don't
    // differ there.
    workshop().shownPassLevel = pass.level;
    passWindowOf('workshop').showView();
  },
});
