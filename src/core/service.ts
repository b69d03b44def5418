import { Scope } from './port';

/** What managers and controllers share: one of each class lives as long as the game. */
export abstract class Service {
  /** What it takes while it runs, such as listeners and timers, ends with the game. */
  protected readonly scope = new Scope();

  init(): void {
    this.onInit();
  }

  destroy(): void {
    this.scope.dispose();
    this.onDestroy();
  }

  protected onInit(): void {}
  onAppEnterForeground(): void {}
  onAppEnterBackground(): void {}
  onDestroy(): void {}
}
