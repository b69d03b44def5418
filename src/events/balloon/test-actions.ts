import { passOf } from '../../passcard/model/pass-card-controller';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';

export const testActions: TestActions = {
  [TestFun.AddFlower]: { run: () => passOf('balloon').addExpAndUplevel(30) },
};
