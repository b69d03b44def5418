import { Node, registered, type Tween, tween } from '../../engine';
import { BaseView, PLButton } from '../../ui';

/** Seconds from one step to the next. */
const PACE = 0.3;

/** The league in three steps. */
@registered('TabRankTipView')
export class TabRankTipView extends BaseView {
  private readonly parts = this.needs({ steps: Node, ok_btn: PLButton });
  private motions: readonly Tween[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  /** Returns whether a step was still to come. */
  showAll(): boolean {
    const steps = this.parts.steps.children;
    const wasComing = steps.some(({ opacity }) => opacity < 255);
    for (const motion of this.motions) motion.stop();
    for (const step of steps) Object.assign(step, { x: 0, opacity: 255 });
    return wasComing;
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen(): void {
    this.showAll();
    this.motions = this.parts.steps.children.map((step, index) =>
      tween(Object.assign(step, { x: 60, opacity: 0 }))
        .delay(index * PACE)
        .to(0.24, { x: 0, opacity: 255 }, { easing: 'circOut' })
        .start(),
    );
  }
}
