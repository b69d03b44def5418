/*
 * Fills the rules window once, when it is initialised, with the luck numbers and the odds by card
 * level. They are read from `wish-odds`, so a change there needs no edit here.
 */
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { cardLevelOdds, FULL_LUCK, luckPerMerge, ODDS_TOTAL } from '../wish-odds';

/** Explains the wish merge. The odds shown here are the ones that the draw uses. */
@registered('CardDivinationRuleView')
export class CardDivinationRuleView extends BaseView {
  private readonly parts = this.needs({ luck_rule: Label, odds: Node, ok_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/rule/prefab';
  }

  protected override onInit(): void {
    const { luck_rule, odds, ok_btn } = this.parts;
    luck_rule.string = i18nManager.getLabel('wish_rule_luck_note', [luckPerMerge(), FULL_LUCK]);
    for (const [index, share] of cardLevelOdds().entries()) {
      // Rows are matched to odds by position, and a share without a row is skipped.
      const label = odds.children[index]?.find('share')?.component(Label);
      // Multiplying first avoids rounding noise: with a total of 100, a share of 7 gives 7,
      // whereas 7 / 100 * 100 gives 7.000000000000001.
      if (label) label.string = `${(share * 100) / ODDS_TOTAL}%`;
    }
    ok_btn.onTouchEnd = () => this.close();
  }
}
