/*
 * Draws the reward window and passes a tap on its button to the view controller. The animations
 * start during initialization, while a refresh reads the rewards and the button's text from the
 * controller again.
 */
import { i18nManager } from '../core/i18n-manager';
import { Label, Node, Prefab, tween } from '../engine';
import { BaseView, PLButton } from '../ui';
import { startGreeting } from '../ui/greeting';
import { popUpAndPulseTween } from '../ui/reward/celebration';
import { showRewardTiles } from '../ui/reward/prop-view';
import type { PerkViewController } from './perk-view-controller';

/**
 * The window of a perk. It shows what the player must do in the host program, the reward for that,
 * and one button.
 */
export abstract class PerkView extends BaseView {
  declare viewController: PerkViewController;
  protected readonly perk = this.needs({
    banner: Node,
    steps: Node,
    rewards: Node,
    invitation: Node,
    action_btn: PLButton,
    action_label: Label,
    prop_view: Prefab,
  });

  protected override onInit(): void {
    const { banner, steps, invitation, action_btn } = this.perk;
    // The action is looked up at the moment of the tap, because it can change while the window is
    // open: after a share, the same button claims the reward.
    action_btn.onTouchEnd = () => void this.viewController.buttonAction.run();
    startGreeting(banner);
    popUpAndPulseTween(invitation, 0.1).start();
    for (const [index, step] of steps.children.entries()) {
      // The steps appear one after another: with three steps, the delays are 0.1, 0.15 and 0.2.
      // Scale 0 hides each step until its turn.
      const pop = tween(step.setScale(0)).delay(0.1 + index * 0.05);
      pop.to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
  }

  protected override onOpen(): void {
    this.refresh();
  }

  refresh(): void {
    const { rewards, hasRewardLeft, buttonAction } = this.viewController;
    showRewardTiles(this.perk.rewards, this.perk.prop_view, rewards, !hasRewardLeft);
    this.perk.action_label.string = i18nManager.getLabel(buttonAction.text);
  }
}
