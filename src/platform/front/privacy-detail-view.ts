import { Node, registered, ToggleGroup } from '../../engine';
import { BaseView } from '../../ui';

/** The full terms, on two pages. */
@registered('PrivacyDetailView')
export class PrivacyDetailView extends BaseView {
  private readonly parts = this.needs({ tabs: ToggleGroup, privacy: Node, agreement: Node });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginprivacy';
  }

  protected override onInit(): void {
    this.parts.tabs.node.on('selected', (page) => this.turnTo(page), this);
  }

  private turnTo(page: number): void {
    this.parts.privacy.active = page === 0;
    this.parts.agreement.active = page === 1;
  }
}
