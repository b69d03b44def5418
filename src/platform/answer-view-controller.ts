import type { AnyView } from '../ui/base-view';
import { QueuedViewController } from '../ui/queued-view-controller';

/** Shows a window that ends with the player's answer. */
export abstract class AnswerViewController<
  V extends AnyView,
  Answer,
> extends QueuedViewController<V> {
  private given: Answer | undefined;

  /** Settles when the window is gone: without an answer if it was closed, or could not come. */
  ask(param: V['param']): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      this.enqueue(param, () => {
        resolve(this.given);
        this.given = undefined;
      });
    });
  }

  /** Only the first one counts. */
  answer(answer: Answer): void {
    if (!this.isViewVisible) return;
    this.given = answer;
    this.hideView();
  }
}
