import { CUP_CHALLENGE_SECONDS } from '../../../content/tables/tunables';
import type { Activity } from '../../activities/activity';
import { ActivityManager } from '../../activities/activity-manager';
import type { BaseItem } from '../../board/model/base-item';
import { BoardData } from '../../board/model/board-data';
import { type BoardKind, boardKinds, cupLayout } from '../../board/model/board-kinds';
import { BoardType } from '../../board/model/game-board-define';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GridChangeSource } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import { removeItemAndNotify, removeItemsAndNotify } from '../../board/model/move-items';
import { ChallengeChapterModel, ChallengeFinalTaskModel } from '../../config/models';
import type { SecondsLeft } from '../../core/durations';
import { GameModule } from '../../core/game-enum';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { UnclaimedData } from '../../player/unclaimed-data';
import type { UserUnclaimedItemModel } from '../../player/user-unclaimed-item-model';
import { pbMsg } from '../../protocol/messages';
import type { SavedRoom } from '../../rooms/model/current-room';
import { RoomConfigController } from '../../rooms/model/room-config-controller';
import { TaskType } from '../../tasks/task-interface';
import { type CupConfig, CupKind } from './cup-define';

export type CupState = 'new' | 'challenging' | 'lost' | 'won';

/** An item that the restart of a challenge has removed. */
export interface RemovedToken {
  readonly item: BaseItem;
  /** The cell that contained the item; null if the item was in the box of unclaimed items. */
  readonly grid: GameBoardGrid | null;
}

export const firstListedCupRun = (): Activity | null =>
  ActivityManager.instance.getActivityByType(pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP);

/**
 * Everything that the player has in one cup: its board, its box of waiting items, its room and its
 * challenge.
 */
export class CupData implements SavedRoom {
  readonly box = new UnclaimedData();
  /**
   * Whether the player has won the trophy. It is never taken back, even when a limited cup starts
   * again.
   */
  isCupTaken: boolean;
  /** End of the latest challenge, in seconds, or 0 before the first one. */
  endTime: number;
  hadShowRule: boolean;
  /**
   * Id of the event's run in which the player last entered this limited cup. Empty for level cups,
   * which belong to no event, and for limited cups that the player hasn't entered.
   */
  activityId: string;
  /**
   * Ids of the objects that the player has built in the room, or null until the player begins the
   * room.
   */
  private builtObjects: string[] | null;
  private board: BoardData | null;

  constructor(
    readonly model: pbMsg.LevelChallengePass,
    readonly config: CupConfig,
    saved = pbMsg.CupData.create(),
  ) {
    this.isCupTaken = saved.isCupTaken;
    this.endTime = saved.endTime;
    this.hadShowRule = saved.hadShowRule;
    this.activityId = saved.activityId;
    this.builtObjects = saved.sceneData && [...new Set(saved.sceneData.unlockObjects)];
    this.board = saved.boardData ? this.makeBoard(saved.boardData) : null;
    this.box.initUnclaimedData([], saved.unclaimedDatas);
  }

  get cupId(): string {
    return this.model.id;
  }
  get isTimeLimited(): boolean {
    return this.model.condition === CupKind.Limited;
  }
  /**
   * The event's run that offers this limited cup, even if it isn't open yet or has closed. Null for
   * level cups, which belong to no event.
   */
  get activity(): Activity | null {
    const run = this.isTimeLimited ? firstListedCupRun() : null;
    return run?.activityParam === this.cupId ? run : null;
  }
  /** Whether challenges can begin in this cup and its pass can gain points. */
  get isOpen(): boolean {
    return this.isLevelReached && (!this.isTimeLimited || !!this.activity?.isOpenCanPlay());
  }
  /**
   * Whether the player can enter the cup. Players who took part may still enter on the day after
   * the run, to spend stars and claim rewards.
   */
  get canEnter(): boolean {
    return this.isOpen || (this.endTime > 0 && !!this.activity?.isOnlineButClose());
  }
  get isLevelReached(): boolean {
    return PlayerManager.instance.userData.level >= this.model.level;
  }

  // ---- the challenge ----

  /** The table row of the great order, which wins the cup. */
  get finalTask(): pbMsg.ChallengeFinalTask | undefined {
    return ChallengeFinalTaskModel.modelsArray.find(({ taskCup }) => taskCup === this.cupId);
  }

  get state(): CupState {
    if (this.endTime === 0) return 'new';
    const { taskData } = PlayerManager.instance.userData;
    if (taskData.checkTaskComplete(this.finalTask?.id ?? '', TaskType.CupLimitTask)) return 'won';
    return this.endTime > TickManager.timestamp ? 'challenging' : 'lost';
  }

