/*
 * Plugs the workshop event into the shared registries of the game: passes, rankings, tasks,
 * rewards, strip cards, buttons and popups. The state stays in the event's controller, and the
 * functions registered here read it when they are called. The feature's own install step supplies
 * rules and handlers, while the one under `screens` adds what the player sees. Cards and views are
 * given as dynamic imports, so this module does not load their code by itself.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { isAtBoard } from '../../activities/pages';
import { popupHooks, popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { onlyOnce } from '../../guide/conditions';
import { guideCheckers } from '../../guide/ports';
import { passButton, passEntrance } from '../../passcard/entrance/pass-entrance';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { passWindowOptions } from '../../passcard/window/ports';
import { playerHooks } from '../../player/ports';
import { strip } from '../../tasks/ports';
import { type RewardKind, rewardKinds } from '../../tasks/reward-kinds';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import { packButton } from '../common/event-pack-view-controller';
import { isOpenAndWorthBeginning } from '../common/popup-tasks';
import { showOnBoardWhileOpen } from '../common/show-while-open';
import { tokenIconLoader } from '../common/token-icon';
import { WorkshopController } from './workshop-controller';
import { WorkshopTaskHandler } from './workshop-task';
import {
  WorkShopActivityOpenViewController,
  WorkshopGiftPackViewController,
  WorkshopSettleViewController,
  WorkshopTaskOpenTipViewController,
  WorkshopTipsViewController,
} from './workshop-windows';

/**
 * Looks the instance up at each call, so importing this module does not read it yet.
 */
const workshop = () => WorkshopController.instance;

/**
 * Bells are points that raise the level of the workshop's pass. The player earns them by delivering
 * orders on the main board.
 */
const bells: RewardKind = {
  // Both conditions must hold: on any other board the first test fails, and the controller is not
  // even asked.
  isValid: (board) => board === BoardType.MAIN && workshop().isActivityValid(),
  picture: tokenIconLoader('remote/-workshop/board/token', 'bell', () =>
    workshop().isActivityValid(),
  ),
  // The count goes to the pass as experience, so the pass and not this event works out the new
  // level. `from` is handed on as the point for the animation.
  pay: ({ count }, { from }) =>
    passOf('workshop').addExpAndUplevel(count, { animationPoint: from }),
};

/**
 * The workshop event: timed shifts, in which a fairy has orders for the player. Orders pay bells,
 * which raise the level of the event's pass.
 */
export const workshopFeature = defineFeature({
  controllers: [WorkshopController],
  install(scope) {
    scope.provide(passes, { workshop: { levelOK: () => workshop().levelCanPlay } });
    scope.provide(rankings, { workshop: { canShow: () => workshop().canShowRank() } });
    scope.provide(taskHandlers, { [TaskType.WorkshopTask]: WorkshopTaskHandler });
    scope.provide(rewardKinds, { [TaskRewardType.WorkshopPassValue]: bells });
    scope.add(playerHooks.dayBegan, () => workshop().onDayChange());
  },
  screens: {
    controllers: [
      WorkShopActivityOpenViewController,
      WorkshopGiftPackViewController,
      WorkshopSettleViewController,
      WorkshopTaskOpenTipViewController,
      WorkshopTipsViewController,
    ],
    views: {
      SpritePassCardView: () => import('./views/sprite-pass-card-view'),
      WorkshopSettleView: () => import('./views/workshop-settle-view'),
      WorkshopTaskOpenTipView: () => import('./views/workshop-task-open-tip-view'),
    },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      showOnBoardWhileOpen(scope, WorkshopController, {
        prefab: 'remote/-workshop/board/workshop_board_light',
        // The loader resolves to the class itself, not to the module that exports it.
        load: async () => (await import('./workshop-board-presence')).WorkshopBoardPresence,
      });
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.WorkshopTask],
        prefab: 'remote/-workshop/board/workshop_task_bottom',
        load: async () => (await import('./views/workshop-task-bottom')).WorkshopTaskBottom,
      });
      scope.provide(guideCheckers, { WorkshopGuideChecker: onlyOnce });
    },
  },
});

function installEntrances(scope: Scope): void {
  // `load` stands after the spread, so it wins even if `passEntrance` returns a `load` of its own.
  scope.add(strip.entrances, {
    ...passEntrance('workshop', BoardType.MAIN),
    load: async () => (await import('./views/workshop-strip-card')).WorkshopEntrance,
  });
  scope.add(strip.entrances, {
    prefab: 'remote/-workshop/board/workshop_task_wait_view',
    // This card belongs to the main board and shows only while the controller reports a gap
    // between shifts.
    isValid: (board) => board === BoardType.MAIN && workshop().isBetweenShifts,
    load: async () => (await import('./views/workshop-task-wait-view')).WorkshopTaskWaitView,
  });
  scope.provide(activityButtons, {
    [ClientActivityType.WORKSHOP_PASSS]: passButton('workshop', () => workshop().playLevel),
    [ClientActivityType.WORKSHOP_GIFT]: packButton(WorkshopGiftPackViewController),
  });
  scope.provide(passWindowOptions, {
    workshop: { openRules: () => Entry.require(WorkShopActivityOpenViewController).showView() },
  });
}

function installPopups(scope: Scope): void {
  scope.provide(popups, {
    WorkShopActivityOpenTask: new ShowViewTask(WorkShopActivityOpenViewController, {
      urgency: 'news',
      // A player who already takes part is not invited again, even while the event is still worth
      // beginning.
      isDue: ({ event }) => isOpenAndWorthBeginning(event) && !event.isParticipated,
    }),
    WorkshopSettleTask: new ShowViewTask(WorkshopSettleViewController, {
      urgency: 'owed',
      opensForBeginners: true,
      // This test ignores the board, which `fits` checks separately. A result that becomes due
      // while the player is elsewhere therefore stays due until the main board is open.
      isDue: () => workshop().workshopData.needSettle(),
      fits: () => isAtBoard(BoardType.MAIN),
    }),
  });
  // Holds popups back only at the main board. On other pages the answer is false, even when
  // `isBusy` is true.
  scope.add(popupHooks.cantPopup, () => {
    const isBusy = workshop().inLoopTaskTime() || workshop().workshopData.needSettle();
    return isBusy && isAtBoard(BoardType.MAIN);
  });
}
