/*
 * Plugs the pet event into the shared extension points: pass, rankings, order handler and rewards,
 * and, under `screens`, the strip card, buttons, popups and guides. A delivered order pays through
 * two hidden reward kinds: one raises the pass, the other lowers the energy pool that
 * `PetPassCardController` keeps. The rules themselves live in that controller, which the callbacks
 * here look up when they run. View classes come in through dynamic imports, so loading this module
 * doesn't load them.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import type { BoardType } from '../../board/model/game-board-define';
import { boardViewHooks } from '../../board/view/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { passButton, passEntrance } from '../../passcard/entrance/pass-entrance';
import { registerPassPointItems } from '../../passcard/model/board-points';
import { passOf } from '../../passcard/model/pass-card-controller';
import { PassReward } from '../../passcard/model/pass-define';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { passWindowOptions } from '../../passcard/window/ports';
import { ResourceType } from '../../player/resource-type';
import { strip } from '../../tasks/ports';
import { rewardKinds } from '../../tasks/reward-kinds';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import { passRulesTask } from '../common/popup-tasks';
import { PET_BOARDS } from './pet-define';
import { installGuides } from './pet-guides';
import { PetLimitTaskHandler } from './pet-limit-task';
import { isSnack, PetPassCardController } from './pet-pass-card-controller';
import { PetRuleViewController, PetUsePromptViewController } from './pet-windows';

/**
 * A function rather than a constant, so the lookup through `Entry.require` happens at each use and
 * not while the module loads.
 */
const pet = () => PetPassCardController.instance;
const resourceType = ResourceType.PetPassValue;

/**
 * The pet event: producers sometimes make snacks as well, which the player feeds to a cat. That
 * raises the level of the event's pass.
 */
export const petFeature = defineFeature({
  controllers: [PetPassCardController],
  install(scope) {
    scope.provide(passes, { pet: {} });
    scope.provide(rankings, { pet: {} });
    registerPassPointItems(scope, 'pet', resourceType, 'pet_task_upload');
    scope.provide(taskHandlers, { [TaskType.PetLimitTask]: PetLimitTaskHandler });
    // Shared by both rewards below. The board matters as well as the event: `validForBoard` is
    // false for a board without cat orders.
    const hidden = { isHidden: true, isValid: (board: BoardType) => pet().validForBoard(board) };
    scope.provide(rewardKinds, {
      [TaskRewardType.PetPassValue]: {
        ...hidden,
        pay({ count }, { from }) {
          passOf('pet').addExpAndUplevel(count, { resourceType, animationPoint: from });
          // The cat's strip card listens for this event and starts its playing animation.
          EventManager.dispatch(EventName.PET_LIMIT_TASK_COMPLETE);
        },
      },
      [TaskRewardType.PetScoreReduce]: {
        ...hidden,
        // Here `count` is the order's `deduct`, which the player never receives. The pool may drop
        // below zero: with 10 in the pool and a `deduct` of 15 it becomes -5, and new snacks wait
        // until spent energy has made up for it.
        pay: ({ count }) => pet().onLimitTaskComplete(count),
      },
    });
  },
  screens: {
    controllers: [PetRuleViewController, PetUsePromptViewController],
    views: { PetUsePromptView: () => import('./pet-use-prompt-view') },
    install(scope) {
      // The properties after the spread win over any of the same name from `passEntrance`, so they
      // have to stay below it.
      scope.add(strip.entrances, {
        ...passEntrance('pet', ...PET_BOARDS),
        prefab: 'remote/-pet/entrance/prefab/pet_entrance',
        load: async () => (await import('./pet-strip-card')).PetEntrance,
      });
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.PetLimitTask],
        prefab: 'remote/-pet/order/pet_limit_task_bottom',
        load: async () => (await import('./pet-limit-task-bottom')).PetLimitTaskBottom,
      });
      // An item that isn't a snack gets `null`, not a promise. For a snack, `Boolean` turns a
      // missing answer into false, so the snack isn't used without a clear yes.
      scope.add(boardViewHooks.confirmUse, (item) =>
        isSnack(item) ? Entry.require(PetUsePromptViewController).ask().then(Boolean) : null,
      );
      scope.provide(activityButtons, {
        [ClientActivityType.PET_PASS]: { ...passButton('pet'), getIconName: buttonIconName },
      });
      scope.provide(passWindowOptions, {
        pet: {
          openRules: () => Entry.require(PetRuleViewController).showView(),
          boards: PET_BOARDS,
        },
      });
      scope.provide(popups, { PetRuleViewTask: passRulesTask(PetRuleViewController, 'pet') });
      installGuides(scope);
    },
  },
});

/**
 * Returns the name of the accessory that the cat on the entrance button wears. It shows the best
 * paid track of the pass that the player has bought. Empty if the player has bought none.
 */
function buttonIconName(): string {
  // The higher track is tested first, so a player who owns both gets the crown and not the bow.
  if (passOf('pet').getPaied(PassReward.High)) return 'pet_crown';
  return passOf('pet').getPaied(PassReward.Middle) ? 'pet_bow' : '';
}
