import type { TestActions } from '../ui/developer/test-actions';
import { TestFun } from '../ui/developer/test-fun';
import { deleteAccountAndRestart } from './login/delete-account';

export const testActions: TestActions = {
  [TestFun.DeleteDevAccount]: { closesList: true, run: () => void deleteAccountAndRestart() },
};
