import { playerHooks } from '../../player/ports';
import { AnswerViewController, type AnyView } from '../../ui';

/** A question to the player that closes without an answer when its subject is over. */
export abstract class EventQuestionViewController<
  V extends AnyView,
  Answer,
> extends AnswerViewController<V, Answer> {
  /** Whether the question still makes sense. Checked every second while it is open. */
  protected abstract get isStillRelevant(): boolean;

  protected override onInit(): void {
    super.onInit();
    this.scope.add(playerHooks.secondPassed, () => {
      if (this.isViewVisible && !this.isStillRelevant) this.hideView();
    });
  }
}
