/*
 * Connects the orders to the rest of the game through hooks and ports, so that the board, player
 * and status code needn't import them. The first install deals with the order data and goes
 * through TaskManager. The one under screens deals with what is visible and goes through the
 * current TaskView and the board view that belongs to it.
 */
import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { ItemHelper } from '../board/model/item-helper';
import { boardHooks, orders } from '../board/model/ports';
import { GameBoardView } from '../board/view/game-board-view';
import { boardPorts, boardViewHooks } from '../board/view/ports';
import { defineFeature } from '../core/define-feature';
import { EventManager } from '../core/event-manager';
import { playerHooks, rewardViews } from '../player/ports';
import { statusPorts } from '../ui/status/ports';
import { JumpAnimation } from './jump-animation';
import { TaskEvent } from './task-interface';
import { TaskManager } from './task-manager';
import { TaskView } from './task-view';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';
import { BoardOrderViewController } from './warehouse/board-order-view-controller';

/**
 * Looked up at each call, because the strip and its board can change. Without a strip there is no
 * board type to look for, so callers must cope with undefined.
 */
const boardInSight = () => GameBoardView.findByType(TaskView.instantiate?.boardType)?.delegate;

/** The orders, the strip that shows them, and the box of unclaimed items. */
export const ordersFeature = defineFeature({
  managers: [TaskManager],
  install(scope) {
    scope.provide(orders, {
      getAllNeedItemIds: (board) => TaskManager.instance.getAllNeedItemIds(board),
    });
    scope.add(boardHooks.entered, (board) => TaskManager.instance.onEnterTaskView(board));
    // Any change of a board can complete an order or undo that, so the orders of that board are
    // checked again.
    scope.add(boardHooks.changed, ({ boardType }) => TaskManager.instance.refreshTasks(boardType));
  },
  screens: {
    controllers: [UnclaimedItemListViewController, BoardOrderViewController],
    views: {
      // The import runs only when this function is called, which keeps the view's code out of the
      // initial load.
      BoardOrderView: () => import('./warehouse/board-order-view'),
      UnclaimedItemListView: () => import('./unclaimed/unclaimed-item-list-view'),
    },
    components: [JumpAnimation],
    install(scope) {
      scope.add(boardViewHooks.showNextStep, ({ boardData }) => {
        // Another board than the strip's gets false, as does a call while there is no strip.
        const strip = TaskView.instantiate;
        return strip?.boardType === boardData.boardType && strip.hasNextStep;
      });
      scope.provide(boardPorts, { createOrderStrip: () => new TaskView() });
      // The order cards show discounts of the store, so they change when the store's offers do.
      let bargainsEnd = 0;
      // The end starts at 0, so the first second sends the event at once. If the offers then have
      // 60 seconds left at time 1000, the next event goes out at 1060.
      scope.add(playerHooks.secondPassed, (_, now) => {
        if (now < bargainsEnd) return;
        bargainsEnd = now + boardPorts.bargainSecondsLeft();
        EventManager.dispatch(TaskEvent.UpdateTaskSaleTag);
      });
      scope.provide(statusPorts, {
        waitingBox: (itemId) => boardInSight()?.receiveWorldPositionForAnimation(itemId) ?? null,
        // Without a board in sight, this does nothing.
        excludeFromCount: (itemId, amount) =>
          boardInSight()?.scrollToBoxAndDelayCount(itemId, amount),
      });
      scope.provide(rewardViews, {
        isWaitingInLane(itemId) {
          // Used only if no board is current; then the part of the game that the player is in
          // decides.
          const module = statusPorts.isInCup() ? BoardType.CUP : BoardType.MAIN;
          const board = BoardController.curBoardType ?? module;
          // True only for an item of the main board while the player is elsewhere. In the cup, a
          // main board item gives true and a cup item false.
          return board !== BoardType.MAIN && ItemHelper.isItemOfBoard(BoardType.MAIN, itemId);
        },
      });
    },
  },
});
