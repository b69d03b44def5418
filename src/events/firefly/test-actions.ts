/*
 * Connects a developer test action to the firefly event's match score.
 */
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { FireflyController } from './firefly-controller';

/**
 * The controller is looked up when the action runs, not at import.
 */
export const testActions: TestActions = {
  [TestFun.AddFireflyMatchScore]: { run: () => FireflyController.instance.tryAddMatchValue(50) },
};
