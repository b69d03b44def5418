/*
 * Registers the workshop's hooks, listeners and timer in the scope that install receives. One
 * check, taken from the controller, decides both which cells get the spinning light and which
 * items count as having their own. The rest reacts to openings and deliveries, and asks for the
 * result popup while a result is unpaid.
 */
import { PopupJudge } from '../../activities/popups/popup-judge';
import type { BaseItem } from '../../board/model/base-item';
import { ProduceItem } from '../../board/model/produce-item';
import { boardViewHooks, cellIcons } from '../../board/view/ports';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { type Node, type Prefab, tween } from '../../engine';
import { TaskEvent } from '../../tasks/task-interface';
import { TaskView } from '../../tasks/task-view';
import { listen, repeatEvery } from '../common/listen';
import type { BoardPresence } from '../common/show-while-open';
import { WorkshopController } from './workshop-controller';
import { WorkshopTask } from './workshop-task';
import { WorkshopTipsViewController } from './workshop-windows';

/**
 * Shows the workshop on the board: the light on its producers, its banners, and the result at the
 * end of a shift.
 */
export class WorkshopBoardPresence implements BoardPresence {
  private readonly event = WorkshopController.instance;

  install(scope: Scope, prefab: Prefab): void {
    const tips = Entry.require(WorkshopTipsViewController);
    // False for every item between shifts, since checkFreeProduce first asks whether a shift is
    // running.
    const isLit = (item: BaseItem) =>
      item instanceof ProduceItem && this.event.checkFreeProduce(item.itemId);
    scope.add(cellIcons, { isShownOn: isLit, create: () => spinSparks(prefab.instantiate()) });
    scope.add(boardViewHooks.hasOwnLight, isLit);
    listen(scope, EventName.WORKSHOP_LOOP_TASK_OPEN, () => {
      TaskView.instantiate?.tryScrollToLeft();
      tips.announceNewShift();
    });
    listen(scope, TaskEvent.Delivered, ({ task }) => {
      if (task instanceof WorkshopTask) tips.announceOrderPoints(task.points);
    });
    // No event of its own tells that needSettle has turned true, so it is polled. The request
    // repeats until settleShift has set the number of orders to 0.
    repeatEvery(scope, 0.5, () => {
      if (this.event.workshopData.needSettle()) PopupJudge.request('WorkshopSettleTask');
    });
  }
}

function spinSparks(light: Node): Node {
  const sparks = light.find('sparks');
  if (sparks) tween(sparks).by(5, { angle: -360 }).repeatForever().start();
  return light;
}
