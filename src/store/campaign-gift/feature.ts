import { linkOpened } from '../../activities/deep-links/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { startHooks } from '../../core/ports';
import { campaignGift } from './campaign-gift';
import { NewYearGiftViewController } from './new-year-gift-view-controller';

/** A gift for players who open the game through a campaign's link. */
export const campaignGiftFeature = defineFeature({
  screens: {
    controllers: [NewYearGiftViewController],
    views: { NewYearGiftView: () => import('./new-year-gift-view') },
    install(scope) {
      const gift = () => Entry.require(NewYearGiftViewController);
      scope.add(startHooks.warmUp, () => PopupJudge.request('CampaignGiftTask'));
      scope.add(linkOpened, ({ query }) => gift().checkCanGetReward(query));
      scope.provide(popups, {
        // Also offers the gift if the player followed the link before this start of the game.
        CampaignGiftTask: new ShowViewTask(NewYearGiftViewController, {
          urgency: 'owed',
          opensForBeginners: true,
          isDue: () => campaignGift.isClaimable,
        }),
      });
    },
  },
});
