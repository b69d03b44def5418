import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { type IosGuide, IosPurchaseViewController } from './ios-purchase-view-controller';

export const iosPurchaseFeature = defineFeature({
  screens: {
    controllers: [IosPurchaseViewController],
    views: { IosPurchaseView: () => import('./ios-purchase-view') },
  },
});

/** Returns whether the player goes that way. */
export const showIosPaymentGuide = async (guide: IosGuide): Promise<boolean> =>
  (await Entry.require(IosPurchaseViewController).ask(guide)) ?? false;
