import { registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { PetUsePromptViewController } from './pet-windows';

/**
 * Asks for confirmation before the player feeds a snack that the cat's order needs, because the
 * order pays more for it.
 */
@registered('PetUsePromptView')
export class PetUsePromptView extends BaseView {
  declare viewController: PetUsePromptViewController;
  private readonly parts = this.needs({ use_btn: PLButton, keep_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-pet/window';
  }

  protected override onInit(): void {
    this.parts.use_btn.onTouchEnd = () => this.viewController.closeWithAnswer(true);
    this.parts.keep_btn.onTouchEnd = () => this.viewController.closeWithAnswer(false);
  }
}
