/*
 * Gives developers shortcuts that add balloon pass points, or main pass points together with
 * energy use.
 */
import { passOf } from '../../passcard/model/pass-card-controller';
import { ResourceType } from '../../player/resource-type';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { BalloonController } from './balloon-controller';

export const testActions: TestActions = {
  [TestFun.AddFlower]: { run: () => passOf('balloon').addExpAndUplevel(30) },
  [TestFun.AddPl]: {
    run: () => {
      passOf('mainLine').addExpAndUplevel(1000, { resourceType: ResourceType.MainBp });
      // The event is told about 100 spent energy only while it is open. The main pass gains its
      // 1000 points either way.
      const event = BalloonController.instance;
      if (event.isActivityOpen) event.onEnergyCost(100);
    },
  },
};
