/*
 * Shows the privacy terms and the user agreement as two tabs with one page visible at a time. At
 * the start, the titles and texts of the platform's own configuration replace those in the prefab;
 * without one, the prefab's stay.
 */
import { i18nManager } from '../../core/i18n-manager';
import { fadeInNewContent, Label, Node, RichText, registered, ToggleGroup } from '../../engine';
import { BaseView } from '../../ui';
import { PlatformManager } from '../platform-manager';

/** The full terms, on two pages. */
@registered('PrivacyDetailView')
export class PrivacyDetailView extends BaseView {
  private readonly parts = this.needs({
    tabs: ToggleGroup,
    privacy: Node,
    agreement: Node,
    privacy_tab: Node,
    agreement_tab: Node,
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginprivacy';
  }

  protected override onInit(): void {
    // Registered before the early return below, so the tabs also work without a custom
    // configuration.
    this.parts.tabs.node.on('selected', (page) => this.showTab(page), this);
    const config = PlatformManager.instance.platform.customPrivacyConfig();
    if (!config) return;
    this.fillTab('privacy', config.privacyTitle, config.privacyFileName);
    this.fillTab('agreement', config.agreementTitle, config.agreementFileName);
  }

  /**
   * The title is shown as it is, while `textKey` is looked up in the language table. Page
   * 'privacy' fills the labels under `privacy_tab`.
   */
  private fillTab(page: 'privacy' | 'agreement', title: string, textKey: string): void {
    for (const label of this.parts[`${page}_tab`].getComponentsInChildren(Label)) {
      label.string = title;
    }
    for (const terms of this.parts[page].getComponentsInChildren(RichText)) {
      terms.string = i18nManager.getLabel(textKey);
    }
  }

  private showTab(index: number): void {
    this.parts.privacy.active = index === 0;
    this.parts.agreement.active = index === 1;
    fadeInNewContent(index === 0 ? this.parts.privacy : this.parts.agreement);
  }
}
