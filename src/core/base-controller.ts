import { Service } from './service';

/** Base class for the state and rules of a feature. */
export abstract class BaseController extends Service {
  gameStart(): void {
    this.onGameStart();
  }

  /** Called once, when the root view is visible. */
  protected onGameStart(): void {}
}
