import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { canEnterOrExplain } from '../../activities/entrances/enter-activity';
import type { BaseItem } from '../../board/model/base-item';
import { announceChangeAndDiscoveries } from '../../board/model/board-change';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GridChangeSource } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import type { MergeResult } from '../../board/model/merge-items';
import {
  type PutResult,
  putItemInBoardManually,
  removeItemAndNotify,
  tryTakeItems,
} from '../../board/model/move-items';
import { boardHooks, cellPositions } from '../../board/model/ports';
import { starOrEnergyItemReplacing } from '../../board/model/retire-chains';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { hook, type Scope } from '../../core/port';
import { type Point, registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { isDoubleBetProduct } from '../common/double-product';
import { EventController } from '../common/event-controller';
import { drawNextItem, getItemScore, isItemIdSatisfy } from './earning';
import { completionReward, getMiniBoardRewards, type Settlement, topItemId } from './moon-line';
import { UserMiniBoardDataModel } from './user-mini-board-data-model';

/** A moon cake that was handed in. The player already has its rewards. */
export interface Completion {
  readonly item: BaseItem;
  readonly grid: GameBoardGrid;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** Called when a run has ended and its rewards were paid. */
export const miniBoardSettled = hook<(settlement: Settlement) => void>('midAutumn.settled');

/**
 * The rules of the mid-autumn event: merges on the main board earn moons, which are merged into
 * moon cakes on the mini board.
 */
@registered('MidAutumnController')
export class MidAutumnController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_MIDATUM;
  protected override readonly theme = {
    themeId: '1560018',
    preference: 'mid_autumn_theme_changed',
  };
  protected override readonly packType = ActivityType.Thanksgiving;

  static get instance(): MidAutumnController {
    return Entry.require(MidAutumnController);
  }

  get userMiniBoardData(): UserMiniBoardDataModel {
    return PlayerManager.instance.userData.getArea(UserMiniBoardDataModel);
  }
  get activityId(): SavedRunId {
    return this.userMiniBoardData.activityId;
  }
  get isParticipated(): boolean {
    return this.userMiniBoardData.participatedIn;
  }

  // ---- who sees what ----

  override get playLevel(): number {
    return tunables.miniEventLevel;
  }
  /**
   * Whether the player's level is high enough to see the event's button. Playing needs `playLevel`.
   */
  get levelCanShow(): boolean {
    return PlayerManager.instance.userData.level >= tunables.miniEventShowLevel;
  }

  /**
   * Whether the pass is shown. It also appears before the event opens, and stays after the close
   * for players who have points.
   */
  get canShowPassCard(): boolean {
    const { activity } = this;
    if (!SDKManager.Pay.hasPay || !this.levelCanShow || !activity?.isOnline()) return false;
    return !activity.isOnlineButClose() || passOf('midAutumn').passCardValue > 0;
  }
  get canShowRankIcon(): boolean {
    return this.canShowPassCard && this.isOpenOrStillShown;
  }

  /**
   * Returns whether the player can play the event. If not, a tip says why. Also returns true if the
   * server lists no run of the event.
   */
  checkCanPlayAndShowTipsIfNot(): boolean {
    return !this.activity || canEnterOrExplain(this.activity, this.playLevel);
  }

  /** Records that the player has taken part in this run. */
  participatedActivity(): void {
    if (this.isParticipated || !this.activityId) return;
    this.userMiniBoardData.participatedIn = true;
    PlayerManager.sync();
  }

  // ---- the mini board ----

  /**
   * Gives the player an item of the mini board, where it waits to be placed. Between two runs, the
   * player gets stars or energy instead.
   */
  giveItemOrReplacement(itemId: string, source: GetType): void {
    if (this.activityId) this.userMiniBoardData.unclaimedData.addItem(itemId);
    else
      PlayerManager.instance.userData.unclaimedData.addItem(
        starOrEnergyItemReplacing(itemId),
        source,
      );
    EventManager.dispatch(EventName.MID_AUTUMN_JOIN_BOARD);
  }

  /**
   * Puts the first waiting item on the mini board, next to the point `from`. If the board is full,
   * the item keeps waiting, and `putGrid` is null.
   */
  putWaitingItemOnBoard(from: Readonly<Point>): PutResult | null {
    const { board, unclaimedData } = this.userMiniBoardData;
    const itemId = unclaimedData.firstItemId;
    const item = itemId ? ItemFactory.createItem(itemId) : null;
    if (!board || !item) return null;
    const putGrid = putItemInBoardManually(board, item, from);
    if (putGrid) {
      unclaimedData.takeItemWithId(item.itemId);
      playerPorts.report('miniboard_bag_click', { item_id: item.itemId });
      announceChangeAndDiscoveries(board);
      EventManager.dispatch(EventName.MID_AUTUMN_JOIN_BOARD);
    }
    return { item, putGrid };
  }

  /**
   * Hands in one moon cake and pays its reward. All other items stay on the board, so that the
   * player can make more cakes.
   */
  getCompleteReward(): Completion | null {
    const data = this.userMiniBoardData;
    const [top] = (data.board && tryTakeItems(data.board, [topItemId()])) ?? [];
    if (!data.board || !top) return null;
    const rewards = completionReward(data.getRewardCount++);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.MidAtumRankAward);
    playerPorts.report('miniboard_gift_btn_click', { gift_id: data.getRewardCount });
    announceChangeAndDiscoveries(data.board);
    return { ...top, rewards };
  }

  // ---- a run ----

  protected beginRun(activityId: string): void {
    this.userMiniBoardData.resetData(activityId);
    const { giftActivityData } = PlayerManager.instance.userData.activityData;
    giftActivityData.giftActivityIdTwo = activityId;
  }

  protected wrapUpRun(): void {
    const data = this.userMiniBoardData;
    const { board } = data;
    const settlement = getMiniBoardRewards(data);
    data.resetData();
    if (board) {
      // The event's window may stay open for another moment. Its board is emptied, because the
      // prizes on it are paid here, and the player must not be able to tap them as well.
      for (const grid of board.gameBoard.boardGrids)
        removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
      announceChangeAndDiscoveries(board);
    }
    FunctionsUtils.takePbRewards(settlement.rewards, GetType.MidAtumRankAward);
    if (settlement.rewards.length > 0) miniBoardSettled.emit(settlement);
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(boardHooks.merged, (result) => this.createActivityItem(result));
    // A product of the double bet counts as a merge towards the next moon. But the player gets the
    // moon only at a real merge.
    scope.add(boardHooks.produced, (_, result) => {
      if (isDoubleBetProduct(result)) this.userMiniBoardData.addMergeCount();
    });
  }

  // ---- earning ----

  /**
   * Counts a merge on the main board towards the next moon. After enough merges, the player gets
   * the moon and points of the pass.
   */
  private createActivityItem({ newItem, targetGrid }: MergeResult): void {
    if (!isItemIdSatisfy(newItem.itemId)) return;
    const data = this.userMiniBoardData;
    data.addMergeCount();
    if (data.nextMergeCount > 0) return;

    const earned = data.nextItemId;
    data.unclaimedData.addItem(earned);
    const next = drawNextItem(data.getRewardCount > 0);
    if (next) data.setNextMergeItem(...next);
    playerPorts.report('mainboard_item_receive', {
      item_level: ItemHelper.itemConfigForId(earned)?.lv ?? 0,
      merge_times: data.nextMergeCount,
    });
    passOf('midAutumn').addExpAndUplevel(getItemScore(data.unclaimedData.firstItemId), {
      resourceType: ResourceType.MidAutumn,
      animationPoint: cellPositions.worldPointOf(targetGrid),
    });
    PlayerManager.sync();
  }
}
