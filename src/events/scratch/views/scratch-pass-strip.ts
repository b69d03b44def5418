import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, Node, ProgressBar } from '../../../engine';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { passWindowOf } from '../../../passcard/window/pass-card-view-controller';
import { ChildView } from '../../../ui';
import { ScratchController } from '../scratch-controller';

/**
 * Up to this level, the pass doesn't open by itself, because the card is still new to the player.
 */
const QUIET_LEVELS = 2;

/** Shows the pass's progress above the card. A tap opens the pass. */
export class ScratchPassStrip extends ChildView {
  private readonly pass = passOf('scratch');
  private readonly parts = this.needs({
    progress: ProgressBar,
    progress_label: Label,
    level_label: Label,
    dot: Node,
  });

  protected override onInit(): void {
    this.addClickEventListener(this.node, () => passWindowOf('scratch').showView());
    this.addEventListener(EventName.GET_SINGLE_REWARD_PASS, this.updateView);
  }

  updateView(): void {
    // Don't update after the end of the run, because the window is about to close.
    if (!ScratchController.instance.isActivityOpen) return;
    const { pass, parts } = this;
    this.node.active = pass.isOpenToPlayer;
    if (!pass.isOpenToPlayer) return;
    const { progress, level, currentExp, needExp } = pass.passCardDisplayData;
    const hasRewards = pass.isHasUnGeted();
    parts.level_label.string = String(level);
    fade(parts.dot, hasRewards);
    parts.progress.progress = progress;
    parts.progress_label.string =
      needExp > 0
        ? `${currentExp}/${needExp}`
        : i18nManager.getLabel(hasRewards ? 'album_pass_finished' : 'album_pass_claimed');
  }

  openPassIfRewardsWait(): void {
    const { pass } = this;
    const isDue = pass.isOpenToPlayer && pass.isHasUnGeted() && pass.level > QUIET_LEVELS;
    if (isDue) passWindowOf('scratch').showView();
  }
}
