import {
  SCRATCH_CARD_PRICE,
  SCRATCH_COIN_REFUND,
  SCRATCH_TICKET_COST,
  SCRATCH_WELCOME_COINS,
} from '../../../content/tables/tunables';
import type { SavedRunId } from '../../activities/activity-controller';
import { replaceChainsByResources } from '../../board/model/retire-chains';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { FunctionsUtils } from '../../player/functions-utils';
import { pay, payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { type Diamonds, EventController } from '../common/event-controller';
import { installRandomDrops } from '../common/product-drops';
import { hiddenGrids, pickGridPrize, prizesOf, rewardsOf, startNewCard } from './scratch-card';
import { TICKET, TICKET_CHAIN } from './scratch-define';

/**
 * The rules of the scratch event: a tap on a producer sometimes brings a ticket as well, and each
 * ticket scratches one cell of a card. A new card is free as soon as the big prize has been found.
 * Before that, it costs a video or diamonds.
 */
@registered('ScratchController')
export class ScratchController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH;
  protected override readonly sounds = ['remote/-audio/scratch'];
  protected override readonly theme = { themeId: '1560014', preference: 'scratch_theme_changed' };

  static get instance(): ScratchController {
    return Entry.require(ScratchController);
  }

  get scratchData(): pbMsg.ScratchData {
    return PlayerManager.instance.userData.activityData.scratchData;
  }

  get activityId(): SavedRunId {
    return this.scratchData.activityId;
  }

  markInvitationSeen(): void {
    this.scratchData.startViewOpen = true;
    PlayerManager.sync();
  }

  // ---- coins ----

  get scratchCoinCount(): number {
    return PlayerManager.instance.userResData.getResourceByType(ResourceType.ScratchCoin);
  }

  addCoin(amount: number, getType = GetType.Scratch): void {
    const how = { getType, isNotShowAnimation: true };
    PlayerManager.instance.userResData.addResource(ResourceType.ScratchCoin, amount, how);
  }

  // ---- scratching ----

  /** Price in coins of scratching all hidden cells. */
  get allRewardConsume(): number {
    return hiddenGrids(this.scratchData).length;
  }

  /** Scratches one cell: takes a coin and pays the prize. Returns false if that wasn't possible. */
  takeGridReward(x: number, y: number): boolean {
    const grids = hiddenGrids(this.scratchData).filter((grid) => grid.x === x && grid.y === y);
    return this.buyPrizes(grids).length > 0;
  }

  /**
   * Scratches all hidden cells, or none if the coins aren't enough. Returns the scratched cells.
   */
  takeAllReward(): pbMsg.ScratchGrid[] {
    return this.buyPrizes(hiddenGrids(this.scratchData));
  }

  // ---- new cards ----

  /** Whether all cells are scratched, so that the player needs a new card. */
  get needRefresh(): boolean {
    return this.isActivityValid() && this.allRewardConsume === 0;
  }

  /** A new card is free as soon as the big prize is found or all cells are scratched. */
  freeToRefresh(): boolean {
    return this.needRefresh || prizesOf(this.scratchData)[0].isFound;
  }

  /** Whether the player can watch a video for a new card. */
  adToRefresh(): boolean {
    return GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.ScratchRefresh);
  }

  /** Price of a new card in diamonds. */
  get refreshConsume(): Diamonds {
    return SCRATCH_CARD_PRICE * (this.scratchData.todayRefreshTimes + 1);
  }

  /**
   * The three `dealCardFor…` methods below pay for a new card and deal it at once, so that neither
   * happens without the other. They return whether there is a new card.
   */
  dealCardForFree(): boolean {
    return this.freeToRefresh() && this.refreshScratchData();
  }

  async dealCardForAd(): Promise<boolean> {
    if (!this.isActivityValid()) return false;
    const { allRewardConsume: hidden, scratchData } = this;
    const { grids } = scratchData;
    // A video that ends late must not replace a card on which the player has scratched more cells
    // in the meantime, because the player wants to keep that card.
    const isStillUseful = () =>
      this.isActivityValid() &&
      this.scratchData.grids === grids &&
      this.allRewardConsume === hidden;
    return earnByVideoOrCoupon(RewardAdSpot.ScratchRefresh, () => this.refreshScratchData(), {
      isStillUseful,
    });
  }

  dealCardForDiamonds(): boolean {
    if (!this.isActivityValid()) return false;
    if (!payOrExplain(ResourceType.Diamond, this.refreshConsume, UseType.ScratchRefresh))
      return false;
    this.scratchData.todayRefreshTimes++;
    return this.refreshScratchData();
  }

  /**
   * Called when the window opens. Replaces the card if all its cells are scratched: the window may
   * have been closed right after the last cell, before the new card appeared.
   */
  checkRefreshScratchData(): void {
    if (this.needRefresh) this.refreshScratchData();
  }

  /**
   * Resets the price of a new card, which rises with each card that the player buys on the same
   * day.
   */
  onDayChange(): void {
    this.scratchData.todayRefreshTimes = 0;
  }

  // ---- a run ----

  protected override onGameStart(): void {
    super.onGameStart();
    // The coins of a pack that was bought at the last moment can arrive after the run has closed.
    // They are exchanged, too.
    EventManager.instance.addListener(EventName.UP_RES, ({ resourceType, addValue }) => {
      const isGain = resourceType === ResourceType.ScratchCoin && addValue > 0;
      if (isGain && !this.activityId && !this.activity?.isOpenCanPlay())
        this.exchangeCoinsForEnergy();
    });
  }

  protected beginRun(activityId: string): void {
    this.resetRecord(activityId);
    startNewCard(this.scratchData);
  }

  protected override giveWelcomeGift(): void {
    this.addCoin(SCRATCH_WELCOME_COINS, GetType.ScratchInit);
  }

  protected wrapUpRun(): void {
    this.resetRecord('');
    replaceChainsByResources([TICKET_CHAIN]);
    this.exchangeCoinsForEnergy();
  }

  private exchangeCoinsForEnergy(): void {
    const coins = this.scratchCoinCount;
    if (coins === 0) return;
    pay(ResourceType.ScratchCoin, coins, UseType.ScratchClean);
    const type = pbMsg.EnRewardType.REWARD_TYPE_POWER;
    this.payAndShow(
      [pbMsg.RewardItem.create({ type, amount: coins * SCRATCH_COIN_REFUND })],
      GetType.Scratch,
    );
  }

  protected override installWhileOpen(scope: Scope): void {
    installRandomDrops(scope, { itemId: TICKET, energyPerDrop: SCRATCH_TICKET_COST });
  }

  private buyPrizes(grids: pbMsg.ScratchGrid[]): pbMsg.ScratchGrid[] {
    if (!this.isActivityValid() || grids.length === 0) return [];
    if (!pay(ResourceType.ScratchCoin, grids.length)) return [];
    for (const grid of grids) pickGridPrize(this.scratchData, grid);
    const rewards = grids.flatMap(({ configId }) => rewardsOf(configId));
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Scratch);
    return grids;
  }

  /** Deals a new card. Returns false if the event isn't open. */
  private refreshScratchData(): boolean {
    if (!this.isActivityValid()) return false;
    startNewCard(this.scratchData);
    this.scratchData.lastRefreshTime = TickManager.timestamp;
    PlayerManager.sync();
    return true;
  }

  private resetRecord(activityId: string): void {
    const record = pbMsg.ScratchData.create({ activityId });
    PlayerManager.instance.userData.activityData.scratchData = record;
  }
}
