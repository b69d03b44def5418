import { Entry } from '../../core/entry';
import { Node, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PrivacyDetailViewController } from './privacy-detail-view-controller';
import type { PrivacyViewController } from './privacy-view-controller';

/** It comes before the language table is there, so all its texts are in the prefab. */
@registered('PrivacyView')
export class PrivacyView extends BaseView {
  declare viewController: PrivacyViewController;

  private readonly parts = this.needs({
    message: Node,
    refused: Node,
    terms_btn: PLButton,
    refuse_btn: PLButton,
    agree_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginprivacy';
  }

  protected override onInit(): void {
    const { terms_btn, refuse_btn, agree_btn } = this.parts;
    terms_btn.onTouchEnd = () => Entry.require(PrivacyDetailViewController).showView();
    refuse_btn.onTouchEnd = () => this.tellRefused(true);
    agree_btn.onTouchEnd = () => this.viewController.agree();
  }

  protected override onOpen(): void {
    this.tellRefused(false);
  }

  /** The dialog stays: whoever refused may think again. */
  private tellRefused(refused: boolean): void {
    this.parts.refused.active = refused;
    this.parts.message.active = !refused;
  }
}
