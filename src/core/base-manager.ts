import { Service } from './service';

/**
 * Base class for services of the whole game. Managers are created before controllers, and are
 * updated in every frame.
 */
export abstract class BaseManager extends Service {
  update(delta: number): void {
    this.onUpdate?.(delta);
  }

  lateUpdate(_delta: number): void {}

  protected onUpdate?(delta: number): void;
  /** Called once, when the root view is visible. */
  onGameStart(): void {}
}
