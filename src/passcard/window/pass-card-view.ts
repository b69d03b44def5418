import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  ProgressBar,
  registered,
  Sprite,
  type Tween,
  tween,
  uiSound,
} from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { SDKManager } from '../../platform/sdk-manager';
import { BaseView, PLButton, playSoundIfOnlyWindow } from '../../ui';
import { Clock } from '../../ui/clock';
import { popUpAndPulseTween } from '../../ui/reward/celebration';
import type { Reward } from '../../ui/reward/reward-define';
import { explainReward, openRewardDetails } from '../../ui/reward/reward-help';
import { Winnings } from '../../ui/reward/winnings';
import { vibration } from '../../ui/settings/vibration';
import { LevelUpCelebration } from '../entrance/level-up-celebration';
import { DiamondUnlockEvent, type PassCard } from '../model/pass-card';
import {
  offerNameKeys,
  PASS_WINDOW_FOLDER,
  type PaidTrack,
  PassCardViewTriggerType,
  PassReward,
  TrackName,
} from '../model/pass-define';
import { type Cell, CellState } from '../model/pass-record';
import type { PassName } from '../model/pass-settings';
import { passHooks } from '../model/ports';
import { PassCardRemindViewController } from '../reminder/remind-view-controllers';
import {
  ButterFlyUpgradeViewController,
  CongratsViewController,
  PassCardUnlockViewController,
  PassRuleViewController,
} from './dialog-controllers';
import type { BasePassCardViewController } from './pass-card-view-controller';
import { PassLevelList } from './pass-level-list';
import { passRankings, passWindowOptions } from './ports';
import { showBoughtOutfitParts, showSkin } from './skin';

/**
 * Seconds from claiming a reward to opening its chest. Rewards that the player claims in the
 * meantime join the same chest.
 */
const CHEST_DELAY = 0.55;

const buyLevelErrors = { invalid: 'pass_data_error', reached: 'pass_level_reached' } as const;

/** The window of every pass. The parameter is true if it should celebrate the new level. */
@registered('PassCardView')
export class PassCardView extends BaseView<boolean> {
  declare viewController: BasePassCardViewController;
  private readonly parts = this.needs({
    skin: Node,
    clock: Node,
    points_icon: Sprite,
    exp_label: Label,
    level_label: Label,
    progress: ProgressBar,
    rank$Button: PLButton,
    icon_rule: PLButton,
    middle_pay_btn: PLButton,
    middle_price: Label,
    middle_paied_label: Node,
    pay_btn: PLButton,
    high_price: Label,
    paied_label: Node,
    scroll_view: Node,
    getAllBtn: PLButton,
    collectBtn: PLButton,
    collect_label: Label,
    allMask: PLButton,
  });
  private readonly clock = this.addChildView(new Clock());
  /** Whether the first level is at the bottom of the list. */
  protected readonly isBottomUp: boolean = false;
  protected list!: PassLevelList;
  /**
   * The run for which the window was opened. The next run can begin while the phone sleeps, and
   * then the window closes.
   */
  private runId = '';
  /**
   * The animation that the window plays without a tap, such as a level-up. `onFinish` is called at
   * its end, or as soon as a tap skips the rest of it.
   */
  private sequence: { readonly motion: Tween; readonly onFinish: () => void } | null = null;
  private readonly winnings = new Winnings();
  /** Delays the chest with the claimed rewards; null if no chest is about to open. */
  private pendingChest: Tween | null = null;

  protected get pass(): PassCard {
    return this.viewController.pass;
  }

