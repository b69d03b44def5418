/*
 * Shows the card groups of one season, which is passed in when the window opens. The group list is
 * bound to the window's own node during setup; each opening then sets the title, fills the list
 * with the season's sorted groups, and flips them in.
 */
import { i18nLabel } from '../../../core/i18n-label';
import { registered } from '../../../engine';
import { BaseView } from '../../../ui';
import type { CardMatchData } from '../../model/card-match-data';
import { GroupList } from './group-list';

@registered('CardGroupHistoryView')
export class CardGroupHistoryView extends BaseView<CardMatchData> {
  private readonly parts = this.needs({ title: i18nLabel });
  private readonly list = this.addChildView(new GroupList(true));

  override viewPrefabDirectory(): string {
    return 'remote/-card/history';
  }

  protected override onInit(): void {
    this.list.bindNode(this.node);
  }

  protected override onOpen(season: CardMatchData): void {
    this.parts.title.string = season.name;
    this.list.showGroups(season.getSortCardDatas());
    this.list.flipIn();
  }
}
