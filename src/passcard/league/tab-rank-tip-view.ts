import { Node, registered, tween } from '../../engine';
import { BaseView, PLButton } from '../../ui';

/** Seconds between the appearances of two steps. */
const STEP_DELAY = 0.3;

/** Explains the league in three steps. */
@registered('TabRankTipView')
export class TabRankTipView extends BaseView {
  private readonly parts = this.needs({ steps: Node, ok_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  get areStepsAppearing(): boolean {
    return this.parts.steps.children.some(({ opacity }) => opacity < 255);
  }

  /** Ends the animation, so that all steps are visible at once. */
  showAll(): void {
    this.stopMotions();
    for (const step of this.parts.steps.children) Object.assign(step, { x: 0, opacity: 255 });
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen(): void {
    this.stopMotions();
    for (const [index, step] of this.parts.steps.children.entries()) {
      Object.assign(step, { x: 60, opacity: 0 });
      const arrival = tween(step).delay(index * STEP_DELAY);
      this.play(arrival.to(0.24, { x: 0, opacity: 255 }, { easing: 'circOut' }));
    }
  }
}
