import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { rewardOwners } from '../../player/ports';
import { PassCardController } from './pass-card-controller';

/** The rules of all passes. Each is switched on by its own event: see `passes`. */
export const passFeature = defineFeature({
  controllers: [PassCardController],
  install(scope) {
    scope.provide(rewardOwners, {
      takePassCard: (reward) => Entry.require(PassCardController).takePassCard(reward),
    });
  },
});
