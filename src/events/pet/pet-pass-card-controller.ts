import { CAT_SNACK_COST } from '../../../content/tables/tunables';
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
import { replaceChains } from '../../board/model/retire-chains';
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
import { every } from '../common/listen';
import { extraItemIfRoom } from '../common/product-drops';
import { FIRST_SNACK, SNACK_CHAIN } from './pet-define';
import type { PetLimitTaskHandler } from './pet-limit-task';

export const isSnack = (item: BaseItem): item is ResourceItem =>
  item instanceof ResourceItem && item.resType === ResourceType.PetPassValue;

/**
 * A cat comes to stay. Energy that is spent fills a pool, from which products bring snacks along;
 * they are merged and fed to the cat, which is the pass, or given for its timed orders.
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

  get activityId(): string {
    return this.data.activityId;
  }

  /** The cat follows the player to each board for which it has orders. */
  validForBoard(board: BoardType): boolean {
    return this.getTaskConfigsForBorad(board).length > 0 && this.isActivityValid();
  }

  getTaskConfigsForBorad(board: BoardType): readonly pbMsg.CatTask[] {
    if (board === BoardType.CUP) return ChallengeCattaskModel.modelsArray;
    return board === BoardType.MAIN ? CatTaskModel.modelsArray : [];
  }

  /** An order pays more than its snacks are worth, and the pool pays a part of that. */
  onLimitTaskComplete(deduct: number): void {
    this.data.scorePool -= deduct;
  }

  protected beginRun(activityId: string): void {
    this.resetRecord(activityId);
  }

  protected endRun(): void {
    this.resetRecord('');
    for (const order of this.orders?.getDoingTasks() ?? []) {
      TaskManager.instance.expireTask(order, order.board);
    }
    replaceChains([SNACK_CHAIN]);
  }

  protected override installWhileOpen(scope: Scope): void {
    scope.add(playerHooks.energySpent, (cost) => {
      this.data.scorePool += cost;
    });
    scope.add(BoardExtraBornController.extraBornEvents, (board) => this.dropSnack(board));
    scope.add(boardHooks.asksBeforeUse, (item) => isSnack(item) && this.isNeededForOrder(item));
    scope.add(boardHooks.itemLeft, (item, _from, source) => {
      if (source === GridChangeSource.SALE && isSnack(item)) this.onSaleScoreItem(item);
    });
    this.expireLateOrders();
    every(scope, 1, () => this.expireLateOrders());
  }

  /** The first product of a run brings one for free. On a cramped board the pool waits. */
  private dropSnack(board: BoardType): ExtraItems[] {
    const { data } = this;
    if (!this.validForBoard(board) || (data.hadGift && data.scorePool < CAT_SNACK_COST)) return [];
    const snack = extraItemIfRoom(board, FIRST_SNACK);
    if (snack.length === 0) return [];
    if (data.hadGift) data.scorePool -= CAT_SNACK_COST;
    data.hadGift = true;
    return snack;
  }

  /** No other of its kind on the board could take its place. */
  private isNeededForOrder({ itemId }: BaseItem): boolean {
    const board = BoardController.getCurBoardData();
    if (!board) return false;
    const wanted = TaskManager.instance.getAllNeedItemIds(board.boardType);
    const there = board.gameBoard.freeItems.filter((item) => item.itemId === itemId);
    return there.length <= wanted.filter((id) => id === itemId).length;
  }

  /** Half of what it cost comes back. */
  private onSaleScoreItem({ itemConfig: { lv } }: BaseItem): void {
    this.data.scorePool += (CAT_SNACK_COST * 2 ** (lv - 1)) / 2;
  }

  private get orders(): PetLimitTaskHandler | undefined {
    const handler = TaskManager.instance.getTaskHandler(TaskType.PetLimitTask);
    return handler as PetLimitTaskHandler | undefined;
  }

  /** What is ready can still be delivered during the run: its card shows no clock. */
  private expireLateOrders(): void {
    const manager = TaskManager.instance;
    for (const order of this.orders?.findTimeoutTasks() ?? []) {
      // What was ready in a cup is known again when the player is back there.
      if (!BoardController.boardDatas.has(order.board)) continue;
      // At a start nobody has looked yet.
      manager.refreshTasks(order.board);
      if (!order.checkTaskComplete()) manager.expireTask(order, order.board);
    }
  }

  private resetRecord(activityId: string): void {
    const record = pbMsg.PetActivityData.create({ activityId });
    PlayerManager.instance.userData.activityData.petData = record;
  }
}
