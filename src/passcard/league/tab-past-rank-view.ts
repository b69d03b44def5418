/*
 * Shows a list that the caller passes in as the window's parameter, with the player's own result
 * above it. The page of the rank tab loads the list before it opens this window, so the first rows
 * and the own place are there at once. Further pages are requested through the same list object
 * while the player scrolls.
 */
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { Atlas, Label, Node, registered } from '../../engine';
import { BaseView } from '../../ui';
import { RankList } from '../rank/rank-list';
import type { LeagueList } from './league-list';
import { titleAndBadgeOf } from './row-looks';

/** Shows the final list of the previous week in one of the league's rankings. */
@registered('TabPastRankView')
export class TabPastRankView extends BaseView<LeagueList> {
  private readonly parts = this.needs({
    title: i18nLabel,
    result: Label,
    ranking: Node,
    badges: Atlas,
  });
  private readonly ranking = this.addChildView(new RankList());

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  protected override onInit(): void {
    this.ranking.bindNode(this.parts.ranking);
  }

  protected override onOpen(list: LeagueList): void {
    const { title, result, badges } = this.parts;
    // Place 0 stands for a player who isn't in the list, and is also used if there is no data.
    // Both cases lead to the text `league_past_none`.
    const { selfRank = 0, selfValue = 0, peakLastRank } = list.data ?? {};
    title.string = list.kind === 'peak' ? 'league_past_peak' : 'league_past_region';
    // The value in `peakLastRank` takes precedence over `selfValue`. For place 12 with a
    // `selfValue` of 340 and no `peakLastRank`, the text gets 12 and 340.
    result.string = i18nManager.getLabel(selfRank > 0 ? 'league_past_own' : 'league_past_none', [
      selfRank,
      peakLastRank?.value ?? selfValue,
    ]);
    this.ranking.showRanking({
      pages: list,
      requestNextPage: () => list.requestNextPage(),
      lookOf: (rank, isSelf) => titleAndBadgeOf(badges, rank, isSelf),
    });
  }
}
