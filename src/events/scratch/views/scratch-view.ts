import { AudioManager } from '../../../core/audio-manager';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { FrameworkEvent } from '../../../core/framework-enum';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  fadeInNewContent,
  Label,
  Node,
  type Rect,
  random,
  registered,
  stage,
  strayTaps,
  tween,
  uiSound,
} from '../../../engine';
import { isGuideRunning } from '../../../guide/guide-gates';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { playerPorts } from '../../../player/ports';
import type { pbMsg } from '../../../protocol/messages';
import { pulseOnce } from '../../../ui';
import { ScreenTouchViewController } from '../../../ui/main/screen-touch-view-controller';
import { fillRewardTile } from '../../../ui/reward/reward-line';
import { Winnings } from '../../../ui/reward/winnings';
import { PackTrigger } from '../../common/event-pack-view-controller';
import { EventView } from '../../common/event-view';
import { hiddenGrids, isBigReward, prizesOf, rewardsOf } from '../scratch-card';
import { ScratchController } from '../scratch-controller';
import { CommonViewType, type ScratchViewOpenType } from '../scratch-define';
import {
  ActivityGiftpackViewController,
  CommonInfoViewController,
  ScratchGetRewardInfoViewController,
  ScratchRuleViewController,
  type ScratchViewController,
} from '../scratch-windows';
import { PrizeBall } from './prize-ball';
import { ScratchCardView } from './scratch-card-view';
import { ScratchPassStrip } from './scratch-pass-strip';

/** Seconds without a touch until a finger points at a cell. */
const PROMPT_AFTER = 3;
/**
 * Speeds of the coin while it scratches all cells. It lingers on the big prize and, to build
 * suspense, with this chance also on each cell before it.
 */
const QUICK = 3;
const LINGER = 0.7;
const LINGER_CHANCE = 0.1;
/** Seconds for which the player watches a prize fly to its place. */
const FLIGHT = 0.8;

const event = () => ScratchController.instance;
const packs = () => Entry.require(ActivityGiftpackViewController);

/**
 * The card's window. All prizes are paid before anything moves here, so the window may close at any
 * moment. Small prizes block nothing: the next cell can be scratched at once.
 */
@registered('ScratchView')
export class ScratchView extends EventView<ScratchViewOpenType> {
  declare viewController: ScratchViewController;
  private readonly parts = this.needs({
    coin_res: Node,
    coin_count: Label,
    all_price: Label,
    refresh_free: Node,
    refresh_ad: Node,
    refresh_diamond: Node,
    diamond_price: Label,
    prizes: Node,
    ball: Node,
    board: Node,
    pass_card: Node,
    prize: Node,
  });
  private readonly card = new ScratchCardView({
    onPress: (index) => this.payAndTakePrize(index),
    onRevealed: (index) => void this.showCellPrizeAndContinue(index),
  });
  private readonly passStrip = new ScratchPassStrip();
  private readonly prizeBall = new PrizeBall();
  /** The number of cells that are paid for, but not open yet. */
  private scratching = 0;
  /** The small prizes whose cells aren't open yet, by the index of the cell. */
  private readonly smallPrizes = new Map<number, Winnings>();
  /** The big prize, as long as its cell isn't open. */
  private readonly bigPrize = new Winnings();
  /**
   * Whether a question, a celebration or a new card occupies the player. No cell can be scratched
   * meanwhile.
   */
  private isBusy = false;
  /**
   * The action of a button that was tapped while the coin was still scratching. It starts as soon
   * as the coin has finished.
   */
  private next: (() => void) | null = null;
  /** Opens the rest at once while the coin scratches all cells. A tap anywhere calls this. */
  private skipScratching = (): void => {};
  private idleSeconds = 0;
  private promptIndex = 0;
  private endMusic: (() => void) | null = null;

  /**
   * Whether nothing moves, no other window lies above, no finger touches the screen, and no guide
   * is running.
   */
  get isUndisturbed(): boolean {
    return (
      this.isIdle && this.isOnlyWindow && !stage.touches.isTappingOrDragging && !isGuideRunning()
    );
  }

