import { EventName } from '../../core/event-name';
import { fade, type Node, registered, strayTaps, type Tween, tween } from '../../engine';
import { PLButton } from '../../ui';
import { rankings } from './ports';
import type { BaseRankRuleViewController } from './rank-view-controllers';
import { SkinnedView } from './skinned-view';

const STEPS = 8;
/** Seconds that each step takes to appear. The steps follow one after the other. */
const STEP_TIME = 0.5;

/**
 * Explains how a ranking works. The first time in a run, the steps appear one by one, and a tap
 * shows them all.
 */
@registered('RankRuleView')
export class RankRuleView extends SkinnedView {
  declare viewController: BaseRankRuleViewController;
  private readonly parts = this.needs({ all_mask: PLButton, step_8: PLButton });
  private steps: readonly Node[] = [];
  private growing: readonly Tween[] = [];

  protected override onInit(): void {
    super.onInit();
    // The first step explains how points are earned. It belongs to the event's skin.
    this.steps = Array.from({ length: STEPS }, (_, index) =>
      index === 0 ? this.skin.find('step_1') : this.getNodeWithName(`step_${index + 1}`),
    ).filter((step) => step !== null);
    this.parts.all_mask.onTouchEnd = () => {
      if (this.growing.length === 0) return this.close();
      // A second tap right after this one must not close the window, because the player hasn't read
      // the steps yet.
      strayTaps.noteButtonReplaced();
      this.showAllAndMarkSeen();
    };
    this.parts.step_8.onTouchEnd = () => this.viewController.leaveToEarnPoints();
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => {
      if (!this.canEarnPoints) fade(this.parts.step_8.node, false);
    });
  }

  protected override onOpen(): void {
    const { isFirstShow } = this.ranking;
    const hidesPlayButton = rankings[this.viewController.rankName]?.hidesPlayButtonAtFirst;
    this.parts.step_8.node.active = this.canEarnPoints && !(isFirstShow && hidesPlayButton);
    if (!isFirstShow) return;
    this.growing = this.steps.map((step, index) =>
      tween(step.setScale(0))
        .delay(STEP_TIME * index)
        .to(STEP_TIME, { scale: 1 }, { easing: 'backOut' })
        .call(() => index === STEPS - 1 && this.showAllAndMarkSeen())
        .start(),
    );
  }

  protected override onClose(): void {
    this.showAllAndMarkSeen();
  }

  private get canEarnPoints(): boolean {
    return this.ranking.activity?.isOpenCanPlay() ?? false;
  }

  private showAllAndMarkSeen(): void {
    for (const growth of this.growing) growth.stop();
    this.growing = [];
    for (const step of this.steps) {
      if (step.wasVisibleLastFrame) tween(step).to(0.15, { scale: 1 }).start();
      else step.setScale(1);
    }
    this.ranking.markRulesSeen();
  }
}
