/*
 * Puts the card season into a chosen state and opens the matching order, window or reward for a
 * picture. The states work on shared singletons such as the task manager and the card controller,
 * so what they change is still there after the state function returns. Most of them take their
 * cards from one flat list of the season or their order from one helper.
 */
import { BoardType } from '../../../src/board/model/game-board-define';
import { CardBoxController } from '../../../src/cards/boxes/card-box-controller';
import { GetCardViewController } from '../../../src/cards/giving/get-card-view-controller';
import { CardController } from '../../../src/cards/model/card-controller';
import { cardMarket, MarketEntry } from '../../../src/cards/model/ports';
import type { MatchCardTaskHandler } from '../../../src/cards/orders/match-card-task-handler';
import {
  CardTaskKeepViewController,
  CardTaskRefreshViewController,
} from '../../../src/cards/orders/order-windows';
import { VideoChestViewController } from '../../../src/cards/video-chest/feature';
import { Entry } from '../../../src/core/entry';
import { EventManager } from '../../../src/core/event-manager';
import { timers } from '../../../src/engine';
import { pbMsg } from '../../../src/protocol/messages';
import { TaskEvent, TaskState, TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { eventScene } from '../event-pictures';

/**
 * Joins the cards of the groups into one list, so an index counts across groups. Without match
 * data the list is empty, and callers must cope with a missing card.
 */
const seasonCards = () =>
  CardController.instance.curMatchData?.groupDatas.flatMap(({ cardDatas }) => cardDatas) ?? [];

/** Opens the first order of a type, and returns it. */
function openOrder(type: TaskType): never {
  // The type `never` fits each parameter that callers pass the order to, so the compiler checks
  // nothing here. If the handler has no orders, the result is undefined at run time.
  const handler = TaskManager.instance.getTaskHandler(type);
  const [task] = handler?.getAllTasks() ?? [];
  if (task) handler?.setTaskState(task, TaskState.DoTasking);
  return task as never;
}

/**
 * Orders and windows in which players get cards. `--state`: orders, box, gift, market, chest, swap,
 * keep.
 */
export const scene = eventScene(
  { type: pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD, activityParam: 's0001' },
  {
    async orders({ screen }) {
      // Completes the orders in progress first, so that the two opened below are not mixed with
      // them.
      for (const task of TaskManager.instance.getAllDoingTasks(BoardType.MAIN)) {
        TaskManager.instance.getTaskHandler(task.taskType)?.setTaskComplete(task);
      }
      openOrder(TaskType.MainCardTask);
      const season = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
      // The time limit needs the order itself, so the order is opened in the argument, before the
      // call.
      (season as MatchCardTaskHandler).startTimeLimit(openOrder(TaskType.MatchCardTask));
      EventManager.dispatch(TaskEvent.AddTaskItem, BoardType.MAIN);
      await screen.runUntilSettled(timers.sleep(2));
    },
    box: () => CardBoxController.instance.takeCard(seasonCards()[8]?.id ?? ''),
    gift() {
      const card = seasonCards()[7];
      if (card) Entry.require(GetCardViewController).showView(card);
    },
    market() {
      const cards = seasonCards();
      // Skips the cards at index 4, 11, 18 and so on, which gain no copy here. The market below is
      // opened for index 4, one of the skipped cards.
      for (const [index, card] of cards.entries()) if (index % 7 !== 4) card.addCount();
      const endOpenTime = 1_800_000_000 + 200_000;
      // Defines the value on the instance itself, which also works if the class has a getter of
      // that name. It must happen before the market is shown.
      Object.defineProperty(CardController.instance, 'curMatchEndTime', { value: endOpenTime });
      cardMarket.show(MarketEntry.MissingCard, cards.slice(4, 5));
    },
    chest: () => Entry.require(VideoChestViewController).showView(undefined),
    swap: () =>
      Entry.require(CardTaskRefreshViewController).showView(openOrder(TaskType.MainCardTask)),
    keep: () =>
      Entry.require(CardTaskKeepViewController).showView(openOrder(TaskType.MatchCardTask)),
  },
  18,
);