  private get isIdle(): boolean {
    return !this.isBusy && this.scratching === 0;
  }

  private get isStillOpen(): boolean {
    return this.isValid() && this.viewController.isViewVisible && event().isActivityOpen;
  }

  protected override onInit(): void {
    super.onInit();
    const { board, pass_card, prize } = this.parts;
    this.addChildView(this.card).bindNode(board);
    this.addChildView(this.passStrip).bindNode(pass_card);
    this.addChildView(this.prizeBall).bindNode(prize);

    const openPacks = () => packs().showView({ triggerType: PackTrigger.Button });
    const buttons = {
      coin_res: openPacks,
      package: openPacks,
      rule: () => Entry.require(ScratchRuleViewController).showView(undefined),
      record: () => Entry.require(ScratchGetRewardInfoViewController).showView(),
      refresh: () => this.setBusyDuring(() => this.dealOrOfferCard()),
      all_reward: () => this.setBusyDuring(() => this.offerToScratchAll()),
    };
    for (const [name, action] of Object.entries(buttons)) {
      this.addClickEventListenerByName(name, () => {
        if (this.isIdle) action();
        else if (!this.isBusy) this.next = action;
      });
    }
    this.node.on('capture-start', () => {
      this.idleSeconds = 0;
    });
    const screen = Entry.require(ScreenTouchViewController);
    const onTap = screen.registerClickEvent(() => this.skipScratching());
    this.scope.defer(() => screen.unRegisterClickEvent(onTap));
    this.addEventListener(EventName.UP_RES, () => this.updateCoinLabels());
    // This event is also sent on a new day, when a new card is cheap again.
    this.addEventListener(EventName.AD_STATUS_CHANGE, () => this.isIdle && this.updateView());
    this.addEventListener(FrameworkEvent.HideView, () => this.passStrip.updateView());
    this.eachSecond(() => {
      // If a video ended late, it paid for a new card, but this window wasn't notified and still
      // shows the old one.
      const isBehind = this.card.shown !== event().scratchData.grids;
      if (isBehind && this.isUndisturbed && this.isStillOpen)
        void this.setBusyDuring(() => this.showNewCard());
      else this.promptWhenIdle();
    });
  }

  protected override onOpen(openType: ScratchViewOpenType): void {
    super.onOpen(openType);
    if (!this.isIdle) return;
    packs().onStartCountTime();
    event().checkRefreshScratchData();
    this.card.setGrids(event().scratchData.grids);
    this.updateView();
    this.endMusic ??= AudioManager.instance.playInterlude(AudioPath.SCRATCH_BGM);
    playerPorts.report('scratch_activity_open', {
      open_type: openType,
      current_resource_num: event().scratchCoinCount,
    });
  }

  protected override onOpenAnimationComplete(): void {
    if (!this.isOnlyWindow) return;
    const canLearn = event().scratchCoinCount > 0 && !event().scratchData.grids[0]?.configId;
    if (!(canLearn && GuideTrigger.run('ScratchChecker'))) this.passStrip.openPassIfRewardsWait();
  }

  protected override onClose(): void {
    this.next = null;
    packs().onStopCountTime();
    // Some prizes are already paid although their cells aren't open yet. The player sees them now,
    // because the window is closing.
    for (const prize of this.smallPrizes.values()) prize.flyRewards();
    void this.bigPrize.show();
  }

  /**
   * Ends the event's music. If the music is still loading while the window closes, it doesn't start
   * at all.
   */
  stopMusic(): void {
    this.endMusic?.();
    this.endMusic = null;
  }

  // ---- for guides ----

  getFirstGridRect(): Rect | undefined {
    return this.card.nodeAt(0)?.worldBounds;
  }

  /** Returns the bounds of the cell at which the idle prompt last pointed. */
  getAnyScratchGridRect(): Rect | undefined {
    return this.card.nodeAt(this.promptIndex)?.worldBounds;
  }

