/*
 * Lets the player browse the grades and see the rules and prizes of each. The window opens at the
 * player's own grade, and a tap on another toggle rebuilds the text and the prize rows through
 * `showGrade`. The mark on the player's own grade is separate from this selection, and is moved by
 * `markOwnGrade` when the league's data changes.
 */
import { i18nManager } from '../../core/i18n-manager';
import {
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  registered,
  ScrollView,
  ToggleGroup,
} from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { BaseView } from '../../ui';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { GRADES, zonesOf } from '../rank/league-rules';
import { League } from './league';
import { gradeName } from './league-header';
import { leagueDataChanged } from './ports';
import { weekRewardRows } from './week';

/**
 * Explains the ten grades. For the chosen grade, it shows who moves up or down, and the prize of
 * each place.
 */
@registered('TabRankRuleView')
export class TabRankRuleView extends BaseView {
  private readonly parts = this.needs({
    grades: ToggleGroup,
    own_grade: Node,
    zones: Label,
    prizes: ScrollView,
    prize_row: Prefab,
    prize: Prefab,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  protected override onInit(): void {
    const { grades, prizes } = this.parts;
    grades.onSelect = (index) => {
      // Toggles count from 0 and grades from 1, so the toggle with index 3 shows grade 4.
      this.showGrade(index + 1);
      fadeInNewContent(prizes.node);
    };
    // Moves only the mark. The grade that the player is reading about stays selected.
    this.scope.add(leagueDataChanged, () => this.isActive() && this.markOwnGrade());
  }

  protected override onOpen(): void {
    // The grade is 0 while it isn't known. The window then opens at grade 1.
    const grade = League.instance.shownGrade || 1;
    this.parts.grades.selectedIndex = grade - 1;
    this.markOwnGrade();
    // Fills in the rules directly, so the content doesn't depend on whether setting
    // `selectedIndex` calls `onSelect`.
    this.showGrade(grade);
  }

  /**
   * Marks the player's own grade. While the grade isn't known, as without a network, no grade is
   * marked.
   */
  private markOwnGrade(): void {
    const { grades, own_grade } = this.parts;
    // An unknown grade of 0 looks up index -1, which gives undefined and so hides the mark.
    const own = grades.toggles[League.instance.shownGrade - 1];
    own_grade.active = own !== undefined;
    // There is a single mark node, which moves into the toggle of the own grade.
    if (own) own_grade.parent = own.node;
  }

  private showGrade(grade: number): void {
    const { zones, prizes, prize_row, prize } = this.parts;
    const { lastUp, firstDown } = zonesOf(grade);
    // The lowest and the highest grade have texts of their own, because a player can't drop below
    // the one or rise above the other.
    const rule = grade === 1 ? 'lowest' : grade === GRADES ? 'highest' : 'between';
    zones.string = i18nManager.getLabel(`league_rule_${rule}`, [
      gradeName(grade),
      lastUp,
      firstDown,
    ]);

    // The rows of the grade shown before must go first, or the new ones would be added below them.
    prizes.content?.destroyAllChildren();
    for (const { numberMin, numberMax, reward } of weekRewardRows(grade)) {
      const row = prize_row.instantiate();
      // A row for a single place shows just its number: 1 to 1 gives "1", while 4 to 10 gives
      // "4-10".
      const places = numberMin === numberMax ? numberMin : `${numberMin}-${numberMax}`;
      row.child('places').component(Label).string = i18nManager.getLabel('league_place', [places]);
      prizes.content?.addChild(row);
      lineUpRewards(row.child('line'), prize, rewardsOfProps(reward));
    }
    // The player may have scrolled down in the prizes of another grade.
    prizes.scrollToTop();
  }
}