  isChallenging(): boolean {
    return this.state === 'challenging';
  }
  canRestart(): boolean {
    return this.state === 'lost' && this.isOpen;
  }
  /** Seconds until the current challenge ends, or 0 if none is running. */
  get interval(): SecondsLeft {
    return this.isChallenging() ? Math.ceil(this.endTime - TickManager.timestamp) : 0;
  }

  /**
   * Seconds that a challenge would last if it began now. The end of a limited cup's run can cut it
   * short.
   */
  get newChallengeDuration(): number {
    return Math.min(
      CUP_CHALLENGE_SECONDS,
      this.activity?.intervalToClose() ?? CUP_CHALLENGE_SECONDS,
    );
  }

  /** The item chains that count for one challenge only. The next challenge removes their items. */
  get resetChains(): readonly string[] {
    return this.model.resetChain;
  }

  /**
   * Removes the items of `resetChains` from the board and from the box, and returns them. Equal
   * items from the box are returned as one.
   */
  removeChallengeItems(): RemovedToken[] {
    const fromBox = this.box.hadLineItems(this.resetChains).flatMap((itemId) => {
      const item = ItemFactory.createItem(itemId);
      return item ? { item, grid: null } : [];
    });
    this.box.clearLineItems(this.resetChains);
    const fromBoard = this.boardData.gameBoard.boardGrids.flatMap((grid) => {
      const { item } = grid;
      return item && this.resetChains.includes(item.itemConfig.ownchain) ? { item, grid } : [];
    });
    removeItemsAndNotify(
      fromBoard.map(({ grid }) => grid),
      GridChangeSource.TAKE,
    );
    return [...fromBoard, ...fromBox];
  }

  // ---- board and room ----

  /** The cup's board. If the cup has none yet, reading this property creates it. */
  get boardData(): BoardData {
    this.board ??= this.makeBoard();
    return this.board;
  }
  /**
   * The cup's board, or null if the player has never been there. Unlike `boardData`, it creates no
   * board.
   */
  get existingBoard(): BoardData | null {
    return this.board;
  }

  addUnclaimedItem(itemId: string): void {
    this.box.addItem(itemId);
  }

  /** Id of the cup's room. Each cup has exactly one. */
  get currentRoomId(): string {
    return ChallengeChapterModel.getModelById(this.model.chapter)?.belongArea[0] ?? '';
  }
  get roomObjectCount(): number {
    return RoomConfigController.getObjectModelsWithRoomId(GameModule.Cup, this.currentRoomId)
      .length;
  }
  get allBuiltObjectIds(): readonly string[] {
    const { currentRoomId, builtObjects } = this;
    return RoomConfigController.existingObjectIds(
      GameModule.Cup,
      currentRoomId,
      builtObjects ?? [],
    );
  }
  /** Only records the object as built. `CurrentRoom` takes the payment. */
  buildObject(objectId: string): void {
    this.builtObjects ??= [];
    if (!this.builtObjects.includes(objectId)) this.builtObjects.push(objectId);
  }

  // ---- the record ----

  /**
   * Resets the cup to its state before the first challenge, except for the trophy. Main-board items
   * that lie on the cup's board move to the given box.
   */
  resetExceptTrophy(boxForMainBoardItems: UserUnclaimedItemModel): void {
    for (const grid of this.board?.gameBoard.boardGrids ?? []) {
      const { itemId = '' } = grid.freeItem ?? {};
      if (!itemId) continue;
      removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
      if (ItemHelper.isMainBoardItem(itemId)) boxForMainBoardItems.addItem(itemId, GetType.Board);
    }
    this.endTime = 0;
    this.hadShowRule = false;
    this.activityId = '';
    this.builtObjects = null;
    this.board = null;
    this.box.clearAllDatas();
  }

  /** Returns undefined for a cup in which the player has nothing, so that it isn't saved. */
  serialization(): pbMsg.CupData | undefined {
    const { cupId, isCupTaken, endTime, hadShowRule, activityId, board, box } = this;
    if (!isCupTaken && !board && box.count === 0) return undefined;
    const { currentRoomId: id, builtObjects: unlockObjects } = this;
    const roomComplete = (unlockObjects?.length ?? 0) >= this.roomObjectCount;
    return pbMsg.CupData.create({
      cupId,
      isCupTaken,
      endTime,
      hadShowRule,
      activityId,
      sceneData: unlockObjects && { id, unlockObjects, roomComplete },
      boardData: board?.serialization(),
      unclaimedDatas: box.datas,
    });
  }

  private makeBoard(saved?: pbMsg.UserBoardData): BoardData {
    const { layout, bubbleBreakItemId, cover, boardBgColor, boardGridColors } = this.config;
    const kind: BoardKind = {
      ...boardKinds[BoardType.CUP],
      layout: () => cupLayout(layout),
      bubbleBreakItemId: () => bubbleBreakItemId,
      colors: { background: boardBgColor, grids: boardGridColors },
      cover,
    };
    return new BoardData(BoardType.CUP, saved, [], kind);
  }
}
