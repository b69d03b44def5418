import type { BaseController } from './base-controller';
import type { Feature } from './define-feature';

/** What start-up needs from the game. It calls the methods in this order. */
export interface IGame {
  readonly features: readonly Feature[];
  prepare(): Promise<void>;
  onLoadRootViewStart(): void;
  rootViewController(): BaseController;
  startGameLogic(): void;
  /**
   * Called when a step of the start has failed. Resolves when the player wants to try again, and
   * the step is then repeated.
   */
  waitForRetry(error: unknown): Promise<void>;
}
