/*
 * Connects the cups to the registries of the rest of the game, in two stages. The first `install`
 * provides the rules and data: the player's record, the room, the pass, the orders and the payment
 * of rewards. `screens` adds the controllers, the views and what depends on windows, such as the
 * popup for a trophy. Many entries are functions that look up the current cup or a controller when
 * they are called, so they stay correct when the player changes cups. `cupHooks` carries news from
 * the rules to the screens, and `moduleLeaving` and `moduleChanged` tidy up the pages when the
 * player moves.
 */
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { otherCupBoards } from '../../board/model/ports';
import { boardPorts } from '../../board/view/ports';
import { cupMusic } from '../../core/audio-path';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import type { Scope } from '../../core/port';
import { musicOverride, startHooks } from '../../core/ports';
import { tip } from '../../core/tips-manager';
import { passEntrance } from '../../passcard/entrance/pass-entrance';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { rankWindowOf } from '../../passcard/rank/rank-view-controllers';
import { PassCardRemindViewController } from '../../passcard/reminder/remind-view-controllers';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { passWindowOptions } from '../../passcard/window/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { reportLostReward, rewardReceivers } from '../../player/ports';
import { areaModels } from '../../player/user-data-model';
import { moduleRoomPages, moduleRooms } from '../../rooms/model/room-info-provider';
import { strip, unclaimedItemBoxes } from '../../tasks/ports';
import { rewardKinds } from '../../tasks/reward-kinds';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import type { AnyViewController } from '../../ui';
import { redDots } from '../../ui/red-dot-manager';
import { RedDotType } from '../../ui/red-dot-type';
import { cupPages } from '../../ui/tabs/pages';
import { moduleChanged, moduleLeaving } from '../../ui/tabs/ports';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import { CupAchieveTaskController } from './cup-achieve-task-controller';
import { CupController } from './cup-controller';
import { installEntrances, showBoardTab } from './cup-entrances';
import { installGuides } from './cup-guides';
import { CupBoardViewController, CupRoomViewController, cupRoom } from './cup-pages';
import { cupTaskHandlers } from './cup-task-handlers';
import {
  CupIntroViewController,
  CupListViewController,
  GetCupViewController,
  RestartTipsViewController,
} from './cup-windows';
import { cupHooks } from './ports';
import { UserCupDataModel, userCups } from './user-cup-data-model';

/** Bundles that are loaded in advance, so that a cup's board opens without a delay. */
const BOARD_BUNDLES = [
  'remote/-merge/summer',
  'remote/-cup/task',
  'remote/-cup/trophies',
  'remote/-cup/getcupview',
];

/**
 * Looked up at each call and not once at import, because the controllers are handed over only
 * through `screens` below.
 */
const board = () => Entry.require(CupBoardViewController);
const room = () => Entry.require(CupRoomViewController);
/**
 * Whether the player is in a cup and sees its pass and ranking. Both stay on the day after the run,
 * when the player can still enter the cup and claim rewards.
 */
const isPassShown = () => SDKManager.Pay.hasPay && userCups().currentCupData !== undefined;

/**
 * The cups: a second part of the game next to the main one. Each cup has its own board, orders,
 * room and pass.
 */