  /**
   * Pays for the first cell and scratches it, then shows the rules. Returns false if the cell can't
   * be scratched.
   */
  scratchFirstGrid(): boolean {
    const grid = this.payAndTakePrize(0);
    if (!grid) return false;
    void this.card.scratch(grid).then(async (isShown) => {
      if (isShown) await this.showCellPrizeAndContinue(0);
      if (this.isStillOpen) await this.setBusyDuring(() => this.waitForPrizeFlight());
      if (this.isStillOpen) Entry.require(ScratchRuleViewController).showView(undefined);
    });
    return true;
  }

  private promptWhenIdle(): void {
    this.idleSeconds = this.isUndisturbed ? this.idleSeconds + 1 : 0;
    if (this.idleSeconds < PROMPT_AFTER || event().scratchCoinCount === 0) return;
    // Once the big prize has been found, a new card is free, and the coins are better spent on that
    // card.
    if (event().freeToRefresh()) return;
    const hidden = hiddenGrids(event().scratchData);
    const grid = hidden[random.integerBetween(0, hidden.length - 1)];
    if (!grid) return;
    this.promptIndex = event().scratchData.grids.indexOf(grid);
    GuideTrigger.run('ScratchPromptChecker');
  }

  // ---- one cell ----

  private payAndTakePrize(index: number): pbMsg.ScratchGrid | null {
    const grid = event().scratchData.grids[index];
    if (!grid || this.isBusy || !this.canAffordOrExplain(1)) return null;
    if (!event().takeGridReward(grid.x, grid.y)) return null;
    this.scratching++;
    this.next = null;
    // No further coin can be spent until the player has seen the big prize.
    this.isBusy = isBigReward(grid.configId);
    const prize = this.isBusy ? this.bigPrize : new Winnings();
    prize.hideUntilShown(rewardsOf(grid.configId));
    if (!this.isBusy) this.smallPrizes.set(index, prize);
    this.updateCoinLabels();
    return grid;
  }

  /**
   * Shows the prize of a scratched cell. Afterwards, a new card may follow, or the action of a
   * button that was tapped meanwhile.
   */
  private async showCellPrizeAndContinue(index: number): Promise<void> {
    const configId = event().scratchData.grids[index]?.configId ?? '';
    const from = this.card.nodeAt(index)?.worldPosition;
    this.scratching--;
    if (this.scratching === 0) this.updateView();
    if (isBigReward(configId)) {
      // A second finger must not continue to scratch on the next card.
      stage.touches.cancelAll();
      await this.setBusyDuring(() => this.showPrizesAndOfferCard(this.bigPrize, true));
      return;
    }
    uiSound.play(AudioPath.SFX_GET);
    this.smallPrizes.get(index)?.flyRewards(from);
    if (!this.isIdle) return;
    const { next } = this;
    this.next = null;
    if (event().needRefresh) await this.setBusyDuring(() => this.dealOrOfferCardAfterPause());
    else if (next && this.isStillOpen) strayTaps.showAsAnswer(next);
  }

  // ---- all cells ----

  private async offerToScratchAll(): Promise<void> {
    const price = event().allRewardConsume;
    const { GET_REWARD_AND_SCRATCH, SCREATCH } = CommonViewType;
    if (!this.canAffordOrExplain(price)) return;
    if (
      !(await this.askToConfirm(event().freeToRefresh() ? GET_REWARD_AND_SCRATCH : SCREATCH, price))
    )
      return;
    const grids = event().takeAllReward();
    if (grids.length === 0) return;
    const won = new Winnings();
    won.hideUntilShown(grids.flatMap(({ configId }) => rewardsOf(configId)));
    this.updateCoinLabels();
    const skipped = new Promise<void>((resolve) => {
      this.skipScratching = resolve;
    });
    await Promise.race([this.scratchOneByOne(grids), skipped]);
    if (this.isStillOpen) {
      this.card.revealAll(event().scratchData.grids);
      this.updateView();
    }
    await this.showPrizesAndOfferCard(
      won,
      grids.some(({ configId }) => isBigReward(configId)),
    );
  }

