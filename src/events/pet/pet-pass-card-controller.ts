import { CAT_SNACK_COST } from '../../../content/tables/tunables';
import type { SavedRunId } from '../../activities/activity-controller';
import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import {
  BoardExtraBornController,
  type ExtraItems,
} from '../../board/model/board-extra-born-controller';
import { BoardType } from '../../board/model/game-board-define';
import { GridChangeSource } from '../../board/model/item-define';
import { ResourceItem } from '../../board/model/item-kinds';
import { boardHooks } from '../../board/model/ports';
import { replaceChainsByResources } from '../../board/model/retire-chains';
import { CatTaskModel, ChallengeCattaskModel } from '../../config/models';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { EventController } from '../common/event-controller';
import { repeatEvery } from '../common/listen';
import { extraItemIfRoom } from '../common/product-drops';
import { FIRST_SNACK, SNACK_CHAIN } from './pet-define';
import type { PetLimitTaskHandler } from './pet-limit-task';

export const isSnack = (item: BaseItem): item is ResourceItem =>
  item instanceof ResourceItem && item.resType === ResourceType.PetPassValue;

/**
 * The rules of the pet event, in which a cat comes to stay. The energy that the player spends pays
 * for snacks, which sometimes appear together with a product. The player merges the snacks and
 * feeds them to the cat, which gives points of the event's pass, or delivers them for the cat's
 * timed orders.
 */
@registered('PetPassCardController')
export class PetPassCardController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_PET;
  protected override readonly sounds = ['remote/-audio/pet'];

  static get instance(): PetPassCardController {
    return Entry.require(PetPassCardController);
  }

  get data(): pbMsg.PetActivityData {
    return PlayerManager.instance.userData.activityData.petData;
  }

  get activityId(): SavedRunId {
    return this.data.activityId;
  }

  /**
   * Whether the event is active on this board. The cat follows the player to each board for which
   * it has orders.
   */
  validForBoard(board: BoardType): boolean {
    return this.getTaskConfigsForBorad(board).length > 0 && this.isActivityValid();
  }

  getTaskConfigsForBorad(board: BoardType): readonly pbMsg.CatTask[] {
    if (board === BoardType.CUP) return ChallengeCattaskModel.modelsArray;
    return board === BoardType.MAIN ? CatTaskModel.modelsArray : [];
  }

  /**
   * Called when an order of the cat is delivered. The order pays more than its snacks are worth. To
   * make up for this, `energyDeduction` reduces the energy that is collected for new snacks.
   */
  onLimitTaskComplete(energyDeduction: number): void {
    this.data.scorePool -= energyDeduction;
  }

  protected beginRun(activityId: string): void {
    this.resetRecord(activityId);
  }

  protected wrapUpRun(): void {
    this.resetRecord('');
    for (const order of this.orders?.getDoingTasks() ?? []) {
      TaskManager.instance.expireTask(order, order.board);
    }
    replaceChainsByResources([SNACK_CHAIN]);
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(playerHooks.energySpent, (cost) => {
      this.data.scorePool += cost;
    });
    scope.add(BoardExtraBornController.extraBornEvents, (board) => this.spendPoolOnSnack(board));
    scope.add(boardHooks.asksBeforeUse, (item) => isSnack(item) && !this.isSpare(item));
    scope.add(boardHooks.itemLeft, (item, _from, source) => {
      if (source === GridChangeSource.SALE && isSnack(item)) this.onSaleScoreItem(item);
    });
    this.expireMissedOrders();
    repeatEvery(scope, 1, () => this.expireMissedOrders());
  }

  /**
   * Returns the snack that appears together with a product, and pays for it with the energy that
   * the player has spent. The first snack of a run is free. On a board that is almost full, no
   * snack appears, and the energy is kept for later.
   */
  private spendPoolOnSnack(board: BoardType): ExtraItems[] {
    const { data } = this;
    if (!this.validForBoard(board) || (data.hadGift && data.scorePool < CAT_SNACK_COST)) return [];
    const snack = extraItemIfRoom(board, FIRST_SNACK);
    if (snack.length === 0) return [];
    if (data.hadGift) data.scorePool -= CAT_SNACK_COST;
    data.hadGift = true;
    return snack;
  }

  /** Whether the board has more snacks of this kind than its orders need. */
  private isSpare({ itemId }: BaseItem): boolean {
    const board = BoardController.getCurBoardData();
    if (!board) return true;
    const wanted = TaskManager.instance.getAllNeedItemIds(board.boardType);
    const there = board.gameBoard.freeItems.filter((item) => item.itemId === itemId);
    return there.length > wanted.filter((id) => id === itemId).length;
  }

  /**
   * Called when a snack is sold. Half of its cost goes back into the pool that pays for new snacks.
   */
  private onSaleScoreItem({ itemConfig: { lv } }: BaseItem): void {
    this.data.scorePool += (CAT_SNACK_COST * 2 ** (lv - 1)) / 2;
  }

  private get orders(): PetLimitTaskHandler | undefined {
    const handler = TaskManager.instance.getTaskHandler(TaskType.PetLimitTask);
    return handler as PetLimitTaskHandler | undefined;
  }

  /**
   * Removes the cat's orders whose time is up. Those that are ready can still be delivered during
   * the run, because their cards show no countdown.
   */
  private expireMissedOrders(): void {
    const manager = TaskManager.instance;
    for (const order of this.orders?.findTimeoutTasks() ?? []) {
      // The orders of a cup can be checked only while the player is in that cup, so they wait until
      // then.
      if (!BoardController.boardDatas.has(order.board)) continue;
      // At the start of the game, nothing has checked yet which orders are ready.
      manager.refreshTasks(order.board);
      if (!order.checkTaskComplete()) manager.expireTask(order, order.board);
    }
  }

  private resetRecord(activityId: string): void {
    const record = pbMsg.PetActivityData.create({ activityId });
    PlayerManager.instance.userData.activityData.petData = record;
  }
}
