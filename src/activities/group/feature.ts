/*
 * Offers the group invitation in two ways: by a button, and as a pop-up that opens without a tap.
 * Both use the same controller, which keeps what it remembers in `PlayerPrefs`.
 */
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { featureButtons } from '../entrances/ports';
import { popups } from '../popups/ports';
import { ShowViewTask } from '../popups/show-view-task';
import { TapEnterGroupDailyShowViewController } from './tap-enter-group-daily-show-view-controller';

const groupWindow = () => Entry.require(TapEnterGroupDailyShowViewController);

/** Invites players to join the players' group. */
export const groupFeature = defineFeature({
  screens: {
    controllers: [TapEnterGroupDailyShowViewController],
    views: { TapEnterGroupDailyShowView: () => import('./tap-enter-group-daily-show-view') },
    install(scope) {
      // Without this reset, the pop-up would stay away for good after it was shown once.
      scope.add(playerHooks.dayBeganOnDevice, () => groupWindow().resetTapOpenCache());
      scope.provide(featureButtons, {
        [ClientButtonType.TAP_ENTER_GROUP]: {
          canShow: () => groupWindow().buttonCanShow(),
          onClickHandle: () => groupWindow().showView(),
        },
      });
      scope.provide(popups, {
        TapEnterGroupDailyShowViewPopTask: new ShowViewTask(TapEnterGroupDailyShowViewController, {
          urgency: 'news',
          // Stricter than `buttonCanShow`: the button stays after the player has seen the
          // invitation or followed the link, but the pop-up doesn't come again.
          isDue: (controller) => controller.canShowView(),
        }),
      });
    },
  },
});
