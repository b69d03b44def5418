import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { defineFeature } from '../../core/define-feature';
import {
  PassCardRemindViewController,
  PassCardSureViewController,
} from './remind-view-controllers';
import { isReminderDue, reminders } from './reminders';

/**
 * Reminds players, between the end of play and the end of a run, that they can still buy the tracks
 * of a pass.
 */
export const passPurchaseReminderFeature = defineFeature({
  screens: {
    controllers: [PassCardRemindViewController, PassCardSureViewController],
    views: {
      PassCardRemindView: () => import('./pass-card-remind-view'),
      PassCardSureView: () => import('./pass-card-sure-view'),
    },
    install(scope) {
      for (const reminder of reminders) {
        const task = new ShowViewTask(PassCardRemindViewController, {
          urgency: 'offer',
          isDue: () => isReminderDue(reminder),
          open: (window) => window.showView({ name: reminder.pass }),
        });
        scope.provide(popups, { [reminder.task]: task });
      }
    },
  },
});
