import { Service } from './service';

/** A feature's state and rules. */
export abstract class BaseController extends Service {
  gameStart(): void {
    this.onGameStart();
  }

  /** Once, when the root view is up. */
  protected onGameStart(): void {}
}
