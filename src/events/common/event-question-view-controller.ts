import { playerHooks } from '../../player/ports';
import { AnswerViewController, type AnyView } from '../../ui';

/** A question that is withdrawn when what it asks about is over. */
export abstract class EventQuestionViewController<
  V extends AnyView,
  Answer,
> extends AnswerViewController<V, Answer> {
  /** Asked while the question stands there. */
  protected abstract get isStillOpen(): boolean;

  protected override onInit(): void {
    super.onInit();
    this.scope.add(playerHooks.secondPassed, () => {
      if (this.isViewVisible && !this.isStillOpen) this.hideView();
    });
  }
}
