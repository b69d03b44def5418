import { i18nLabel } from '../../core/i18n-label';
import { Node, Prefab, registered } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { explainReward, rewardAt } from '../../ui/reward/reward-help';
import { isGiftDue } from './returning-gifts';
import { ReturningOpenType, type ReturningViewController } from './returning-view-controller';
import { SignInItem } from './sign-in-item';

/** The window with a gift on each of seven days, for players who have returned. */
@registered('ReturningView')
export class ReturningView extends BaseView<ReturningOpenType> {
  declare viewController: ReturningViewController;
  private readonly parts = this.needs({
    banner: Node,
    tip_label: PLButton,
    later_label: i18nLabel,
    close_btn: Node,
    prop_view: Prefab,
  });
  private days: readonly SignInItem[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/returning';
  }

  protected override onInit(): void {
    this.days = this.viewController.sginInRewards.map((_, day) => {
      const node = this.getNodeWithName(`sigin_item${day}`) as Node;
      const item = this.addChildView(new SignInItem(this.parts.prop_view));
      item.bindNode(node);
      node.component(PLButton).chooseActionOnPress(({ point }) => {
        // On the second of two quick taps, today's gift has already been claimed. That tap must not
        // open the explanation of a reward.
        const isTaken = day < this.viewController.returningData.signinDays;
        const touched = isTaken ? null : rewardAt(node, point);
        return () => {
          if (!this.claimDay(day, item) && touched) explainReward(touched);
        };
      });
      return item;
    });
    // The label says "tap", and is in the place where other windows have their button. So it works
    // like a button, and claims today's gift.
    this.parts.tip_label.onTouchEnd = () => {
      const today = this.viewController.returningData.signinDays;
      const item = this.days[today];
      if (item) this.claimDay(today, item);
    };
    // While the window is open, a new day can bring the next gift. The gift can also disappear
    // again, if the phone's clock was wrong and the new day hadn't really begun.
    this.eachSecond(() => {
      if (isGiftDue() !== this.parts.tip_label.node.active) this.refresh();
    });
    startGreeting(this.parts.banner);
  }

  protected override onOpen(type: ReturningOpenType): void {
    this.refresh();
    this.viewController.report('welcome_back_gift_open', { open_type: type });
  }

  private claimDay(day: number, item: SignInItem): boolean {
    if (!isGiftDue() || day !== this.viewController.returningData.signinDays) return false;
    this.viewController.signin(() => {
      item.showTaken(day);
      this.refreshHintAndCloseButton();
    });
    return true;
  }

  private refresh(): void {
    for (const [day, rewards] of this.viewController.sginInRewards.entries()) {
      this.days[day]?.showDay(rewards, day);
    }
    this.refreshHintAndCloseButton();
  }

  private refreshHintAndCloseButton(): void {
    const { close_btn, tip_label, later_label } = this.parts;
    const isOver = this.viewController.returningData.signinDays >= this.days.length;
    tip_label.node.active = isGiftDue();
    // If the window opened without a tap, the player can close it only after claiming the gift.
    close_btn.active = this.param !== ReturningOpenType.Popup || !tip_label.node.active;
    later_label.node.active = !tip_label.node.active;
    later_label.string = isOver ? 'returning_done' : 'returning_tomorrow';
  }
}
