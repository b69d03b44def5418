import type { Entry } from './entry';

/** A service that lives for the whole run, one of each class, found through `Entry.getManager`. */
export abstract class BaseManager {
  entry!: Entry;

  init(entry: Entry): void {
    this.entry = entry;
    this.onInit();
  }

  update(delta: number): void {
    this.onUpdate?.(delta);
  }

  lateUpdate(_delta: number): void {}

  protected onInit(): void {}
  protected onUpdate?(delta: number): void;
  /** Once, when the root view is up. */
  onGameStart(): void {}
  onAppEnterForeground(): void {}
  onAppEnterBackground(): void {}
  onDestroy(): void {}
}
