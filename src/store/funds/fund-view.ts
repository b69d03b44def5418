import { i18nManager } from '../../core/i18n-manager';
import { fade, Label, ListView, Node, registered, Sprite } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { totalRewardAmount } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { BaseView, ChildView, PLButton, pulseOnce } from '../../ui';
import { explainReward, rewardAt } from '../../ui/reward/reward-help';
import { RowViews } from '../../ui/row-views';
import { GiftBoxGoods } from '../gift-packs/gift-box-goods';
import { floatPropsForever } from '../gift-packs/offer-motion';
import { type Fund, type Milestone, rewardsOf } from './fund';
import type { FundViewController } from './fund-view-controllers';

/**
 * The window of a fund: the list of its milestones, and one button that buys the fund or claims all
 * rewards that the player has reached.
 */
export abstract class FundView extends BaseView<void> {
  declare viewController: FundViewController;
  private readonly parts = this.needs({
    scene: Node,
    total: Label,
    note: Label,
    list: ListView,
    buy_btn: PLButton,
    price: Label,
    claim_btn: PLButton,
    next_level: Label,
  });
  private readonly rows = new RowViews(this, () => new MilestoneRow(() => this.highlightButton()));

  private get fund(): Fund {
    return this.viewController.fund;
  }

  override viewPrefabDirectory(): string {
    return 'remote/-views/fund';
  }

  protected override onInit(): void {
    const { scene, list, buy_btn, claim_btn } = this.parts;
    floatPropsForever(scene);
    list.setItemRenderEvent((node, index) =>
      this.rows.viewFor(node).showMilestone(this.fund, index),
    );
    buy_btn.onTouchEnd = () => void this.fund.pay();
    claim_btn.onTouchEnd = () =>
      FunctionsUtils.showFullScreenRewardViewWithPbData(this.fund.claimAll());
    this.addEventListener(this.fund.event, () => this.refresh());
  }

  protected override onOpen(): void {
    const { fund } = this;
    fund.markOpened();
    this.refresh();
    const next = fund.milestones.findIndex(({ id }) => !fund.isClaimed(id));
    this.parts.list.scrollToIndex(Math.max(next - 1, 0));
  }

  /** Lets the bottom button pulse, because a tap on a row neither buys nor claims anything. */
  private highlightButton(): void {
    const { buy_btn, claim_btn, next_level } = this.parts;
    pulseOnce(...[buy_btn, claim_btn, next_level].map(({ node }) => node));
  }

  private refresh(): void {
    const { total, note, list, buy_btn, price, claim_btn, next_level } = this.parts;
    const { fund } = this;
    const { milestones, unclaimedMilestones, isPaid } = fund;
    const next = milestones.find(({ id }) => !fund.isClaimed(id));
    total.string = String(diamondsIn(milestones));
    const isWaiting = unclaimedMilestones.length > 0;
    note.string =
      isPaid && !isWaiting
        ? claimedNote(fund)
        : i18nManager.getLabel(isPaid ? 'fund_waiting' : 'fund_at_once', [
            diamondsIn(unclaimedMilestones),
          ]);
    list.numItems = milestones.length;
    fade(buy_btn.node, !isPaid);
    price.string = formatPrice(fund.price ?? 0);
    fade(claim_btn.node, isPaid && unclaimedMilestones.length > 0);
    fade(next_level.node, isPaid && unclaimedMilestones.length === 0);
    next_level.string = i18nManager.getLabel(next ? 'fund_next' : 'fund_done', [next?.level ?? 0]);
  }
}

@registered('GrowthFundView')
export class GrowthFundView extends FundView {}

@registered('LifelongFundView')
export class LifelongFundView extends FundView {}

class MilestoneRow extends ChildView {
  private readonly goods = this.addChildView(new GiftBoxGoods());
  private readonly parts = this.needs({
    great: Node,
    ready: Node,
    level: Label,
    way: Node,
    way_fill: Sprite,
    goods_layer: Node,
    state: Label,
    lock: Node,
    gift: Node,
    tick: Node,
  });
  private index = -1;

  constructor(private readonly highlightButton: () => void) {
    super();
  }

  protected override onInit(): void {
    const { goods_layer } = this.parts;
    this.goods.bindNode(goods_layer);
    this.node.component(PLButton).chooseActionOnPress(({ point }) => {
      const touched = rewardAt(goods_layer, point);
      return () => (touched ? explainReward(touched) : this.highlightButton());
    });
  }

  showMilestone(fund: Fund, index: number): void {
    const milestone = fund.milestones[index];
    if (!milestone) return;
    const seconds = index === this.index ? undefined : 0;
    this.index = index;
    const { great, ready, level, way, way_fill, state, lock, gift, tick } = this.parts;
    const isClaimed = fund.isClaimed(milestone.id);
    const isReached = milestone.level <= PlayerManager.instance.userData.level;
    const isReady = fund.isPaid && isReached && !isClaimed;
    fade(great, milestone.isGreat && !isReady, seconds);
    fade(ready, isReady, seconds);
    level.string = String(milestone.level);
    way.active = index + 1 < fund.milestones.length;
    way_fill.node.height = way.height * fund.progressToMilestone(index + 1);
    fade(tick, isClaimed, seconds);
    fade(gift, isReady, seconds);
    fade(lock, !isClaimed && !isReady, seconds);
    const reachedKey = isReady ? 'fund_ready' : 'fund_reached';
    const key = isClaimed ? 'fund_taken' : isReached ? reachedKey : 'fund_level';
    state.string = i18nManager.getLabel(key, [milestone.level]);
    this.goods.showGoods(rewardsOf([milestone]));
  }
}

/** Says what the player has received from the fund so far. */
function claimedNote(fund: Fund): string {
  const yuan = fund.getRebatAmount();
  if (yuan > 0) return i18nManager.getLabel('fund_rebate', [formatPrice(yuan)]);
  const claimed = fund.milestones.filter(({ id }) => fund.isClaimed(id));
  return i18nManager.getLabel('fund_claimed', [diamondsIn(claimed)]);
}

const diamondsIn = (milestones: readonly Milestone[]): number =>
  totalRewardAmount(pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, rewardsOf(milestones));
