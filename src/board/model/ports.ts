import { Logger } from '../../core/logger';
import { hook, slot } from '../../core/port';
import type { Point } from '../../engine';
import { UserThemeDataModel } from '../../player/small-areas';
import type { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import type { BoardType } from './game-board-define';
import type { GameBoardGrid } from './game-board-grid';
import type { GridChangeSource, MachineType } from './item-define';
import type { ResourceItem } from './item-kinds';
import type { BalloonType, ButterFlyType, Guest } from './item-payload';
import type { MergeResult } from './merge-items';

/*
 * What the rules ask and tell the rest of the game. Whoever knows the answers puts them here when
 * the game starts; until then the boards are played by a beginner with endless energy.
 */

const noTheme = new UserThemeDataModel();

/** The player's record. */
export const player = slot('player', {
  level: (): number => 1,
  hasDiscovered: (_itemId: string): boolean => false,
  discover: (_itemId: string): void => {},
  energy: (): number => Number.POSITIVE_INFINITY,
  /** Answers whether it was paid. */
  spendEnergy: (_cost: number): boolean => true,
  /** Credits what an item gave that left its cell in the same step. */
  collect: (_resourceType: number, _count: number, _from: GameBoardGrid): void => {},
  /** Keeps an item for which no cell is free. */
  keepForLater: (itemId: string): void => {
    Logger.error(`Nobody keeps item ${itemId}, which found no free cell.`);
  },
  freeBubbleTimes: (): number => 0,
  useFreeBubble: (): void => {},
  /** A box is being opened in the warehouse. */
  hasBoxBeingUnlockInWare: (): boolean => false,
  /** What the player's board looks like. */
  themeData: (): UserThemeDataModel => noTheme,
  hasCompletedTask: (_taskId: string): boolean => false,
  save: (): void => {},
});

export const orders = slot('orders', {
  /** One id for each thing that the open orders of a board want, repeats included. */
  getAllNeedItemIds: (_board: BoardType): readonly string[] => [],
});

export const guides = slot('guides', {
  isExecuting: (): boolean => false,
  /** The next merge has to show what a bubble is. */
  wantsBubble: (): boolean => false,
});

export const liveEvents = slot('liveEvents', {
  butterFlyFor: (_merged: string, _next: string): Guest<ButterFlyType> | null => null,
  balloonFor: (_merged: string, _next: string): Guest<BalloonType> | null => null,
  /** A colour butterfly stayed its time and turns normal after this. */
  onButterFlyOver: (_item: BaseItem): void => {},
  /** A limit balloon stayed its time and turns normal after this. */
  onBalloonOver: (_item: BaseItem): void => {},
});

/** Where live events take part in the rules of the boards. */
export const boardHooks = {
  /** The player came to a board, or left it. */
  entered: hook<(board: BoardType) => void>('board.entered'),
  exited: hook<(board: BoardType) => void>('board.exited'),
  merged: hook<(result: MergeResult) => void>('board.merged'),
  /** Whatever sat on the item can be credited now. */
  itemLeft:
    hook<(item: BaseItem, from: GameBoardGrid, source: GridChangeSource) => void>('board.itemLeft'),
  energySpent: hook<(cost: number) => void>('board.energySpent'),
  racePoint: hook('board.racePoint'),
  /** Whether this producer needs no store while an event lasts. */
  producesFreely: hook<(itemId: string) => boolean>('board.producesFreely'),
  /** Whether the event of this resource is over; the listener says so to the player. */
  refusesCollect: hook<(item: ResourceItem) => boolean>('board.refusesCollect'),
  /** Whether the player may want to keep it for an order. */
  asksBeforeUse: hook<(item: ResourceItem) => boolean>('board.asksBeforeUse'),
};

export const cards = slot('cards', {
  levelOk: (): boolean => false,
  cardActivityValid: (): boolean => false,
  /** The card box of the season; empty when there is no season. */
  seasonBoxId: (): string => '',
  takeCard: (_cardId: string): void => {},
});

export const cup = slot('cup', { bubbleBreakItemId: (): string => '' });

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

/** A live event that brings a look of the board along. */
export interface ThemeEvent {
  isPlayable(): boolean;
  /** Not open yet, or closed. */
  isOver(): boolean;
  /** The player wore its theme once and may have chosen another since. */
  hasChangeTheme: boolean;
}

export type ThemeEventName =
  | 'spaceTravel'
  | 'midAutumn'
  | 'scratch'
  | 'balloon'
  | 'halloween'
  | 'firefly'
  | 'workshop'
  | 'candy';

/** Those that are there. */
export const themeEvents = slot<Partial<Record<ThemeEventName, ThemeEvent>>>('themeEvents', {});
