/*
 * Connects the gift's window to two moments: at warm-up the controller may offer the gift, and
 * when a link is opened it gets the link's query. Neither call is awaited, so the hooks don't wait
 * for the window.
 */
import { linkOpened } from '../../activities/links/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { startHooks } from '../../core/ports';
import { NewYearGiftViewController } from './new-year-gift-view-controller';

/** A gift for those who come by the link of a campaign. */
export const launchGiftFeature = defineFeature({
  screens: {
    controllers: [NewYearGiftViewController],
    views: { NewYearGiftView: () => import('./new-year-gift-view') },
    install(scope) {
      const gift = () => Entry.require(NewYearGiftViewController);
      scope.add(startHooks.warmUp, () => void gift().offer());
      scope.add(linkOpened, ({ query }) => void gift().checkCanGetReward(query));
    },
  },
});
