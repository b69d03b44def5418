/*
 * Adds a developer action that gives the pet pass 100 points through the same call as a delivered
 * order's bonus.
 */
import { passOf } from '../../passcard/model/pass-card-controller';
import { ResourceType } from '../../player/resource-type';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';

export const testActions: TestActions = {
  [TestFun.AddPluzz]: {
    run: () => passOf('pet').addExpAndUplevel(100, { resourceType: ResourceType.PetPassValue }),
  },
};
