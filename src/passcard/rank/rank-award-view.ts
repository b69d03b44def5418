import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, Prefab, registered, tween, uiSound } from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { PLButton } from '../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../ui/reward/celebration';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { SkinnedView } from './skinned-view';

/**
 * Shows the player's place and prize in one settled list. A tap anywhere closes it, and the prize
 * is claimed.
 */
@registered('RankAwardView')
export class RankAwardView extends SkinnedView<pbMsg.ActivityRankSettleRecord> {
  private readonly parts = this.needs({
    all_mask: PLButton,
    rays: Node,
    confetti: Node,
    trophies: Node,
    ranking_label: Label,
    score_label: Label,
    awards: Node,
    claim_btn: PLButton,
    rank_prize: Prefab,
  });

  protected override onInit(): void {
    super.onInit();
    for (const button of [this.parts.all_mask, this.parts.claim_btn]) {
      button.onTouchEnd = () => this.close();
    }
  }

  protected override onOpen({
    activityParam,
    rankType,
    rank,
    score,
    propsId,
  }: pbMsg.ActivityRankSettleRecord): void {
    const { rays, confetti, trophies, ranking_label, score_label, awards, ...parts } = this.parts;
    const isDay = rankType === pbMsg.EnRankType.RANK_TYPE_DAY;
    const key = isDay ? 'event_rank_award_day' : 'event_rank_award_group';
    // Each cup can have a title of its own, because two cups can end on the same day.
    const title = `event_rank_title_${this.viewController.rankName}_${activityParam}`;
    const ribbon = this.skin.find('ribbon/title')?.getComponent(Label);
    if (ribbon && i18nManager.has(title)) ribbon.string = i18nManager.getLabel(title);
    ranking_label.string = i18nManager.getLabel(key, [rank]);
    score_label.string = String(score);
    // Each of the first places has its own medal. All other places share the last picture.
    const shown = Math.min(rank, trophies.children.length) - 1;
    for (const [index, trophy] of trophies.children.entries()) trophy.active = index === shown;
    lineUpRewards(awards, parts.rank_prize, rewardsOfProps(propsId));

    const popUp = (node: Node, delay: number) => {
      const { scale } = node;
      return tween(node.setScale(0)).delay(delay).to(0.3, { scale }, { easing: 'backOut' });
    };
    this.play(
      turnRaysTween(rays),
      popUp(trophies.setScale(1), 0.1),
      ...awards.children.map((award, index) => popUp(award, 0.35 + 0.12 * index)),
      popUpAndPulseTween(parts.claim_btn.node, 0.6),
    );
    throwConfetti(confetti);
    uiSound.play(AudioPath.PB_LEVEL_SHOW);
  }
}