  private async scratchOneByOne(grids: readonly pbMsg.ScratchGrid[]): Promise<void> {
    let isPrizeHidden = grids.some(({ configId }) => isBigReward(configId));
    for (const left = [...grids]; left.length > 0 && this.isStillOpen; ) {
      const [grid] = left.splice(random.integerBetween(0, left.length - 1), 1);
      if (!grid) return;
      const isPrize = isBigReward(grid.configId);
      const lingers = isPrize || (isPrizeHidden && random.next() < LINGER_CHANCE);
      if (!(await this.card.scratch(grid, lingers ? LINGER : QUICK))) return;
      if (isPrize) isPrizeHidden = false;
    }
  }

  /**
   * Shows the prizes, even if the player has closed the window meanwhile. If the window is still
   * open afterwards, deals a new card or asks whether the player wants one.
   */
  private async showPrizesAndOfferCard(won: Winnings, isBig: boolean): Promise<void> {
    if (isBig && this.isStillOpen) await this.prizeBall.playFrom(this.parts.ball);
    await won.show();
    if (!this.isStillOpen) return;
    if (event().needRefresh) await this.dealOrOfferCardAfterPause();
    else if (await this.askToConfirm(CommonViewType.GET_REWARD_AND_REFRESH))
      await this.dealOrOfferCard();
  }

  // ---- a new card ----

  private async dealOrOfferCard(): Promise<void> {
    const isDealt = event().freeToRefresh()
      ? event().dealCardForFree()
      : await this.offerAndDealCard();
    if (isDealt && this.isStillOpen) await this.showNewCard();
  }

  private async showNewCard(): Promise<void> {
    this.updateView();
    fadeInNewContent(this.parts.prizes);
    pulseOnce(this.parts.prizes);
    await this.card.flipToNewCard(event().scratchData.grids);
  }

  private async offerAndDealCard(): Promise<boolean> {
    const price = event().adToRefresh() ? undefined : event().refreshConsume;
    if (!(await this.askToConfirm(CommonViewType.GET_NOREWARD_AND_REFRESH, price))) return false;
    return price === undefined ? event().dealCardForAd() : event().dealCardForDiamonds();
  }

  /** Waits first, so that the player sees the finished card for a moment. */
  private async dealOrOfferCardAfterPause(): Promise<void> {
    await this.waitForPrizeFlight();
    if (this.isStillOpen) await this.dealOrOfferCard();
  }

  private async waitForPrizeFlight(): Promise<void> {
    await tween(this.node).delay(FLIGHT).start().done;
  }

  // ---- helpers ----

  private async setBusyDuring(flow: () => Promise<void>): Promise<void> {
    this.isBusy = true;
    try {
      await flow();
    } finally {
      this.isBusy = false;
    }
  }

  private async askToConfirm(type: CommonViewType, price?: number): Promise<boolean> {
    const isYes = await Entry.require(CommonInfoViewController).ask({ type, price });
    return isYes === true && this.isStillOpen;
  }

  private canAffordOrExplain(price: number): boolean {
    if (event().scratchCoinCount >= price) return true;
    pulseOnce(this.parts.coin_res);
    tip('scratch_no_coins');
    return false;
  }

  private updateCoinLabels(): void {
    // After the end of a run, the record is empty and the window is about to close.
    if (!event().isActivityOpen) return;
    this.parts.coin_count.string = String(event().scratchCoinCount);
    this.parts.all_price.string = String(event().allRewardConsume);
  }

  private updateView(): void {
    if (!event().isActivityOpen) return;
    const { refresh_free, refresh_ad, refresh_diamond, diamond_price, prizes } = this.parts;
    this.updateCoinLabels();
    this.passStrip.updateView();
    const isFree = event().freeToRefresh();
    const isForVideo = !isFree && event().adToRefresh();
    fade(refresh_free, isFree);
    fade(refresh_ad, isForVideo);
    fade(refresh_diamond, !isFree && !isForVideo);
    diamond_price.string = String(event().refreshConsume);
    for (const [index, { configId, isFound }] of prizesOf(event().scratchData).entries()) {
      const tile = prizes.children[index];
      const tick = tile?.find('found');
      if (tile) fillRewardTile(tile, rewardsOf(configId)[0]);
      if (!tick) continue;
      const isNew = isFound && !tick.active;
      fade(tick, isFound);
      if (isNew) tween(tick.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
  }
}
