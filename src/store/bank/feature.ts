/*
 * Connects the piggy bank to payments, the board, the task strip, the feature buttons and the
 * popups. Most callbacks ask BankController for the bank's state when they run, so nothing here
 * keeps a copy. A paid order goes through `grant`, and `showRewards` then announces the result by
 * events. The popup tasks share one BankViewController and differ in when they are due and how
 * they open it.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { boardViewHooks } from '../../board/view/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { strip } from '../../tasks/ports';
import { fulfilments } from '../fulfilment/ports';
import { BankController } from './bank-controller';
import { BankTriggerType } from './bank-define';
import { BankFloatingWindowController } from './bank-floating-window-controller';
import { BankViewController, clearDayAutoShowCount } from './bank-view-controller';

/**
 * Looks the instance up at each call, so loading this module doesn't need the controller yet.
 */
const bank = () => BankController.instance;

/** The piggy bank: saves diamonds for completed orders, and sells them. */
export const bankFeature = defineFeature({
  controllers: [BankController],
  install(scope) {
    scope.provide(fulfilments, {
      [pbMsg.EnPayPointType.PIGGY_BANK]: {
        grant: (order, options) => bank().onBankBuy(order, options),
        showRewards({ rewards }) {
          EventManager.dispatch(EventName.BANK_BUY_SUCC, rewards);
          // An open BankView redraws on this event, unless it is frozen while a gift or purchase
          // is still arriving.
          EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE);
        },
      },
    });
  },
  screens: {
    controllers: [BankViewController, BankFloatingWindowController],
    views: {
      BankView: () => import('./bank-view'),
      BankFloatingWindow: () => import('./bank-floating-window'),
    },
    install(scope) {
      scope.add(playerHooks.dayBeganOnDevice, clearDayAutoShowCount);
      scope.add(boardViewHooks.closed, () => {
        const window = Entry.require(BankFloatingWindowController);
        // The board can close while the floating window isn't shown, so only a visible one is
        // hidden.
        if (window.isViewVisible) window.hideView();
      });
      scope.add(strip.trailingViews, {
        prefab: 'remote/-bank/banktask/bank_task_view',
        load: async () => (await import('./bank-task-view')).BankTaskView,
        isValid: () => bank().canShow(),
      });
      scope.provide(featureButtons, {
        [ClientButtonType.PIGGY_BANK]: {
          canShow: () => bank().canShow(),
          onClickHandle: () => Entry.require(BankViewController).displayView(BankTriggerType.MAIN),
          // The icon follows the savings: progress index 2 gives `bank_2`.
          getIconName: () => `bank_${bank().getProgressIdx()}`,
        },
      });
      scope.provide(popups, {
        BankViewTask: new ShowViewTask(BankViewController, {
          urgency: () => (bank().canTakeReward() ? 'owed' : 'offer'),
          // A claimable gift makes the window due even if it has already been shown automatically.
          // Without one, `canShow()` must hold and `hadAutoShow()` must be false, so a mere offer
          // doesn't keep coming back.
          isDue: (window) => bank().canTakeReward() || (bank().canShow() && !window.hadAutoShow()),
          open: (window) => window.displayView(BankTriggerType.LOGIN),
          onShown: (window) => window.addDayAutoShowCount(),
        }),
        BankNewsTask: new ShowViewTask(BankViewController, {
          urgency: 'offer',
          isDue: (window) => window.canOpenAsPopup,
          open: (window) => window.openAsPopup(),
        }),
        // Opens the window again. It had closed itself, so that a claimed gift could fly to its
        // counter.
        BankReturnTask: new ShowViewTask(BankViewController, {
          urgency: 'owed',
          opensForBeginners: true,
          isDue: (window) => window.canReopenAfterGift,
          open: (window) => window.displayView(BankTriggerType.AFTER_REWARD),
        }),
      });
    },
  },
});
