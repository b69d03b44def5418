/*
 * Fits the shared rules window and the shared question window to the pet event by supplying a
 * prefab, an event controller and a validity check.
 */
import { registered } from '../../engine';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { EventQuestionViewController } from '../common/event-question-view-controller';
import { PetPassCardController } from './pet-pass-card-controller';
import type { PetUsePromptView } from './pet-use-prompt-view';

@registered('PetRuleViewController')
export class PetRuleViewController extends PassRulesViewController {
  readonly prefab = 'remote/-pet/window/pet_rule_view';
  readonly event = PetPassCardController.instance;
}

@registered('PetUsePromptViewController')
export class PetUsePromptViewController extends EventQuestionViewController<
  PetUsePromptView,
  boolean
> {
  /**
   * Looks at the event alone, not at the snack that the question is about.
   */
  protected get isQuestionStillValid(): boolean {
    return PetPassCardController.instance.isActivityValid();
  }
}
