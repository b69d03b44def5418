/*
 * Draws the window in which `AuthorizeViewController` asks the player to log in. Releasing the
 * button passes `true` to the controller, the only value its answer type allows.
 */
import { registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { AuthorizeViewController } from './authorize-view-controller';

@registered('AuthorizeView')
export class AuthorizeView extends BaseView {
  declare viewController: AuthorizeViewController;
  private readonly parts = this.needs({ login_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-perks/authorize';
  }

  protected override onInit(): void {
    this.parts.login_btn.onTouchEnd = () => this.viewController.closeWithAnswer(true);
  }
}
