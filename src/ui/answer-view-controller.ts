import type { AnyView } from './base-view';
import { QueuedViewController } from './queued-view-controller';

/** Shows a window that ends with the player's answer. */
export abstract class AnswerViewController<
  V extends AnyView,
  Answer,
> extends QueuedViewController<V> {
  /** The player has tapped for it. */
  override readonly interrupts: boolean = false;
  protected givenAnswer: Answer | undefined;

  /**
   * Resolves when the window has closed: with the answer, with `ifClosed` if the player closed the window
   * without one, or with undefined if the window couldn't open.
   */
  ask(param: V['param'], ifClosed?: Answer): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      this.enqueue(param, (wasShown) => {
        resolve(this.givenAnswer ?? (wasShown ? ifClosed : undefined));
        this.givenAnswer = undefined;
      });
    });
  }

  /** Only the first one counts. */
  closeWithAnswer(answer: Answer): void {
    if (!this.isViewVisible) return;
    this.givenAnswer = answer;
    this.hideView();
  }
}

/** For a question during which no other purchase or video can begin. */
export abstract class PromptAnswerViewController<
  V extends AnyView,
  Answer,
> extends AnswerViewController<V, Answer> {
  override readonly interrupts = true;
  protected override readonly isPrompt = true;
}
