/*
 * Draws one achievement and lets the player claim its prize. `setAchievement` can be called
 * repeatedly on the same row, since it sets the parts anew from the achievement's state. Claiming
 * goes through `CupAchieveTaskController`, and the row animates only the rewards that it returns.
 */
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, Node, type Prefab, ProgressBar, tween } from '../../../engine';
import { FunctionsUtils } from '../../../player/functions-utils';
import { rewardsOfProps } from '../../../player/reward-tables';
import { ChildView, PLButton } from '../../../ui';
import { lineUpRewards } from '../../../ui/reward/reward-line';
import { type Achievement, CupAchieveTaskController } from '../cup-achieve-task-controller';

/** The opacity of prizes that the player has already claimed. */
const TAKEN = 110;

/** One achievement in the cup's window, with its goal, its progress and its prize. */
export class CupAchieveRow extends ChildView {
  private readonly parts = this.needs({
    task_name: Label,
    progress: ProgressBar,
    count: Label,
    prizes: Node,
    claim_btn: PLButton,
    done: Node,
  });

  constructor(private readonly rewardIcon: Prefab) {
    super();
  }

  setAchievement(cupId: string, achievement: Achievement | undefined): void {
    const { parts } = this;
    // Without an achievement the row is hidden, and its parts keep their old content.
    this.node.active = achievement !== undefined;
    if (!achievement) return;
    const { row, value, state } = achievement;
    parts.task_name.string = i18nManager.getLabel(row.taskName, [row.taskTarget]);
    // A fraction of the goal: 3 of 12 gives 0.25.
    parts.progress.progress = value / row.taskTarget;
    parts.count.string = `${value}/${row.taskTarget}`;
    for (const { node } of [parts.progress, parts.count]) fade(node, state !== 'claimable');
    fade(parts.claim_btn.node, state === 'claimable');
    fade(parts.done, state === 'claimed');
    parts.prizes.opacity = state === 'claimed' ? TAKEN : 255;
    lineUpRewards(parts.prizes, this.rewardIcon, rewardsOfProps(String(row.taskBonus)));
    // Assigned and not added, so a reused row claims only the achievement that it shows now.
    parts.claim_btn.onTouchEnd = () => {
      const rewards = CupAchieveTaskController.instance.claim(cupId, row);
      // An empty result means that there is nothing to celebrate, so the row stays as it is.
      if (rewards.length === 0) return;
      for (const reward of rewards) {
        FunctionsUtils.playGetRewardAnimation(reward, parts.prizes.worldPosition);
      }
      FunctionsUtils.doCheckScaleAnim(parts.done).start();
      // Starts from full opacity, so the dimming is visible even if the prizes are already dimmed.
      tween(parts.prizes).set({ opacity: 255 }).to(0.2, { opacity: TAKEN }).start();
    };
  }
}
