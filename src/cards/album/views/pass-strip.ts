/*
 * Shows a strip that reflects the state of the season's pass and opens the pass window when
 * tapped. Three pass events redraw it, and each redraw reads the season and the pass afresh, so
 * the strip keeps no state of its own. It doesn't draw itself when it is bound, so its owner has
 * to call `refresh` for the first time.
 */
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, ProgressBar, Sprite } from '../../../engine';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { PassReward } from '../../../passcard/model/pass-define';
import { passWindowOf } from '../../../passcard/window/pass-card-view-controller';
import { SDKManager } from '../../../platform/sdk-manager';
import { ChildView } from '../../../ui';
import { RewardStyle } from '../../../ui/reward/reward-define';
import { rewardAmountText } from '../../../ui/reward/reward-icons';
import { setRewardPicture } from '../../../ui/reward/reward-manager';
import { CardController } from '../../model/card-controller';

/** Shows the progress towards the next level of the season's pass, and the reward of that level. */
export class PassStrip extends ChildView {
  private readonly parts = this.needs({
    progress_bar: ProgressBar,
    progress_label: Label,
    reward_icon: Sprite,
    reward_num: Label,
  });

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => passWindowOf('cards').showView());
    const { ADD_PASS_EXP, GET_SINGLE_REWARD_PASS, PASSCAED_BUY_SUCCESS } = EventName;
    for (const event of [ADD_PASS_EXP, GET_SINGLE_REWARD_PASS, PASSCAED_BUY_SUCCESS]) {
      this.addEventListener(event, () => this.refresh());
    }
  }

  refresh(): void {
    const season = CardController.instance.cardActivity;
    // Without a season, the second condition is already false, so the strip is hidden.
    this.node.active =
      SDKManager.Pay.hasPay && !!season?.isOnline() && !season.isOnlineButNotOpen();
    if (!this.node.active) return;
    const { progress_bar, progress_label, reward_icon, reward_num } = this.parts;
    const pass = passOf('cards');
    const { progress, level, currentExp, needExp } = pass.passCardDisplayData;
    const finished = pass.isHasUnGeted() ? 'album_pass_finished' : 'album_pass_claimed';
    const isFull = needExp === 0;
    // The end of the season takes precedence over a full pass. Otherwise this is false until the
    // pass is full, and the label shows numbers such as "30/50".
    const state = season?.isOnlineButClose() ? 'album_pass_over' : isFull && finished;
    progress_bar.progress = progress;
    progress_label.string = state ? i18nManager.getLabel(state) : `${currentExp}/${needExp}`;
    // Levels count from 1 here and the index from 0, so level 3 reads index 2. A full pass, or a
    // level without a reward, gives null and an empty amount.
    const [reward = null] = isFull
      ? []
      : pass.rewardsOf({ index: level - 1, track: PassReward.Normal });
    void setRewardPicture(reward_icon, reward, RewardStyle.Box);
    reward_num.string = reward ? rewardAmountText(reward) : '';
  }
}
