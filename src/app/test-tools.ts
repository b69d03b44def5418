// Release builds don't contain this file, nor the modules that only it imports.
import type { TestActions } from '../ui/developer/test-actions';
import { TestBox } from '../ui/developer/test-box';

/**
 * The test actions of all features. Their files are found by name, so that no feature has to import
 * code that only testers need.
 */
const actions = import.meta.glob<TestActions>('../**/test-actions.ts', {
  eager: true,
  import: 'testActions',
});

export const openTestTools = (): Promise<void> =>
  TestBox.open(Object.assign({}, ...Object.values(actions)));
