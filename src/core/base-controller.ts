/** A feature's state and rules; one of each class, found through `Entry.getController`. */
export abstract class BaseController {
  init(): void {
    this.onInit();
  }

  gameStart(): void {
    this.onGameStart();
  }

  protected onInit(): void {}
  /** Once, when the root view is up. */
  protected onGameStart(): void {}
  onAppEnterForeground(): void {}
  onAppEnterBackground(): void {}
  onDestroy(): void {}
}
