import { Scope } from './port';

/**
 * Base class of managers and controllers. Each class has one instance, which lasts as long as the
 * game.
 */
export abstract class Service {
  /**
   * Collects what the service registers, such as listeners and timers, and removes it when the game
   * ends.
   */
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
