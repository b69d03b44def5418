/*
 * Lets the player choose between a guest's progress and an account's, with the level of each on
 * display. The levels arrive when the dialog opens, and a tap on either button closes it through
 * the controller with 'guest' or 'account' as the answer.
 */
import { i18nManager } from '../../core/i18n-manager';
import { Label, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { PlayerChoice, PlayerChoiceViewController } from './player-choice-view-controller';

@registered('PlayerChoiceView')
export class PlayerChoiceView extends BaseView<PlayerChoice> {
  /**
   * `declare` only narrows the type. A real field here could overwrite the controller that the
   * base class holds.
   */
  declare viewController: PlayerChoiceViewController;
  private readonly parts = this.needs({
    guest_level: Label,
    account_level: Label,
    stay_btn: PLButton,
    account_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/playerchoice';
  }

  protected override onInit(): void {
    this.parts.stay_btn.onTouchEnd = () => this.viewController.closeWithAnswer('guest');
    this.parts.account_btn.onTouchEnd = () => this.viewController.closeWithAnswer('account');
  }

  protected override onOpen({ guestLevel, accountLevel }: PlayerChoice): void {
    this.parts.guest_level.string = i18nManager.getLabel('tab_level', [guestLevel]);
    this.parts.account_level.string = i18nManager.getLabel('tab_level', [accountLevel]);
  }
}
