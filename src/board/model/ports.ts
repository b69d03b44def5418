import { Logger } from '../../core/logger';
import { hook, slot } from '../../core/port';
import type { Point } from '../../engine';
import type { ResourceType, UseType } from '../../player/resource-type';
import { UserThemeDataModel } from '../../player/small-areas';
import type { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import type { BornResult } from './born-result';
import type { BoardType } from './game-board-define';
import type { GameBoardGrid } from './game-board-grid';
import type { GridChangeSource, MachineType } from './item-define';
import type { ResourceItem } from './item-kinds';
import type { BaseActivityPayload } from './item-payload';
import type { MergeResult } from './merge-items';

/*
 * Connects the rules of the boards with the rest of the game. Features fill these ports when the
 * game starts. The neutral values describe a beginner with unlimited energy, so that the rules can
 * also run alone.
 */

const noTheme = new UserThemeDataModel();
const noDoubleBet: DoubleBetChoice = { doubleBet: false, doubleBetUsed: false };

type DoubleBetChoice = Pick<pbMsg.UserPlayerData, 'doubleBet' | 'doubleBetUsed'>;

/** Access to the player's record. */
export const player = slot('player', {
  level: (): number => 1,
  hasDiscovered: (_itemId: string): boolean => false,
  discover: (_itemId: string): void => {},
  energy: (): number => Number.POSITIVE_INFINITY,
  /** Returns false if the player has too little energy. */
  spendEnergy: (_cost: number): boolean => true,
  /** Takes the whole price. If the player can't pay it, shows what is missing and returns false. */
  payOrExplain: (_resource: ResourceType, _price: number, _use: UseType): boolean => true,
  /** Credits a resource for an item that is used or sold, and therefore leaves the cell `_from`. */
  collect: (_resourceType: number, _count: number, _from: GameBoardGrid): void => {},
  /** Puts an item that found no free cell among the unclaimed items. */
  keepForLater: (itemId: string): void => {
    Logger.error(
      `Item ${itemId} found no free cell and is lost, because no feature provides player.keepForLater.`,
    );
  },
  freeBubbleTimes: (): number => 0,
  countBrokenBubble: (): void => {},
  hasBoxBeingUnlockInWare: (): boolean => false,
  themeData: (): UserThemeDataModel => noTheme,
  doubleBetChoice: (): DoubleBetChoice => noDoubleBet,
  hasCompletedTask: (_taskId: string): boolean => false,
  save: (): void => {},
});

export const orders = slot('orders', {
  /**
   * Returns the ids of all items that the open orders of a board want. An item that is wanted twice
   * occurs twice.
   */
  getAllNeedItemIds: (_board: BoardType): readonly string[] => [],
});

export const guideState = slot('guideState', {
  isExecuting: (): boolean => false,
  /**
   * Whether a guide is waiting for a merge that creates a bubble, so that it can explain bubbles.
   */
  wantsBubble: (): boolean => false,
  /** Whether a lesson lets the player refill this producer without paying. */
  hasFreeSpeedUp: (_item: BaseItem): boolean => false,
});

/**
 * Hooks through which orders and live events take part in the rules of the board. They are also
 * called when the game runs without a screen.
 */
export const boardHooks = {
  entered: hook<(board: BoardType) => void>('board.entered'),
  /**
   * Called after each move in which items appeared, left, moved or changed, when all its changes
   * are made. Moves to and from the warehouse count as well.
   */
  changed: hook<(board: BoardData) => void>('board.changed'),

  /**
   * Called before a merge puts the item `made` on the board, so that live events can put something
   * on it, such as a butterfly (its payload).
   */
  merging: hook<(board: BoardData, made: BaseItem, mergedId: string) => void>('board.merging'),
  merged: hook<(result: MergeResult) => void>('board.merged'),
  /**
   * Called when an item was used and gave something. `result.byTap` is false if the item was used
   * on its own, without a tap.
   */
  produced: hook<(board: BoardData, result: BornResult) => void>('board.produced'),
  energySpent: hook<(cost: number) => void>('board.energySpent'),
  doubleBetChanged: hook<(isOn: boolean) => void>('board.doubleBetChanged'),
  /**
   * Called once for each item that is gone for good, so that live events can pay for what they had
   * put on it (its payload). A move to the warehouse doesn't count. `from` is null if the item was
   * in the warehouse.
   */
  itemLeft:
    hook<(item: BaseItem, from: GameBoardGrid | null, source: GridChangeSource) => void>(
      'board.itemLeft',
    ),
  /**
   * Called after the items in these cells were removed or replaced because their event or chain is
   * over.
   */
  itemsRetired: hook<(cells: readonly GameBoardGrid[]) => void>('board.itemsRetired'),
  /**
   * Called when the time of a special butterfly or balloon is over, just before it turns into a
   * normal one.
   */
  payloadExpired:
    hook<(item: BaseItem, payload: BaseActivityPayload<number>) => void>('board.payloadExpired'),

  /** Returns whether a live event lets this producer work without using up its store. */
  hasEndlessStoreNow: hook<(itemId: string) => boolean>('board.hasEndlessStoreNow'),
  /**
   * Returns whether producers that cost energy have stopped working on this board, because its
   * event is over.
   */
  refusesEnergy: hook<(board: BoardData) => boolean>('board.refusesEnergy'),
  /**
   * Returns whether the resource can't be collected now, for example because its event is over. The
   * listener tells the player why.
   */
  refusesCollect: hook<(item: ResourceItem) => boolean>('board.refusesCollect'),
  /**
   * Called when the player collects a resource item. A live event that credits the resource itself
   * returns true. If none does, the item counts as an ordinary resource.
   */
  collectForEvent: hook<(item: ResourceItem, from: GameBoardGrid) => boolean>('board.collects'),
  /** Returns the text key of a tip if the item must not go to the warehouse. */
  refusesStorage: hook<(item: BaseItem) => string | null>('board.refusesStorage'),
  /**
   * Returns whether to ask before the item is used, because the player may want to keep it for an
   * order.
   */
  asksBeforeUse: hook<(item: ResourceItem) => boolean>('board.asksBeforeUse'),
  /**
   * Returns whether a question about this item is open, or a video plays for it. If the item is in a
   * bubble, the bubble doesn't burst meanwhile.
   */
  isUndecided: hook<(item: BaseItem) => boolean>('board.isUndecided'),
};

export const membership = slot('membership', {
  /** Whether the player holds the card that opens the upper row of the warehouse. */
  hasRights: (): boolean => false,
});

export const cards = slot('cards', {
  levelOk: (): boolean => false,
  cardActivityValid: (): boolean => false,
  /** Returns the id of the current season's card box, or an empty text between two seasons. */
  seasonBoxId: (): string => '',
  takeCard: (_cardId: string): void => {},
});

/**
 * Boards of the cups that the player has begun but isn't playing now. `BoardController.boardDatas`
 * contains only the current cup's board.
 */
export const otherCupBoards = hook<() => readonly BoardData[]>('board.otherCupBoards');

/** State of a cooking machine on the chef board. */
export interface MachineData {
  readonly machineType: MachineType;
  serialization(): pbMsg.UserBoardMachine;
}

export const machineFactory = slot('machineFactory', {
  /**
   * Creates a machine from its record. Until a feature provides the real machines, the record is
   * kept and saved unchanged.
   */
  create: (record: pbMsg.UserBoardMachine): MachineData => ({
    machineType: record.machineType,
    serialization: () => record,
  }),
});

export const cellPositions = slot('cellPositions', {
  /** Returns where a cell is on the screen, for animations that start there. */
  worldPointOf: (_grid: GameBoardGrid): Point | undefined => undefined,
  /** Converts a point of the screen to the board's coordinates, even if it is outside the board. */
  boardPointOf: (_board: BoardType, _screenPoint: Readonly<Point>): Point | undefined => undefined,
  /** Returns where the warehouse's button is on the screen, or undefined if it isn't visible. */
  wareHouseButtonPoint: (): Point | undefined => undefined,
});

/** Whether the player can watch a video instead of paying. */
export const videoAvailability = slot('videoAvailability', {
  canUnlock: (): boolean => false,
  canSpeedUp: (): boolean => false,
});

/**
 * A board theme that belongs to a live event. The player gets it with the event and loses it at the
 * end.
 */
export interface EventTheme {
  readonly themeId: string;
  /** Id of an earlier theme of the same event. It is taken from players who still have it. */
  readonly retiredThemeId?: string;
  /**
   * Whether the player loses the theme at the start of the game whenever the event can't be played,
   * and not only when the event is over.
   */
  readonly isStrict?: boolean;
  isPlayable(): boolean;
  /**
   * While this returns true, each start of the game switches the board to this theme again, even if
   * the player has chosen another one.
   */
  isInviting?(): boolean;
  /** Whether the event doesn't exist, isn't open yet or has closed. */
  isOver(): boolean;
  /**
   * Whether the board was already switched to this theme. If so, it isn't switched again, because
   * the player may have chosen another theme since.
   */
  hasChangeTheme: boolean;
}

export const eventThemes = hook<EventTheme>('board.eventThemes');
