import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { rewardReceivers } from '../../player/ports';
import { PassCardController } from './pass-card-controller';

/**
 * The rules that all passes share. Each live event with a pass registers it in the slot `passes`.
 */
export const passFeature = defineFeature({
  controllers: [PassCardController],
  install(scope) {
    scope.provide(rewardReceivers, {
      takePassCard: (reward) => Entry.require(PassCardController).takePassCard(reward),
    });
  },
});
