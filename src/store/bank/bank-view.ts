import { isInBoard } from '../../activities/pages';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import {
  fade,
  Label,
  Node,
  ProgressBar,
  registered,
  Skeleton,
  timers,
  uiSound,
} from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { pbMsg } from '../../protocol/messages';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { explainReward } from '../../ui/reward/reward-help';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../ui/tabs/tab-stage';
import { floatPropsForever } from '../gift-packs/offer-motion';
import { BankController } from './bank-controller';
import type { BankTriggerType } from './bank-define';
import type { BankViewController } from './bank-view-controller';
import { getPigSpine } from './pig';

/** Seconds for which the pig shakes before its diamonds are shown. */
const CRACK_SECONDS = 0.6;
const TAKEN_OPACITY = 110;

const { REWARD_TYPE_POWER } = pbMsg.EnRewardType;

/**
 * The piggy bank's window: the savings, the gifts on the way to a full bank, and a button for the
 * next step (claim, buy or play).
 */
@registered('BankView')
export class BankView extends BaseView<{ readonly triggerType: BankTriggerType }> {
  declare viewController: BankViewController;
  private readonly parts = this.needs({
    scene: Node,
    pig_spine: Skeleton,
    savings: Label,
    message: Label,
    progress: ProgressBar,
    limit: Label,
    buy_mark: Node,
    buy_score: Label,
    gifts: Node,
    claim_btn: PLButton,
    claim_text: Label,
    buy_btn: PLButton,
    price: Label,
    go_btn: PLButton,
  });
  /**
   * While this is true, `refresh` does nothing: the record already contains a gift or purchase that
   * the player has yet to see arrive.
   */
  private isFrozen = false;

  override viewPrefabDirectory(): string {
    return 'remote/-bank/bankview/prefab';
  }

  protected override onInit(): void {
    const { scene, claim_btn, buy_btn, go_btn } = this.parts;
    floatPropsForever(scene);
    claim_btn.onTouchEnd = () => {
      const [reward] = BankController.instance.claimableGifts;
      if (!reward) return;
      this.isFrozen = true;
      this.viewController.takeBankReward(reward);
    };
    buy_btn.onTouchEnd = () => void BankController.instance.pay();
    go_btn.onTouchEnd = () => this.jumpToBoard();
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, () => this.refresh());
  }

  protected override onOpen(): void {
    this.isFrozen = false;
    this.viewController.setAutoShow();
    this.refresh();
  }

  /** Plays how the pig cracks open. Called when the paid diamonds have already been granted. */
  async onBankBuy(): Promise<void> {
    const { pig_spine, buy_btn, claim_btn } = this.parts;
    this.isFrozen = true;
    for (const button of [buy_btn, claim_btn]) fade(button.node, false);
    pig_spine.play(0, 'Crack');
    uiSound.play(AudioPath.PACK_PIGGY_SPIN_CRASH);
    await timers.sleep(CRACK_SECONDS);
  }

  private jumpToBoard(): void {
    this.close();
    if (isInBoard()) return;
    Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Board);
  }

  private refresh(): void {
    const bank = BankController.instance;
    const { tier, bankValue } = bank;
    if (this.isFrozen || !tier) return;
    const { pig_spine, savings, message, progress, limit, buy_mark, buy_score } = this.parts;
    const { claim_btn, claim_text, buy_btn, price, go_btn } = this.parts;
    const { buyScore, limitScore } = tier;
    const xOf = (value: number): number => (value / limitScore - 0.5) * progress.node.width;

    pig_spine.play(0, getPigSpine(), true);
    savings.string = String(bankValue);
    progress.progress = bank.getProgress();
    limit.string = `${bankValue}/${limitScore}`;
    buy_mark.x = xOf(buyScore);
    buy_score.string = i18nManager.getLabel('bank_buy_mark', [buyScore]);
    this.showGifts(xOf);

    const saving = bank.isFull() ? 'bank_full' : bank.canBuy() ? 'bank_ready' : 'bank_saving';
    // The progress bar doesn't show a gift left over from the previous bank, so the text mentions
    // it.
    const key = bank.userBankData.rewardValues[0] === 0 ? 'bank_kept' : saving;
    price.string = formatPrice(tier.price);
    message.string = i18nManager.getLabel(key, [buyScore - bankValue, price.string]);
    claim_text.string = i18nManager.getLabel('bank_claim', [bank.claimableGifts[0]?.amount ?? 0]);
    fade(claim_btn.node, bank.canTakeReward());
    fade(buy_btn.node, bank.canBuy());
    fade(go_btn.node, !bank.canBuy() && !bank.canTakeReward());
  }

  /**
   * Shows the gifts along the progress bar. Claimed gifts stay, faded and ticked. Gifts are claimed
   * in order, so those of the current bank are the last ones in the record.
   */
  private showGifts(xOf: (value: number) => number): void {
    const { rewards, rewardValues, value } = BankController.instance.userBankData;
    const { giftsOfTier } = BankController.instance;
    const markers = this.parts.gifts.children;
    for (const [index, marker] of markers.entries()) {
      const place = index - markers.length;
      const mark = rewardValues.at(place) ?? 0;
      const isTaken = mark === 0;
      const own = giftsOfTier[index];
      const [tile, dot, tick] = marker.children as readonly [Node, Node, Node];
      tile.opacity = isTaken ? TAKEN_OPACITY : 255;
      tick.active = isTaken;
      marker.x = xOf(isTaken ? (own?.mark ?? 0) : mark);
      const isWaiting = !isTaken && mark <= value;
      const amount = (isTaken ? own : rewards.at(place))?.amount ?? 0;
      tile.child('amount').component(Label).string = `×${amount}`;
      dot.active = isWaiting;
      const reward = pbMsg.RewardItem.create({ type: REWARD_TYPE_POWER, amount });
      tile.component(PLButton).onTouchEnd = () =>
        isWaiting ? pulseOnce(this.parts.claim_btn.node) : explainReward(reward);
    }
  }
}
