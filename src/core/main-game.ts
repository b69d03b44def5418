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
   * Called when a part of the start has failed, for example without a network. Resolves when the
   * player wants to try again, and that part is then repeated.
   */
  waitForRetryOrRestart(error: unknown): Promise<void>;
}
