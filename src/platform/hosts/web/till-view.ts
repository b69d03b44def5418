import { Label, Node, registered, tween } from '../../../engine';
import { mergeRewardsForDisplay } from '../../../player/reward-tables';
import { pbMsg } from '../../../protocol/messages';
import { BaseView, PLButton } from '../../../ui';
import { fillRewardTiles } from '../../../ui/reward/reward-line';
import { RewardManager } from '../../../ui/reward/reward-manager';
import type { Bill } from '../../pay/ports';
import { formatPrice } from '../../pay/price';
import type { TillViewController } from './till-view-controller';

/**
 * The payment window for browsers, which have no payment channel with a window of its own. Without
 * a bill, it says that nothing can be bought.
 */
@registered('TillView')
export class TillView extends BaseView<Bill | null> {
  declare viewController: TillViewController;
  private readonly parts = this.needs({
    open: Node,
    closed: Node,
    receipt: Node,
    goods: Node,
    good: Label,
    price: Label,
    till_pay_btn: PLButton,
    till_fail_btn: PLButton,
    till_cancel_btn: PLButton,
    ok_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/till';
  }

  protected override onInit(): void {
    const { till_pay_btn, till_fail_btn, till_cancel_btn, ok_btn } = this.parts;
    till_pay_btn.onTouchEnd = () => this.viewController.closeWithAnswer('pay');
    till_fail_btn.onTouchEnd = () => this.viewController.closeWithAnswer('fail');
    for (const button of [till_cancel_btn, ok_btn]) button.onTouchEnd = () => this.close();
  }

  protected override onOpen(bill: Bill | null): void {
    const { open, closed, receipt, good, price } = this.parts;
    open.active = bill !== null;
    closed.active = bill === null;
    if (!bill) return;
    good.string = bill.name;
    this.showGoods(bill);
    price.string = formatPrice(bill.fen / 100);
    receipt.scaleY = 0;
    tween(receipt).delay(0.08).to(0.3, { scaleY: 1 }, { easing: 'backOut' }).start();
  }

  /**
   * Shows as many of the goods as fit, but no cards and no goods without a picture. If nothing else
   * is sold, shows a single wrapped gift.
   */
  private showGoods({ rewards }: Bill): void {
    const shown = mergeRewardsForDisplay(rewards).filter(
      (one) => !RewardManager.isHidden(one) && one.type !== pbMsg.EnRewardType.REWARD_TYPE_CARD,
    );
    if (shown.length === 0) shown.push(...rewards.slice(0, 1));
    const { goods } = this.parts;
    fillRewardTiles(goods, shown);
    for (const [index, tile] of goods.children.entries()) {
      (tile.children[1] as Node).active = (shown[index]?.amount ?? 0) > 1;
    }
  }
}
