import type { BoardData } from '../board/model/board-data';
import { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { BoardEvent } from '../board/model/item-define';
import { ItemFactory } from '../board/model/item-factory';
import { putItemInBoardManually } from '../board/model/move-items';
import { cellPositions } from '../board/model/ports';
import { ThemeController } from '../board/model/theme-controller';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { slot } from '../core/port';
import type { Frame, Point } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { GetType, ResourceType } from '../player/resource-type';
import type { TaskReward } from './base-task';
import { BagItemId, TaskRewardType } from './task-interface';

/**
 * An item that the player got for a delivery. If `grid` is null, the item waits in the box of
 * unclaimed items.
 */
export interface Gift {
  readonly itemId: string;
  readonly grid: GameBoardGrid | null;
}

/** Seconds that delivered items need to reach the card. Then the rewards start to fly. */
export const ITEM_FLIGHT = 0.32;

/** Everything that is needed to pay the rewards of an order. */
export interface Payment {
  readonly board: BoardData;
  /** Screen position where the reward icons start to fly. */
  readonly from: Point;
  /** Collects the items that the player gets. */
  readonly given: Gift[];
}

/** A type of reward. The player gets the reward at once, and sees it arrive later. */
export interface RewardKind {
  /**
   * Returns whether rewards of this type are paid on this board now. If omitted, they always are.
   */
  isValid?(board: BoardType): boolean;
  /** Whether the reward is paid without being shown on order cards. */
  readonly isHidden?: boolean;
  /** Returns the item to give, for rewards whose item isn't in the order's row. */
  itemId?(): string;
  /**
   * Returns the icon of a reward that isn't an item: the name of a frame in the common atlas, or a
   * frame that has to be loaded.
   */
  picture?(reward: TaskReward, board: BoardType): string | Promise<Frame | null>;
  pay(reward: TaskReward, payment: Payment): void;
}

/**
 * All known types of rewards. Live events and passes add theirs. A reward of any other type is
 * ignored.
 */
export const rewardKinds = slot<Partial<Record<TaskRewardType, RewardKind>>>('rewardKinds', {
  [TaskRewardType.RewardGood]: {
    pay({ goodId, count }, payment) {
      for (let i = 0; goodId && i < count; i++) giveItem(goodId, payment, goodId === BagItemId);
    },
  },
  [TaskRewardType.RewardStar]: {
    picture: (_, board) => (board === BoardType.CUP ? `res_${ResourceType.CupStar}` : 'icon/star'),
    pay: ({ count }, { board, from }) => addResource(board.kind.saleResource, count, from),
  },
  [TaskRewardType.RewardExp]: {
    picture: () => `res_${ResourceType.Exp}`,
    pay: ({ count }, { from }) => addResource(ResourceType.Exp, count, from),
  },
  [TaskRewardType.Theme]: {
    pay: ({ goodId = '' }) => Entry.require(ThemeController).unlockBoardTheme(goodId),
  },
});

/**
 * Gives an item to the player. With `prefersBoard` it goes to the free cell that is nearest to the
 * order card, if there is one. Otherwise it goes to the box of unclaimed items.
 */
export function giveItem(itemId: string, payment: Payment, prefersBoard: boolean): void {
  const { board, from, given } = payment;
  const item = prefersBoard ? ItemFactory.createItem(itemId) : null;
  // Without a screen, any free cell will do.
  const start = cellPositions.boardPointOf(board.boardType, from) ?? { x: 0, y: 0 };
  const grid = item && putItemInBoardManually(board, item, start);
  given.push({ itemId, grid });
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
