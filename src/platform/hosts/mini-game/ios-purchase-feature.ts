import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { type IosGuide, IosPurchaseViewController } from './ios-purchase-view-controller';

export const iosPaymentGuideFeature = defineFeature({
  screens: {
    controllers: [IosPurchaseViewController],
    views: { IosPurchaseView: () => import('./ios-purchase-view') },
  },
});

/** Shows the player how to pay outside the game. Returns whether they want to do that. */
export const askToPayOutsideGame = async (guide: IosGuide): Promise<boolean> =>
  (await Entry.require(IosPurchaseViewController).ask(guide)) ?? false;
