import { AudioManager } from '../../../core/audio-manager';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { FrameworkEvent } from '../../../core/framework-enum';
import { tip } from '../../../core/tips-manager';
import {
  comeUp,
  fade,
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
import { hop } from '../../../ui';
import { ScreenTouchViewController } from '../../../ui/main/screen-touch-view-controller';
import { showOnTile } from '../../../ui/reward/reward-line';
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

/** Seconds at rest until a finger points at a grid. */
const PROMPT_AFTER = 3;
/** Of the coin while it takes all; it slows down to 1 over the big prize. */
const QUICK = 3;
/** Seconds in which the eye follows a prize to where it belongs. */
const FLIGHT = 0.8;

const event = () => ScratchController.instance;
const packs = () => Entry.require(ActivityGiftpackViewController);

/**
 * The card's window. The rules have always paid and granted before anything moves here, so it may
 * close at any moment. Small prizes hold nothing up: the next grid can be scratched at once.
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
    onPress: (index) => this.payAndTakeGrid(index),
    onRevealed: (index) => void this.onRevealed(index),
  });
  private readonly passStrip = new ScratchPassStrip();
  private readonly prizeBall = new PrizeBall();
  /** Grids that are paid for and not yet open. */
  private scratching = 0;
  /** By the grids that are not open yet. */
  private readonly smallPrizes = new Map<number, Winnings>();
  /** Until its grid lies open. */
  private readonly bigPrize = new Winnings();
  /** A question, a celebration or a new card has the player's attention. */
  private isBusy = false;
  /** What a button was tapped for while the coin still scratched: that is done as soon as it has. */
  private next: (() => void) | null = null;
  /** The player has touched the window since take-all began. */
  private wantsToSkip = false;
  private idleSeconds = 0;
  private promptIndex = 0;
  private endMusic: (() => void) | null = null;

  /** Nothing moves, nothing lies above it, and no finger taps or drags. */
  get isAtRest(): boolean {
    return this.isFree && this.isOnTop && !stage.touches.isBusy && !isGuideRunning();
  }

  private get isFree(): boolean {
    return !this.isBusy && this.scratching === 0;
  }

  private get isOpen(): boolean {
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
      refresh: () => this.runWhileBusy(() => this.refresh()),
      all_reward: () => this.runWhileBusy(() => this.takeAll()),
    };
    for (const [name, action] of Object.entries(buttons)) {
      this.addClickEventListenerByName(name, () => {
        if (this.isFree) action();
        else if (!this.isBusy) this.next = action;
      });
    }
    this.node.on('capture-start', () => {
      this.idleSeconds = 0;
    });
    const screen = Entry.require(ScreenTouchViewController);
    const onTap = screen.registerClickEvent(() => {
      this.wantsToSkip = true;
    });
    this.scope.defer(() => screen.unRegisterClickEvent(onTap));
    this.addEventListener(EventName.UP_RES, () => this.showCoins());
    // Also on a new day, on which a new card is cheap again.
    this.addEventListener(EventName.AD_STATUS_CHANGE, () => this.isFree && this.updateView());
    this.addEventListener(FrameworkEvent.HideView, () => this.passStrip.updateView());
    this.eachSecond(() => {
      // A video that came late deals a card without a word to the window.
      const isBehind = this.card.shown !== event().scratchData.grids;
      if (isBehind && this.isAtRest && this.isOpen)
        void this.runWhileBusy(() => this.showNewCard());
      else this.promptWhenIdle();
    });
  }

  protected override onOpen(openType: ScratchViewOpenType): void {
    super.onOpen(openType);
    if (!this.isFree) return;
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
    if (!this.isOnTop) return;
    const canLearn = event().scratchCoinCount > 0 && !event().scratchData.grids[0]?.configId;
    if (!(canLearn && GuideTrigger.run('ScratchChecker'))) this.passStrip.openIfRewardsWait();
  }

  protected override onClose(): void {
    this.next = null;
    packs().onStopCountTime();
    // They are seen, however soon the window closes over them.
    for (const prize of this.smallPrizes.values()) prize.fly();
    void this.bigPrize.show();
  }

  /** A tune that arrives while the window leaves must not begin. */
  stopMusic(): void {
    this.endMusic?.();
    this.endMusic = null;
  }

  // ---- for guides ----

  getFirstGridRect(): Rect | undefined {
    return this.card.nodeAt(0)?.worldBounds;
  }

  getAnyScratchGridRect(): Rect | undefined {
    return this.card.nodeAt(this.promptIndex)?.worldBounds;
  }

  scratchFirstGrid(): boolean {
    const grid = this.payAndTakeGrid(0);
    if (!grid) return false;
    void this.card.scratch(grid).then(async (isShown) => {
      if (isShown) await this.onRevealed(0);
      if (this.isOpen) await this.runWhileBusy(() => this.waitForPrizeFlight());
      if (this.isOpen) Entry.require(ScratchRuleViewController).showView(undefined);
    });
    return true;
  }

  private promptWhenIdle(): void {
    this.idleSeconds = this.isAtRest ? this.idleSeconds + 1 : 0;
    if (this.idleSeconds < PROMPT_AFTER || event().scratchCoinCount === 0) return;
    // Coins are better spent on the new card that a big prize brings for free.
    if (event().freeToRefresh()) return;
    const hidden = hiddenGrids(event().scratchData);
    const grid = hidden[random.between(0, hidden.length - 1)];
    if (!grid) return;
    this.promptIndex = event().scratchData.grids.indexOf(grid);
    GuideTrigger.run('ScratchPromptChecker');
  }

  // ---- one grid ----

  private payAndTakeGrid(index: number): pbMsg.ScratchGrid | null {
    const grid = event().scratchData.grids[index];
    if (!grid || this.isBusy || !this.canAfford(1)) return null;
    if (!event().takeGridReward(grid.x, grid.y)) return null;
    this.scratching++;
    this.next = null;
    // No further coin is spent before the player has seen the big prize.
    this.isBusy = isBigReward(grid.configId);
    const prize = this.isBusy ? this.bigPrize : new Winnings();
    prize.add(rewardsOf(grid.configId));
    if (!this.isBusy) this.smallPrizes.set(index, prize);
    this.showCoins();
    return grid;
  }

  private async onRevealed(index: number): Promise<void> {
    const configId = event().scratchData.grids[index]?.configId ?? '';
    const from = this.card.nodeAt(index)?.worldPosition;
    this.scratching--;
    if (this.scratching === 0) this.updateView();
    if (isBigReward(configId)) {
      // A second finger must not rub on into the next card.
      stage.touches.cancelAll();
      await this.runWhileBusy(() => this.celebrate(this.bigPrize, true));
      return;
    }
    uiSound.play(AudioPath.SFX_GET);
    this.smallPrizes.get(index)?.fly(from);
    if (!this.isFree) return;
    const { next } = this;
    this.next = null;
    if (event().needRefresh) await this.runWhileBusy(() => this.dealAfterPause());
    else if (next && this.isOpen) strayTaps.answer(next);
  }

  // ---- all grids ----

  private async takeAll(): Promise<void> {
    const price = event().allRewardConsume;
    const { GET_REWARD_AND_SCRATCH, SCREATCH } = CommonViewType;
    if (!this.canAfford(price)) return;
    if (!(await this.ask(event().freeToRefresh() ? GET_REWARD_AND_SCRATCH : SCREATCH, price)))
      return;
    const grids = event().takeAllReward();
    if (grids.length === 0) return;
    const won = new Winnings();
    won.add(grids.flatMap(({ configId }) => rewardsOf(configId)));
    this.showCoins();
    this.wantsToSkip = false;
    for (const left = [...grids]; left.length > 0 && this.isOpen && !this.wantsToSkip; ) {
      const [grid] = left.splice(random.between(0, left.length - 1), 1);
      if (grid) await this.card.scratch(grid, isBigReward(grid.configId) ? 1 : QUICK);
    }
    if (this.isOpen) {
      this.card.revealAll(event().scratchData.grids);
      this.updateView();
    }
    await this.celebrate(
      won,
      grids.some(({ configId }) => isBigReward(configId)),
    );
  }

  /** Who has closed the window meanwhile still sees what was won. */
  private async celebrate(won: Winnings, isBig: boolean): Promise<void> {
    if (isBig && this.isOpen) await this.prizeBall.play(this.parts.ball);
    await won.show();
    if (!this.isOpen) return;
    if (event().needRefresh) await this.dealAfterPause();
    else if (await this.ask(CommonViewType.GET_REWARD_AND_REFRESH)) await this.refresh();
  }

  // ---- a new card ----

  private async refresh(): Promise<void> {
    const isDealt = event().freeToRefresh() ? event().refreshForFree() : await this.buyCard();
    if (isDealt && this.isOpen) await this.showNewCard();
  }

  private async showNewCard(): Promise<void> {
    this.updateView();
    comeUp(this.parts.prizes);
    hop(this.parts.prizes);
    await this.card.flipToNewCard(event().scratchData.grids);
  }

  private async buyCard(): Promise<boolean> {
    const price = event().adToRefresh() ? undefined : event().refreshConsume;
    if (!(await this.ask(CommonViewType.GET_NOREWARD_AND_REFRESH, price))) return false;
    return price === undefined ? event().refreshByAd() : event().refreshByDiamonds();
  }

  /** The finished card stays in sight for a moment. */
  private async dealAfterPause(): Promise<void> {
    await this.waitForPrizeFlight();
    if (this.isOpen) await this.refresh();
  }

  private async waitForPrizeFlight(): Promise<void> {
    await tween(this.node).delay(FLIGHT).start().done;
  }

  // ---- for all of them ----

  private async runWhileBusy(flow: () => Promise<void>): Promise<void> {
    this.isBusy = true;
    try {
      await flow();
    } finally {
      this.isBusy = false;
    }
  }

  private async ask(type: CommonViewType, price?: number): Promise<boolean> {
    const isYes = await Entry.require(CommonInfoViewController).ask({ type, price });
    return isYes === true && this.isOpen;
  }

  private canAfford(price: number): boolean {
    if (event().scratchCoinCount >= price) return true;
    hop(this.parts.coin_res);
    tip('scratch_no_coins');
    return false;
  }

  private showCoins(): void {
    // The record of a run that is over has been emptied, and the window closes.
    if (!event().isActivityOpen) return;
    this.parts.coin_count.string = String(event().scratchCoinCount);
    this.parts.all_price.string = String(event().allRewardConsume);
  }

  private updateView(): void {
    if (!event().isActivityOpen) return;
    const { refresh_free, refresh_ad, refresh_diamond, diamond_price, prizes } = this.parts;
    this.showCoins();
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
      if (tile) showOnTile(tile, rewardsOf(configId)[0]);
      if (!tick) continue;
      const isNew = isFound && !tick.active;
      fade(tick, isFound);
      if (isNew) tween(tick.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    }
  }
}
