/*
 * Shows how long a new challenge would last and which tokens are concerned, and passes the
 * player's choice to the view controller. The view itself doesn't change the cup:
 * CupLimitTaskBottom awaits the controller's `askAndRestart` and goes on according to its result.
 */
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import type { CupData } from '../cup-data';
import type { RestartTipsViewController } from '../cup-windows';
import { challengeTokenName, newChallengeDurationText, showCupPicture, wiggle } from './show-cup';

/**
 * Asks for confirmation before a new challenge, because that removes the tokens (the items for the
 * great order) of the lost one.
 */
@registered('RestartTipsView')
export class RestartTipsView extends BaseView<CupData> {
  /**
   * `declare` only narrows the type of the inherited property. A real field here could overwrite
   * the inherited value with undefined.
   */
  declare viewController: RestartTipsViewController;
  private readonly parts = this.needs({
    trophy: Node,
    message: Label,
    note: Label,
    again_btn: PLButton,
    cancel_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-cup/intro';
  }

  protected override onInit(): void {
    this.parts.again_btn.onTouchEnd = () => this.viewController.closeWithAnswer('restart');
    // Closes without passing an answer, unlike the button above.
    this.parts.cancel_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen(cup: CupData): void {
    const { trophy, message, note } = this.parts;
    showCupPicture(trophy, cup.cupId);
    message.string = i18nManager.getLabel('cup_restart_question', [newChallengeDurationText(cup)]);
    note.string = i18nManager.getLabel('cup_restart_note', [challengeTokenName(cup)]);
    wiggle(trophy, 0.3);
  }
}
