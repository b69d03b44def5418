/*
 * Fills the window on opening from a single read of the controller's `rewardConfigs`. The same
 * entries give the merged reward tiles and the two numbers in the summary text, and nothing here
 * listens for later changes.
 */
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered } from '../../../engine';
import { mergeRewardsForDisplay } from '../../../player/reward-tables';
import { fillRewardTiles } from '../../../ui/reward/reward-line';
import { EventView } from '../../common/event-view';
import { isBigReward, rewardsOf } from '../scratch-card';
import { ScratchController } from '../scratch-controller';

/** Lists all rewards that the player has won with the cards of this run. */
@registered('ScratchGetRewardInfoView')
export class ScratchGetRewardInfoView extends EventView {
  private readonly parts = this.needs({ summary: Label, cards: Node, nothing: Node });

  protected override onOpen(): void {
    super.onOpen();
    const { summary, cards, nothing } = this.parts;
    const won = ScratchController.instance.scratchData.rewardConfigs;
    const rewards = mergeRewardsForDisplay(won.flatMap(rewardsOf));
    const wins = won.filter(isBigReward).length;
    // With 12 entries of which 1 is big, `scratch_summary` gets 12 and 1. Without a big one, the
    // other text gets 12 and 0.
    const text = wins > 0 ? 'scratch_summary' : 'scratch_summary_so_far';
    summary.string = i18nManager.getLabel(text, [won.length, wins]);
    nothing.active = rewards.length === 0;
    fillRewardTiles(cards, rewards);
  }
}
