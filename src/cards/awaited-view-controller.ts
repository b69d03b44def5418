import { type AnyView, BaseViewController } from '../ui';

/** A window that is waited for. */
export abstract class AwaitedViewController<
  V extends AnyView,
  Choice,
> extends BaseViewController<V> {
  private choice: Choice | undefined;
  private onGone: (() => void) | null = null;

  /** For the view: the player has confirmed. */
  onGoOnHandle(choice: Choice): void {
    if (!this.isViewVisible) return;
    this.choice = choice;
    this.hideView();
  }

  override viewDidDisappear(): void {
    const { onGone } = this;
    this.onGone = null;
    onGone?.();
  }

  /** Resolves when it is gone: with `ifClosed` unless confirmed, with nothing if it wasn't shown. */
  protected ask(param: V['param'], ifClosed?: Choice): Promise<Choice | undefined> {
    if (this.onGone) return Promise.resolve(undefined);
    this.choice = ifClosed;
    return new Promise((resolve) => {
      this.onGone = () => resolve(this.choice);
      void this.showSoon(param).then((isOpen) => {
        if (isOpen) return;
        this.onGone = null;
        resolve(undefined);
      });
    });
  }
}
