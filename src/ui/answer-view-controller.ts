import type { AnyView } from './base-view';
import { QueuedViewController } from './queued-view-controller';

/** Shows a window that asks a question. `ask` resolves with the player's answer. */
export abstract class AnswerViewController<
  V extends AnyView,
  Answer,
> extends QueuedViewController<V> {
  /**
   * False because the player has asked for the window by a tap, so it doesn't interrupt anything.
   */
  override readonly interrupts: boolean = false;
  protected givenAnswer: Answer | undefined;

  /**
   * Resolves when the window has closed: with the answer, with `ifClosed` if the player closed the
   * window without one, or with undefined if the window couldn't open.
   */
  ask(param: V['param'], ifClosed?: Answer): Promise<Answer | undefined> {
    return new Promise((resolve) => {
      this.enqueue(param, (wasShown) => {
        resolve(this.givenAnswer ?? (wasShown ? ifClosed : undefined));
        this.givenAnswer = undefined;
      });
    });
  }

  /**
   * Closes the window with this answer. Further answers are ignored, because the window is already
   * closing.
   */
  closeWithAnswer(answer: Answer): void {
    if (!this.isViewVisible) return;
    this.givenAnswer = answer;
    this.hideView();
  }
}

/** For questions that block the game: while one is open, no other purchase or video can begin. */
export abstract class PromptAnswerViewController<
  V extends AnyView,
  Answer,
> extends AnswerViewController<V, Answer> {
  override readonly interrupts = true;
  protected override readonly isPrompt = true;
}