export const cupFeature = defineFeature({
  controllers: [CupAchieveTaskController, CupController],
  install(scope) {
    scope.provide(areaModels, { cupData: UserCupDataModel });
    scope.provide(moduleRooms, { [GameModule.Cup]: cupRoom });
    scope.provide(passes, {
      cup: {
        run: () => CupController.instance.passRun,
        isOver: (cupId) => CupController.instance.isRunOver(cupId),
      },
    });
    scope.provide(rankings, { cup: { canShow: isPassShown } });
    scope.provide(taskHandlers, cupTaskHandlers);
    // Gives the box of the current cup only, so there is none in the main game.
    scope.provide(unclaimedItemBoxes, {
      [BoardType.CUP]: () => userCups().currentCupData?.box ?? null,
    });
    scope.provide(rewardReceivers, {
      // The item goes to the cup whose chains contain it, which needn't be the one that the player
      // is in. An item that belongs to no cup can't be stored, so it is reported as lost.
      addCupItem(itemId) {
        const cup = userCups().cupOfItem(itemId);
        if (cup) cup.addUnclaimedItem(itemId);
        else reportLostReward(`cup item ${itemId}`);
      },
    });
    scope.provide(rewardKinds, {
      [TaskRewardType.Cup]: {
        isHidden: true,
        // `CupLimitTask` puts `taskCup` of its row into `goodId`, so the cup is won through the
        // ordinary payment of the great order's rewards.
        pay: ({ goodId = '' }) => CupController.instance.winCup(goodId),
      },
      [TaskRewardType.CupPassValue]: {
        // `BaseCupTask` lists pass points among its possible rewards without looking at the pass.
        // The conditions for them are here: the cup board, and a pass that is open for play.
        isValid: (type) => type === BoardType.CUP && passOf('cup').isOpenCanPlay,
        picture: () => board().loadPassIcon(),
        pay: ({ count }, { from }) =>
          void passOf('cup').addExpAndUplevel(count, { animationPoint: from, arc: true }),
      },
    });
    // Leaves out the current cup's board, which `selectCup` has already put into
    // `BoardController.boardDatas`, and cups that have no board yet. With three cups, of which the
    // second is current and the third has no board, only the first one's board remains. In the
    // main game no cup is current, so all existing cup boards are returned.
    scope.add(otherCupBoards, () => {
      const { cups, currentCupData } = userCups();
      const boards = cups.map((cup) => (cup === currentCupData ? null : cup.existingBoard));
      return boards.filter((board) => board !== null);
    });
  },
  screens: {
    controllers: [
      CupBoardViewController,
      CupRoomViewController,
      CupListViewController,
      CupIntroViewController,
      RestartTipsViewController,
      GetCupViewController,
    ],
    views: {
      // The controllers import their views only as types, so the code of a view is loaded when its
      // function here is called.
      CupBoardView: () => import('./views/cup-board-view'),
      CupRoomView: () => import('./views/cup-room-view'),
      CupListView: () => import('./views/cup-list-view'),
      CupIntroView: () => import('./views/cup-intro-view'),
      RestartTipsView: () => import('./views/restart-tips-view'),
      GetCupView: () => import('./views/get-cup-view'),
    },
    install(scope) {
      installModule(scope);
      installEntrances(scope);
      installGuides(scope);
      scope.add(strip.entrances, {
        ...passEntrance('cup', BoardType.CUP),
        // Must stay below the spread, so that it replaces any `isValid` that `passEntrance`
        // returns.
        isValid: (shown) => shown === BoardType.CUP && isPassShown(),
      });
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.CupLimitTask],
        prefab: 'remote/-cup/task/cup_limit_task_bottom',
        load: async () => (await import('./views/cup-limit-task-bottom')).CupLimitTaskBottom,
      });
      scope.provide(boardPorts, {
        // Once the cup is won, the items for the great order have no further use on its board.
        // Before that, or outside a cup, nothing counts as left over.
        isLeftOver({ itemConfig }) {
          const cup = userCups().currentCupData;
          return cup?.state === 'won' && cup.resetChains.includes(itemConfig.ownchain);
        },
      });
      scope.provide(passWindowOptions, {
        cup: { openPlaceToEarnPoints: showBoardTab, coversLevelsAhead: true },
      });
      scope.provide(redDots, {
        [RedDotType.NewChallenge]: () => CupController.instance.getFristCupData() !== null,
        [RedDotType.CupAchieve]: () =>
          CupAchieveTaskController.instance.hasReward(userCups().curCupId),
      });
      scope.provide(popups, {
        CupTrophyTask: new ShowViewTask(GetCupViewController, {
          urgency: 'owed',
          opensForBeginners: true,
          // The id comes from the saved preferences and `isCupTaken` from the cup's record, and
          // both are needed. An id that matches no cup, as after it has been cleared, opens
          // nothing.
          isDue: ({ unseenTrophyCupId }) =>
            userCups().getCupData(unseenTrophyCupId)?.isCupTaken ?? false,
          open: (window) => window.showView({ cupId: window.unseenTrophyCupId }),
          // The id is cleared only now, after `open` has read it. If the game closes before the
          // window is shown, the trophy is still owed at the next start.
          onShown: (window) => {
            window.unseenTrophyCupId = '';
          },
        }),
      });
      // The id must be set before the request, because `isDue` reads it.
      scope.add(cupHooks.won, ({ cupId }) => {
        Entry.require(GetCupViewController).unseenTrophyCupId = cupId;
        PopupJudge.request('CupTrophyTask');
      });
    },
  },
});

function installModule(scope: Scope): void {
  scope.provide(cupPages, { [TabStage.Board]: board, [TabStage.Room]: room });
  scope.provide(moduleRoomPages, { [GameModule.Cup]: room });
  scope.add(musicOverride, () => cupMusic(userCups().curCupId) ?? null);
  // Looks at all cups and not just the current one, because a challenge can be running while the
  // player is in the main game.
  scope.add(startHooks.preloadBundles, () =>
    userCups().cups.some((cup) => cup.isChallenging()) ? BOARD_BUNDLES : [],
  );
  scope.add(cupHooks.playerMustLeave, () => {
    tip('cup_closed');
    void Entry.require(TabBarManager).switchBetween(GameModule.Cup, GameModule.Main);
  });
  scope.add(moduleLeaving, () => {
    for (const window of [
      CupListViewController,
      CupIntroViewController,
      RestartTipsViewController,
      PassCardRemindViewController,
    ]) {
      Entry.require<AnyViewController>(window).hideView();
    }
    passWindowOf('cup').hideView();
    rankWindowOf('cup').hideRankWindows();
    // Only the room is destroyed here. Whether the board's view can stay is decided in
    // `moduleChanged`, when the next cup is known.
    room().destroyView();
  });
  // The switch must come first, because the lines after it read the new current cup. A board view
  // keeps the cup it was created for, so it may stay only if that cup can be shown next. If the
  // view shows cup A, going to the main game keeps it, since all cups' boards are listed. Entering
  // A again reuses it, but entering B lists only B's board, so the view is destroyed.
  scope.add(moduleChanged, (cupId) => {
    CupController.instance.switchCupAndSettle(cupId);
    const { cups, currentCupData } = userCups();
    board().destroyViewUnlessShowing(
      (currentCupData ? [currentCupData] : cups).map((cup) => cup.existingBoard),
    );
  });
}
