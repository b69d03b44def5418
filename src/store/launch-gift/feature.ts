import { linkOpened } from '../../activities/links/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { NewYearGiftViewController } from './new-year-gift-view-controller';

/** A gift for those who come by the link of a campaign. */
export const launchGiftFeature = defineFeature({
  screens: {
    controllers: [NewYearGiftViewController],
    views: { NewYearGiftView: () => import('./new-year-gift-view') },
    install(scope) {
      scope.add(linkOpened, ({ query }) => {
        void Entry.require(NewYearGiftViewController).checkCanGetReward(query);
      });
    },
  },
});
