import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, Prefab, ProgressBar, registered } from '../../engine';
import { rewardsForCompletingLevel } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { BaseView } from '../base-view';
import { INK } from '../reward/reward-define';
import { replaceRewardTiles } from '../reward/reward-tile';
import { levelPorts } from './ports';

@registered('LevelInfoView')
export class LevelInfoView extends BaseView {
  private readonly parts = this.needs({
    level_label: Label,
    exp_label: Label,
    level_pro: ProgressBar,
    next_label: i18nLabel,
    note: i18nLabel,
    summit: Node,
    reward_layout: Node,
    rewardItem: Prefab,
  });

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/uplevel';
  }

  protected override onOpen(): void {
    const { level_label, exp_label, level_pro, next_label, reward_layout, rewardItem } = this.parts;
    const { userData } = PlayerManager.instance;
    const { level } = userData;
    const experience = userData.resData.getResourceByType(ResourceType.Exp);
    const need = userData.getNowLevelNeedExp();
    const isTop = need <= 0;
    const isEnd = isTop || !levelPorts.hasMoreExp();
    level_label.string = String(level);
    exp_label.string = isTop ? i18nManager.getLabel('level_info_max') : `${experience}/${need}`;
    level_pro.progress = isTop ? 1 : experience / need;
    const endText = isTop ? 'level_info_top' : 'room_more_soon';
    next_label.string = isEnd ? endText : 'level_info_next';
    next_label.params = [level + 1];
    replaceRewardTiles(
      reward_layout,
      rewardItem,
      isEnd ? [] : mergeRewardsForDisplay(rewardsForCompletingLevel(level)),
      {
        nameColor: INK,
      },
    );
    this.parts.summit.active = isEnd;
    this.parts.note.string = isEnd ? 'level_info_thanks' : 'TC_DENGJI_TS';
  }
}
