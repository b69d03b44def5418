import { Service } from './service';

/** Base class for the state and rules of a feature. */
export abstract class BaseController extends Service {
  /** Tells the controller that the game has started. Subclasses override `onGameStart` instead. */
  gameStart(): void {
    this.onGameStart();
  }

  /** Called once, when the root view is visible. */
  protected onGameStart(): void {}
}
