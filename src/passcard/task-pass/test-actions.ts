/*
 * Provides a test action that adds 1000 to the `mainLine` pass through its own `addExpAndUplevel`,
 * with `MainBp` as the resource type.
 */
import { ResourceType } from '../../player/resource-type';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { passOf } from '../model/pass-card-controller';

export const testActions: TestActions = {
  [TestFun.AddPl]: {
    run: () => passOf('mainLine').addExpAndUplevel(1000, { resourceType: ResourceType.MainBp }),
  },
};
