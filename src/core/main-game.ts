import type { BaseController } from './base-controller';
import type { Feature } from './define-feature';

/** What start-up asks of the game, in the order of its calls. */
export interface IGame {
  readonly features: readonly Feature[];
  prepare(): Promise<void>;
  onLoadRootViewStart(): void;
  rootViewController(): BaseController;
  startGameLogic(): void;
  /**
   * A step of the start failed. Settles when the player wants to try again; the step then runs
   * once more.
   */
  waitForRetry(error: unknown): Promise<void>;
}
