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
 * What the rules ask and tell the rest of the game. Features fill these ports when the game
 * starts; until then the boards are played by a beginner with endless energy.
 */

const noTheme = new UserThemeDataModel();
const noDoubleBet: DoubleBetChoice = { doubleBet: false, doubleBetUsed: false };

type DoubleBetChoice = Pick<pbMsg.UserPlayerData, 'doubleBet' | 'doubleBetUsed'>;

/** The player's record. */
export const player = slot('player', {
  level: (): number => 1,
  hasDiscovered: (_itemId: string): boolean => false,
  discover: (_itemId: string): void => {},
  energy: (): number => Number.POSITIVE_INFINITY,
  /** Returns whether it was paid. */
  spendEnergy: (_cost: number): boolean => true,
  /** Takes the whole price, or tells the player what is missing and returns false. */
  pay: (_resource: ResourceType, _price: number, _use: UseType): boolean => true,
  /** Credits what an item gave that left its cell in the same step. */
  collect: (_resourceType: number, _count: number, _from: GameBoardGrid): void => {},
  /** Keeps an item for which no cell is free. */
  keepForLater: (itemId: string): void => {
    Logger.error(`Nobody keeps item ${itemId}, which found no free cell.`);
  },
  freeBubbleTimes: (): number => 0,
  useFreeBubble: (): void => {},
  hasBoxBeingUnlockInWare: (): boolean => false,
  themeData: (): UserThemeDataModel => noTheme,
  doubleBetChoice: (): DoubleBetChoice => noDoubleBet,
  hasCompletedTask: (_taskId: string): boolean => false,
  save: (): void => {},
});

export const orders = slot('orders', {
  /** One id for each item that the open orders of a board want, repeats included. */
  getAllNeedItemIds: (_board: BoardType): readonly string[] => [],
});

export const guides = slot('guides', {
  isExecuting: (): boolean => false,
  /** The next merge has to show what a bubble is. */
  wantsBubble: (): boolean => false,
  /** A lesson ends the rest of this producer for nothing. */
  hasFreeSpeedUp: (_item: BaseItem): boolean => false,
});

/** Where orders and live events take part in the rules. All of it happens without a screen too. */
export const boardHooks = {
  entered: hook<(board: BoardType) => void>('board.entered'),
  /** A step is complete in which items came, went, moved or changed; also in the warehouse. */
  changed: hook<(board: BoardData) => void>('board.changed'),

  /** A merge is about to put this item on the board: listeners may add to its payload. */
  merging: hook<(board: BoardData, made: BaseItem, mergedId: string) => void>('board.merging'),
  merged: hook<(result: MergeResult) => void>('board.merged'),
  /** An item gave something, by a tap or by itself: see `result.byTap`. Not sent for refusals. */
  produced: hook<(board: BoardData, result: BornResult) => void>('board.produced'),
  energySpent: hook<(cost: number) => void>('board.energySpent'),
  doubleBetChanged: hook<(isOn: boolean) => void>('board.doubleBetChanged'),
  /**
   * The item is gone for good, so its payload is to be credited: once for each item. A move to the
   * warehouse is no leaving; `from` is null for an item that leaves from there.
   */
  itemLeft:
    hook<(item: BaseItem, from: GameBoardGrid | null, source: GridChangeSource) => void>(
      'board.itemLeft',
    ),
  /** What lay in these cells is gone, or has turned into something else, as an event or a chain is over. */
  itemsRetired: hook<(cells: readonly GameBoardGrid[]) => void>('board.itemsRetired'),
  /** A timed payload has had its time, and turns normal after this. */
  payloadExpired:
    hook<(item: BaseItem, payload: BaseActivityPayload<number>) => void>('board.payloadExpired'),

  /** Whether this producer needs no store while an event lasts. */
  producesFreely: hook<(itemId: string) => boolean>('board.producesFreely'),
  /** Whether the event of this board is over, so that it takes no energy. */
  refusesEnergy: hook<(board: BoardData) => boolean>('board.refusesEnergy'),
  /** Whether the event of this resource is over; the listener says so to the player. */
  refusesCollect: hook<(item: ResourceItem) => boolean>('board.refusesCollect'),
  /** Whether an event has booked what the tapped item gives; if none has, it is a plain resource. */
  collects: hook<(item: ResourceItem, from: GameBoardGrid) => boolean>('board.collects'),
  /** The key of a tip, for an item that must not go to the warehouse. */
  refusesStorage: hook<(item: BaseItem) => string | null>('board.refusesStorage'),
  /** Whether the player may want to keep it for an order. */
  asksBeforeUse: hook<(item: ResourceItem) => boolean>('board.asksBeforeUse'),
};

export const membership = slot('membership', {
  /** The player holds the card that opens the warehouse's upper row. */
  hasRights: (): boolean => false,
});

export const cards = slot('cards', {
  levelOk: (): boolean => false,
  cardActivityValid: (): boolean => false,
  /** The card box of the season; empty when there is no season. */
  seasonBoxId: (): string => '',
  takeCard: (_cardId: string): void => {},
});

/** Boards that the player has besides those of `BoardController.boardDatas`: the cups not entered. */
export const otherCupBoards = hook<() => readonly BoardData[]>('board.otherCupBoards');

/** A cooking machine of the chef board. */
export interface MachineData {
  readonly machineType: MachineType;
  serialization(): pbMsg.UserBoardMachine;
}

export const machines = slot('machines', {
  /** Until somebody cooks, a machine keeps what was in it. */
  create: (record: pbMsg.UserBoardMachine): MachineData => ({
    machineType: record.machineType,
    serialization: () => record,
  }),
});

export const boardScreen = slot('boardScreen', {
  /** Where a cell is in the world, for what flies from there. */
  worldPointOf: (_grid: GameBoardGrid): Point | undefined => undefined,
});

/** Whether a video may be watched instead of paying. */
export const ads = slot('ads', {
  canUnlock: (): boolean => false,
  canSpeedUp: (): boolean => false,
});

/** A board theme that a live event brings along, and takes back at its end. */
export interface EventTheme {
  readonly themeId: string;
  /** An earlier theme of the same event, which is no longer given. */
  readonly retiredThemeId?: string;
  /** At the start of the game it goes as soon as the event can't be played, for whatever reason. */
  readonly isStrict?: boolean;
  isPlayable(): boolean;
  /** Missing, not open yet, or closed. */
  isOver(): boolean;
  /** The player wore the theme once and may have chosen another since. */
  hasChangeTheme: boolean;
}

export const eventThemes = hook<EventTheme>('board.eventThemes');
