import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { orderAccepted } from '../fulfilment/ports';
import { packPurchaseBegan } from '../gift-packs/ports';
import { ActivityGiftpackController } from './activity-giftpack-controller';

const packs = () => Entry.require(ActivityGiftpackController);

/**
 * Renews the quotas of the scratch event's gift packs with each run, and reports their purchases.
 */
export const scratchPacksFeature = defineFeature({
  controllers: [ActivityGiftpackController],
  install(scope) {
    scope.add(packPurchaseBegan, ({ id }) => packs().trackViewBuyEvent(id));
    scope.add(orderAccepted, ({ pid }) => packs().trackViewBuySuccessEvent(pid));
  },
});
