import { BoardType } from '../../../src/board/model/game-board-define';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { shiftRewards } from '../../../src/events/workshop/stages';
import { WorkshopController } from '../../../src/events/workshop/workshop-controller';
import { WorkshopTask } from '../../../src/events/workshop/workshop-task';
import { WorkshopSettleViewController } from '../../../src/events/workshop/workshop-windows';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../../src/player/resource-type';
import type { BaseTask } from '../../../src/tasks/base-task';
import { TaskRewardType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { type BoardSnapshot, balanceOf } from '../board-snapshot';
import { packTactic } from '../event-packs';
import { byTouchThroughEntrance, defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves, type MoveName } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks } from '../paying';
import { canAffordTap, tapProducer } from './board';

const named = declareMoves('workshop', {
  all: ['join the workshop', 'settle a shift', 'open a shift'],
  paying: ['open a shift early'],
});

const BELLS = 'bells of the workshop';
const ORDERS = 'orders of the shift';
/**
 * Seconds before the end of a shift in which the bot does nothing more for it, because a tap might
 * come too late.
 */
const LAST_CALL = 10;

const { WORKSHOP_PASSS, WORKSHOP_GIFT } = ClientActivityType;
const event = () => WorkshopController.instance;
const data = () => event().workshopData;

/**
 * The workshop event: the bot opens and settles its shifts. During a shift, some producers give
 * items without using up their store, so the bot taps these. The workshop's orders are delivered
 * like all others.
 */
export const feature = defineBotFeature((bot) => {
  const pass = passTactics(bot, 'workshop', (touch) => touch.tapEntrance(WORKSHOP_PASSS));
  const pack = packTactic(bot, 'workshop', WORKSHOP_GIFT, () => event().isActivityValid());
  return {
    holdings: () => [
      [BELLS, passOf('workshop').recordOf(event().activityId)?.exp ?? 0],
      [ORDERS, data().record.taskCompleteTimes],
    ],
    tactics: {
      collect: () => moveBetweenShifts(bot.temperament.pays) ?? pass.whileBuying() ?? pack(),
      leisure: (board) => produceFreely(board) ?? pass.atLeisure(),
    },
    explainsFirst: true,
    explainChangesFromNow() {
      const { activityId } = event();
      const done = data().record.taskCompleteTimes;
      const orders = activityId ? TaskManager.instance.getAllDoingTasks(BoardType.MAIN) : [];
      return (open, move) => {
        if (done > 0 && data().record.taskCompleteTimes === 0) {
          open.explain([[ORDERS, -done], ...amountsInBooks(shiftRewards(done))]);
        }
        if (event().activityId !== activityId) open.delete(BELLS);
        if (move?.name !== 'deliver') return;
        const order = orders.find((one) => bellsOf(one) === open.amount(BELLS));
        if (order) open.explain([[BELLS, bellsOf(order)]]);
        if (orders.some((one) => one instanceof WorkshopTask)) open.explainGains([ORDERS], 1);
      };
    },
    isBlocking: () => event().inLoopTaskTime() && data().taskInterval < LAST_CALL,
    hasPopup: () => Entry.getController(WorkshopSettleViewController)?.isViewVisible ?? false,
    windows: { workshop_settle_view: (touch) => touch.tap('ensure_btn') },
  };
});

const bellsOf = ({ rewardItems }: BaseTask): number =>
  rewardItems.find(({ type }) => type === TaskRewardType.WorkshopPassValue)?.count ?? 0;

/**
 * Returns the player's next move while no shift is running. By touch, the finger only waits for a
 * shift to be settled or opened, because the windows for that appear by themselves.
 */
function moveBetweenShifts(pays: boolean): Move | undefined {
  if (!event().isActivityValid()) return undefined;
  const awaited = (name: MoveName, byRules: () => unknown): Move => ({
    name,
    byRules,
    byTouch: (touch) => touch.wait(1),
  });
  if (!event().isParticipated) {
    // It may take minutes until the event's window opens by itself. The rules button of the event's
    // pass opens the same window at once.
    const way = byTouchThroughEntrance(ClientActivityType.WORKSHOP_PASSS, 'icon_rule');
    return { name: named('join the workshop'), byRules: () => event().participate(), ...way };
  }
  if (data().needSettle()) return awaited(named('settle a shift'), () => event().settleShift());
  if (!event().isBetweenShifts) return undefined;
  const byRules = () => event().tryOpenTask();
  if (data().isTaskPrepare()) return awaited(named('open a shift'), byRules);
  if (!event().canOpenShiftEarly) return undefined;
  const price = data().openTaskConsume();
  // The bot doesn't buy shortly before the price falls, because the price could change before the
  // finger reaches the button.
  if (!pays || data().taskLoadInterval % 60 < 30 || balanceOf(ResourceType.Diamond) < price) {
    return undefined;
  }
  return {
    name: named('open a shift early'),
    change: [[resourceName(ResourceType.Diamond), -price]],
    byRules,
    async byTouch(touch) {
      await touch.tapLiveEvent('workshop_task_wait_view');
      await touch.tap('ensure_btn');
    },
  };
}

function produceFreely({ free, emptyCells }: BoardSnapshot): Move | undefined {
  if (emptyCells === 0 || data().taskInterval < LAST_CALL) return undefined;
  const grid = free.find(
    ({ item }) =>
      item instanceof ProduceItem && event().checkFreeProduce(item.itemId) && canAffordTap(item),
  );
  return grid && tapProducer(grid);
}