  private get canEarnPoints(): boolean {
    return passWindowOptions[this.pass.name]?.canEarnPoints?.() ?? this.pass.isOpenCanPlay;
  }

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected override onInit(): void {
    const { parts, pass } = this;
    parts.points_icon.frame = showSkin(this, parts.skin, pass.name);
    this.clock.bindNode(parts.clock);
    this.list = this.addChildView(
      new PassLevelList(pass, this.isBottomUp, {
        tapCell: (cell, touched) => this.claimOrExplain(cell, touched),
        tapUnlock: (level) => void this.offerLevelPurchase(level),
      }),
    );
    this.list.bindNode(parts.scroll_view);

    parts.rank$Button.onTouchEnd = () => passRankings[pass.name]?.open();
    parts.icon_rule.onTouchEnd = () => this.openRules();
    parts.middle_pay_btn.onTouchEnd = () => this.startTrackPurchase(PassReward.Middle);
    parts.pay_btn.onTouchEnd = () => this.startTrackPurchase(PassReward.High);
    parts.getAllBtn.onTouchEnd = () => this.claimAll();
    parts.collectBtn.onTouchEnd = () => this.leaveToEarnPoints();
    parts.collect_label.string = i18nManager.getLabel(
      passWindowOptions[pass.name]?.earnButtonText ?? 'pass_collect',
    );
    parts.allMask.onTouchEnd = () => this.finishSequence();
    popUpAndPulseTween(parts.getAllBtn.node).start();

    this.scope.add(passHooks.isWatched, (name) => this.isShowing(name));
    this.addEventListener(DiamondUnlockEvent, this.celebratePurchaseIfShown);
    this.addEventListener(EventName.UP_PASSCARD_RES, this.refreshOrClose);
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.refreshOrClose);
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, this.refreshOrClose);
  }

  protected override onOpen(celebrates: boolean): void {
    const { pass } = this;
    const isFirst = pass.firstOpen;
    this.runId = pass.runId;
    this.stopSequence();
    LevelUpCelebration.markSeenAndDismiss(pass);
    pass.firstOpen = false;
    pass.participate();
    pass.trackPbEvent(TrackName.BpOpen, {
      trigger_type: this.viewController.isPopped
        ? PassCardViewTriggerType.POP
        : PassCardViewTriggerType.CLICK,
      current_item_num: pass.passCardValue,
      bp_level: pass.level,
    });
    this.refresh();
    if (this.playLevelUpAndClaimRewards(celebrates)) return;
    this.list.scrollToLevel(this.firstClaimableOrCurrentLevel());
    if (isFirst) this.presentTopPrize();
    else this.congratulateOnceOnTopLevel();
  }

  protected override onClose(): void {
    this.stopSequence();
    this.clock.hideTimeOut();
    void this.showClaimedRewards();
  }

  protected override onDestroy(): void {
    this.sequence?.motion.stop();
    this.pendingChest?.stop();
  }

  // ---- what it shows ----

  protected refresh(): void {
    const { parts, pass } = this;
    const { progress, level, currentExp, needExp } = pass.passCardDisplayData;
    showBoughtOutfitParts(parts.skin, pass.name);
    parts.progress.progress = progress;
    parts.level_label.string = String(level);
    parts.exp_label.string =
      needExp > 0 ? `${currentExp}/${needExp}` : i18nManager.getLabel('pass_full');
    fade(parts.rank$Button.node, passRankings[pass.name]?.isShown() ?? false);
    const left = pass.isOpenCanPlay ? (pass.activity?.intervalToClose() ?? 0) : 0;
    // The pass of a level cup has no end.
    parts.clock.active = Number.isFinite(left);
    if (parts.clock.active) this.clock.setTimeOutByWhatTime(TickManager.timestamp + left);
    this.updateTrackOffer(
      PassReward.Middle,
      parts.middle_pay_btn,
      parts.middle_price,
      parts.middle_paied_label,
    );
    this.updateTrackOffer(PassReward.High, parts.pay_btn, parts.high_price, parts.paied_label);
    this.refreshCollocBtn();
    this.list.refresh();
  }

  private updateTrackOffer(track: PaidTrack, buy: PLButton, price: Label, bought: Node): void {
    const isBought = this.pass.getPaied(track);
    const isOffered = !isBought && SDKManager.Pay.hasPay && this.pass.canStillBringRewards(track);
    fade(bought, isBought);
    fade(buy.node, isOffered);
    price.string = formatPrice(this.pass.priceOf(track) ?? 0);
  }

  /** Shows the button that claims all rewards or, if none are waiting, the one to earn points. */
  private refreshCollocBtn(): void {
    const isWaiting = this.pass.isHasUnGeted();
    fade(this.parts.getAllBtn.node, isWaiting);
    fade(this.parts.collectBtn.node, !isWaiting && this.canEarnPoints);
  }

  private firstClaimableOrCurrentLevel(): number {
    const waiting = this.pass.cellsInState(CellState.Claimable);
    return waiting.reduce((first, { index }) => Math.min(first, index + 1), this.pass.level);
  }

  private refreshOrClose(): void {
    if (!this.viewController.isViewVisible) return;
    if (this.pass.runId !== this.runId) this.close();
    else if (!this.sequence) this.refresh();
  }

  private isShowing(name: PassName): boolean {
    return name === this.pass.name && this.viewController.isViewVisible;
  }

  private celebratePurchaseIfShown(name: PassName): void {
    if (!this.isShowing(name)) return;
    this.stopSequence();
    this.refresh();
    this.celebratePurchase();
  }

  // ---- what it plays by itself ----

  /** Plays the animation for a level or a track that was just bought. */
  protected celebratePurchase(): void {
    this.list.scrollToLevel(this.pass.level, 0.3);
    this.list.visibleRowOfLevel(this.pass.level)?.playReached();
    uiSound.play(AudioPath.PB_LEVEL_UP);
    this.congratulateOnceOnTopLevel();
  }

  /** Scrolls to the great prize at the top level, and back. */
  private presentTopPrize(): void {
    const { list } = this;
    const { lastFixedLevel } = this.pass.levels;
    const motion = tween(this)
      .delay(0.5)
      .call(() => list.scrollToLevel(lastFixedLevel, 1.2))
      .delay(1.2)
      .call(() => {
        for (const cell of Object.values(list.visibleRowOfLevel(lastFixedLevel)?.cells ?? {}))
          cell.showRewardAnimation();
      })
      .delay(1.1);
    this.startSequence(motion, () => list.scrollToLevel(1, 0.6));
  }

  /**
   * Displays the new level's number, fills the progress bar up to it, and then claims all waiting
   * rewards. Returns false if there is no new level.
   */
  protected playLevelUpAndClaimRewards(isLevelUp: boolean): boolean {
    const { list, pass } = this;
    const { level } = pass;
    if (!isLevelUp || level <= 1) return false;
    list.refresh(level - 1, 0);
    list.scrollToLevel(level);
    fade(this.parts.getAllBtn.node, false);
    const motion = tween(this)
      .call(() => uiSound.play(AudioPath.PB_PROGRESS))
      .animate(0.5, (share) => list.showProgress(share), { easing: 'sineIn' })
      .call(() => {
        playSoundIfOnlyWindow(AudioPath.PB_CROSSING);
        playSoundIfOnlyWindow(AudioPath.PB_LEVEL_UP);
        list.refresh();
        list.visibleRowOfLevel(level)?.playReached();
      })
      .delay(0.4);
    const display = Entry.require(ButterFlyUpgradeViewController).showViewWithLevel(level);
    this.startSequence(motion, () => this.claimAll(), display);
    return true;
  }

  protected startSequence(motion: Tween, onFinish: () => void, after = Promise.resolve()): void {
    const sequence = { motion: motion.call(() => this.finishSequence()), onFinish };
    this.sequence = sequence;
    this.parts.allMask.node.active = true;
    void after.then(() => {
      if (this.sequence === sequence && this.isValid()) motion.start();
    });
  }

  /** Ends the current animation. Changes that happened during it are shown only now. */
  private finishSequence(): void {
    const { sequence } = this;
    this.stopSequence();
    this.refresh();
    sequence?.onFinish();
  }

  private stopSequence(): void {
    this.sequence?.motion.stop();
    this.sequence = null;
    this.parts.allMask.node.active = false;
  }

  protected congratulateOnceOnTopLevel(): void {
    if (!this.pass.unLockMaxLevel) return;
    this.pass.markTopLevelCelebrated();
    Entry.require(CongratsViewController).showView(this.canEarnPoints);
  }

  // ---- what the player does ----

  /**
   * Starts the purchase of a track. After the end of play, a window first shows the player all
   * rewards that the track still pays.
   */
  private startTrackPurchase(track: PaidTrack): void {
    const { pass } = this;
    if (pass.isOpenCanPlay) void pass.buyPassCard(track);
    else Entry.require(PassCardRemindViewController).showView({ name: pass.name, offer: track });
  }

  /**
   * Claims the reward. If it can't be claimed, describes the touched item and says what is still
   * missing.
   */
  private claimOrExplain(cell: Cell, touched: Reward | null): void {
    const { track, index } = cell;
    const state = this.pass.stateOf(cell);
    if (state === CellState.Claimable) {
      if (this.claim([cell])) this.pass.trackGetReward(cell);
      return;
    }
    // While a reward chest is about to open, no item is explained: the explanation would open under
    // the chest, for example after a double tap.
    const asked = this.pendingChest ? null : touched;
    if (state === CellState.Claimed) {
      if (asked) explainReward(asked);
      return;
    }
    if (asked) openRewardDetails(asked);
    const level = index + 1;
    const isBought = track === PassReward.Normal || this.pass.getPaied(track);
    if (isBought) {
      if (this.canEarnPoints) tip('pass_needs_level', [level]);
      else tip('pass_needs_diamonds');
      return;
    }
    const name = i18nManager.getLabel(offerNameKeys[track]);
    if (state === CellState.Unpaid) tip('pass_needs_track', [name]);
    else tip(this.canEarnPoints ? 'pass_needs_both' : 'pass_needs_both_late', [name, level]);
  }

  private claimAll(): void {
    this.claim(this.pass.cellsInState(CellState.Claimable));
  }

  /**
   * Claims those rewards that can be claimed, and opens their chest after `chestDelay` seconds.
   * Returns whether the player received anything.
   */
  protected claim(cells: readonly Cell[], chestDelay = CHEST_DELAY): boolean {
    const rewards = this.pass.grantClaimable(cells);
    if (rewards.length === 0) return false;
    this.winnings.hideUntilShown(rewards);
    uiSound.play(AudioPath.PB_GET_BLINK);
    vibration.play();
    this.list.refresh();
    this.list.playClaim(cells);
    // Hides the "claim all" button if nothing is left to claim. The button for earning points takes
    // its place only when the chest opens. Otherwise, a double tap on "claim all" would hit that
    // button, and leave the window.
    fade(this.parts.getAllBtn.node, this.pass.isHasUnGeted());
    this.pendingChest?.stop();
    this.pendingChest = tween(this)
      .delay(chestDelay)
      .call(() => void this.showClaimedRewards())
      .start();
    return true;
  }

  private async showClaimedRewards(): Promise<void> {
    if (!this.pendingChest) return;
    this.pendingChest.stop();
    this.pendingChest = null;
    this.refreshCollocBtn();
    await this.winnings.show();
    if (this.viewController.isViewVisible) this.congratulateOnceOnTopLevel();
  }

  private async offerLevelPurchase(unlockLevel: number): Promise<void> {
    const { pass } = this;
    const question = Entry.require(PassCardUnlockViewController);
    if (question.isViewVisible) return;
    const unlockPrice = pass.priceToReachLevel(unlockLevel);
    const endsProgress = !this.canEarnPoints || !pass.levels.tableOrEndlessRowAt(unlockLevel);
    if (!(await question.ask({ unlockLevel, unlockPrice, endsProgress }))) return;
    const result = pass.buyLevelsUpTo(unlockLevel);
    if (result === 'invalid' || result === 'reached') tip(buyLevelErrors[result]);
  }

  private openRules(): void {
    const own = passWindowOptions[this.pass.name]?.openRules;
    if (own) own();
    else Entry.require(PassRuleViewController).showView(this.pass.name);
  }

  private leaveToEarnPoints(): void {
    vibration.play();
    this.viewController.hideView(
      (wasShown) => wasShown && this.viewController.openPlaceToEarnPoints(),
    );
  }
}
