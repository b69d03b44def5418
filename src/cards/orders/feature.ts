/*
 * Connects card orders to the rest of the game: the handlers of both task types, the two windows,
 * the cards in the strip and the pop-up for expired season orders. Views and strip cards are
 * imported only when they are asked for. When the season is left, its open orders are removed.
 */
import { isInBoard } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { defineFeature } from '../../core/define-feature';
import { strip } from '../../tasks/ports';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskType } from '../../tasks/task-interface';
import { cardHooks } from '../model/ports';
import { CardOrderController } from './card-order-controller';
import { MainCardTaskHandler } from './main-card-task-handler';
import { MatchCardTaskHandler } from './match-card-task-handler';
import { CardTaskKeepViewController, CardTaskRefreshViewController } from './order-windows';

/**
 * A function, so that the controller is looked up when a callback runs and not while this module
 * loads.
 */
const orders = () => CardOrderController.instance;

/** Orders that pay card boxes. */
export const cardOrderFeature = defineFeature({
  controllers: [CardOrderController],
  install(scope) {
    scope.provide(taskHandlers, {
      [TaskType.MainCardTask]: MainCardTaskHandler,
      [TaskType.MatchCardTask]: MatchCardTaskHandler,
    });
    scope.add(cardHooks.seasonLeft, () => orders().cleanMatchCardTask());
  },
  screens: {
    controllers: [CardTaskRefreshViewController, CardTaskKeepViewController],
    views: {
      CardTaskRefreshView: () => import('./order-views'),
      CardTaskKeepView: () => import('./order-views'),
    },
    install(scope) {
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.MainCardTask],
        prefab: 'remote/-card/order/main_card_task_bottom',
        load: async () => (await import('./order-bottoms')).MainCardTaskBottom,
      });
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.MatchCardTask],
        prefab: 'remote/-card/order/match_card_task_bottom',
        load: async () => (await import('./order-bottoms')).MatchCardTaskBottom,
      });
      scope.provide(popups, {
        MatchCardTaskCheckTimeoutTask: new ShowViewTask(CardTaskKeepViewController, {
          urgency: 'owed',
          // Counts expired orders on all boards, even those with all items, whereas the condition
          // below looks only at undecided ones on the current board. An order that expired on
          // another board is therefore due but doesn't fit yet.
          isDue: () => orders().overdueOrders.length > 0,
          // The window asks about an order of the open board, so it mustn't open while the player
          // is leaving that board.
          fits: () => isInBoard() && orders().undecidedOverdueOrders.length > 0,
          open(window) {
            // Takes one order at a time. If two have expired, the window requests this pop-up
            // again when it closes, and the second gets its turn.
            const [timedOut] = orders().undecidedOverdueOrders;
            if (timedOut) window.showView(timedOut);
          },
        }),
      });
    },
  },
});
