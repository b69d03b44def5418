import type { BoardData } from '../board/model/board-data';
import { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { BoardEvent } from '../board/model/item-define';
import { ItemFactory } from '../board/model/item-factory';
import { putItemInBoardManually } from '../board/model/move-items';
import { ThemeController } from '../board/model/theme-controller';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { slot } from '../core/port';
import type { Frame, Point } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { GetType, ResourceType } from '../player/resource-type';
import type { TaskReward } from './base-task';
import { BagItemId, TaskRewardType } from './task-interface';

/** An item that came with a delivery. Without a cell it waits in the box of unclaimed ones. */
export interface Gift {
  readonly itemId: string;
  readonly grid: GameBoardGrid | null;
}

/** Seconds that delivered items take to the card; then the rewards begin to fly. */
export const ITEM_FLIGHT = 0.32;

/** What a reward needs to reach the player. */
export interface Payment {
  readonly board: BoardData;
  /** Where icons begin to fly, in the world. */
  readonly from: Point;
  readonly gifts: Gift[];
}

/** One kind of reward. It is decided and booked at once; the screen shows it later. */
export interface RewardKind {
  /** Whether it counts on this board now. Without this it always does. */
  isValid?(board: BoardType): boolean;
  /** Paid, but not shown on cards. */
  readonly isHidden?: boolean;
  /** The item that it gives, where the order's row names none. */
  itemId?(): string;
  /** For a reward that is no item: a frame's name in the common atlas, or a frame that is loaded. */
  picture?(reward: TaskReward, board: BoardType): string | Promise<Frame | null>;
  pay(reward: TaskReward, payment: Payment): void;
}

/** A reward counts only when its kind is here. Live events and passes add theirs. */
export const rewardKinds = slot<Partial<Record<TaskRewardType, RewardKind>>>('rewardKinds', {
  [TaskRewardType.RewardGood]: {
    pay({ goodId, count }, payment) {
      for (let i = 0; goodId && i < count; i++) giveItem(goodId, payment, goodId === BagItemId);
    },
  },
  [TaskRewardType.RewardStar]: {
    picture: (_, board) => (board === BoardType.CUP ? `res_${ResourceType.CupStar}` : 'icon/star'),
    pay: ({ count }, { board, from }) => addResource(board.kind.star, count, from),
  },
  [TaskRewardType.RewardExp]: {
    picture: () => `res_${ResourceType.Exp}`,
    pay: ({ count }, { from }) => addResource(ResourceType.Exp, count, from),
  },
  [TaskRewardType.Theme]: {
    pay: ({ goodId = '' }) => Entry.require(ThemeController).unlockBoardTheme(goodId),
  },
});

/** To the box of unclaimed items or, if wanted and if there is room, to the board itself. */
export function giveItem(itemId: string, { board, gifts }: Payment, toBoard: boolean): void {
  const { width, height } = board.gameBoard.size;
  const item = toBoard ? ItemFactory.createItem(itemId) : null;
  const top = board.gameBoard.gridAt({ x: Math.floor(width / 2), y: height - 1 });
  const grid = item && top ? putItemInBoardManually(board, item, top.center) : null;
  gifts.push({ itemId, grid });
  if (grid) return;
  PlayerManager.instance.userData.unclaimedData.addItem(itemId, GetType.Task);
  EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
}

function addResource(type: ResourceType, count: number, startWorldPoint: Point): void {
  const options = {
    getType: GetType.Task,
    price: -1,
    startWorldPoint,
    animationDelay: ITEM_FLIGHT,
  };
  PlayerManager.instance.userResData.addResource(type, count, options);
}
