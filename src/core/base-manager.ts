import { Service } from './service';

/** A service of the whole game. Managers are created before controllers, and get every frame. */
export abstract class BaseManager extends Service {
  update(delta: number): void {
    this.onUpdate?.(delta);
  }

  lateUpdate(_delta: number): void {}

  protected onUpdate?(delta: number): void;
  /** Once, when the root view is up. */
  onGameStart(): void {}
}
