import { playerHooks } from '../../player/ports';
import { AnswerViewController, type AnyView } from '../../ui';

/**
 * A window with a question to the player. It closes without an answer when the question has become
 * pointless, for example because the event is over.
 */
export abstract class EventQuestionViewController<
  V extends AnyView,
  Answer,
> extends AnswerViewController<V, Answer> {
  /** Checked every second while the question is open. */
  protected abstract get isQuestionStillValid(): boolean;

  protected override onInit(): void {
    super.onInit();
    this.scope.add(playerHooks.secondPassed, () => {
      if (this.isViewVisible && !this.isQuestionStillValid) this.hideView();
    });
  }
}
