import { EventName } from '../../../core/event-name';
import { fade, Node, registered, tween, tweens } from '../../../engine';
import { PLButton } from '../../../ui';
import { EventView } from '../../common/event-view';
import type { ChefPassCardRuleViewController } from '../chef-windows';

/** Seconds in which one step appears, before the next one begins. */
const STEP = 0.5;

/**
 * Explains in six steps how to earn points, from the first tap to the prizes. At the first showing
 * in a run, the steps appear one by one, and a tap anywhere shows them all at once. When all steps
 * are visible, a tap closes the window.
 */
@registered('ChefPassCardRuleView')
export class ChefPassCardRuleView extends EventView {
  declare viewController: ChefPassCardRuleViewController;
  private readonly parts = this.needs({
    steps: Node,
    maskButton: PLButton,
    collectButton: PLButton,
    over: Node,
  });

  protected override onInit(): void {
    super.onInit();
    this.parts.collectButton.onTouchEnd = () => this.viewController.goToCollect();
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.showStepsAndButton);
  }

  protected override onOpen(): void {
    super.onOpen();
    this.showStepsAndButton();
    if (!this.viewController.isFirstShow) return;
    const { steps, maskButton, collectButton } = this.parts;
    maskButton.onTouchEnd = () => this.showStepsAndButton();
    collectButton.node.active = false;
    for (const [index, step] of steps.children.entries()) {
      const pop = tween(step.setScale(0)).delay(index * STEP);
      pop.to(STEP, { scale: 1 }, { easing: 'backOut' });
      if (step === steps.children.at(-1)) pop.call(() => this.showStepsAndButton());
      pop.start();
    }
  }

  private showStepsAndButton(): void {
    const { steps, maskButton, collectButton, over } = this.parts;
    for (const step of steps.children) {
      tweens.stopAllOf(step);
      if (step.wasVisibleLastFrame) tween(step).to(0.15, { scale: 1 }).start();
      else step.setScale(1);
    }
    const { isActivityOpen } = this.viewController.event;
    const { node } = collectButton;
    maskButton.onTouchEnd = () => this.close();
    if (isActivityOpen && !node.active) {
      tween(node.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
    fade(node, isActivityOpen);
    fade(over, !isActivityOpen);
  }
}
