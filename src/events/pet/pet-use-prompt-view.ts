import { registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import type { PetUsePromptViewController } from './pet-windows';

/** Asks before a snack is fed that the cat's order wants, and would pay more for. */
@registered('PetUsePromptView')
export class PetUsePromptView extends BaseView {
  declare viewController: PetUsePromptViewController;
  private readonly parts = this.needs({ use_btn: PLButton, keep_btn: PLButton });
  /** It comes up under a finger that is tapping, and that must not answer it unseen. */
  private isRead = false;

  override viewPrefabDirectory(): string {
    return 'remote/-pet/window';
  }

  protected override onInit(): void {
    this.parts.use_btn.onTouchEnd = () => this.isRead && this.viewController.answer(true);
    this.parts.keep_btn.onTouchEnd = () => this.isRead && this.viewController.answer(false);
  }

  protected override onOpen(): void {
    this.isRead = false;
  }

  protected override onOpenAnimationComplete(): void {
    this.isRead = true;
  }
}
