// Release builds leave this file out, with all that only it needs.
import type { TestActions } from '../ui/developer/test-actions';
import { TestBox } from '../ui/developer/test-box';

/** Found by their files, so that no feature has to import what only testers need. */
const actions = import.meta.glob<TestActions>('../**/test-actions.ts', {
  eager: true,
  import: 'testActions',
});

export const openTestTools = (): Promise<void> =>
  TestBox.open(Object.assign({}, ...Object.values(actions)));
