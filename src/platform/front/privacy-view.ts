import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { fadeInNewContent, Label, Node, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { PlatformManager } from '../platform-manager';
import { PrivacyDetailViewController } from './privacy-detail-view-controller';
import type { PrivacyViewController } from './privacy-view-controller';

/**
 * Asks the player to agree to the terms. In the browser this happens before the language table is
 * loaded, so the browser's texts are in the prefab.
 */
@registered('PrivacyView')
export class PrivacyView extends BaseView {
  declare viewController: PrivacyViewController;

  private readonly parts = this.needs({
    message: Label,
    refused: Node,
    promises: Node,
    consent: Node,
    paragraph: Label,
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
    refuse_btn.onTouchEnd = () => this.setRefusalShown(true);
    agree_btn.onTouchEnd = () => this.viewController.agree();

    const config = PlatformManager.instance.platform.customPrivacyConfig();
    if (!config) return;
    const { message, promises, consent, paragraph } = this.parts;
    message.string = i18nManager.getLabel('privacy_read_first');
    paragraph.string = config.title;
    promises.active = false;
    consent.active = true;
  }

  protected override onOpen(): void {
    this.setRefusalShown(false);
  }

  /**
   * Shows or hides the text that says what a refusal means. The dialog stays open, because a player
   * who has refused may change their mind.
   */
  private setRefusalShown(refused: boolean): void {
    const { refused: answer, message } = this.parts;
    answer.active = refused;
    message.node.active = !refused;
    fadeInNewContent(refused ? answer : message.node);
  }
}
