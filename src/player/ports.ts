import { Logger } from '../core/logger';
import { hook, slot } from '../core/port';
import type { Point } from '../engine';
import type { pbMsg } from '../protocol/messages';
import type { LoginResult } from './login-result';
import type { GetType, ResourceType } from './resource-type';

export type ReportValue = string | number;

/** What the player's record asks of the floors above it. */
export const playerPorts = slot('playerPorts', {
  /** The record comes up from it. Null when the game is played on this device alone. */
  loginResult: (): LoginResult | null => null,

  /** Counts an event for analytics, and sends it at once. */
  report: (_event: string, _parameters: Readonly<Record<string, ReportValue>>): void => {},

  /** From now on each event carries this as well. */
  addToReports: (_name: string, _read: () => ReportValue): void => {},

  /** Without a rookie guide nobody has to begin afresh because it was not finished. */
  hasRookieGuide: (): boolean => false,
  /** The guide that runs, or ends right now, is the rookie guide. */
  isInRookieGuide: (): boolean => false,

  /** Energy comes back faster and further. */
  isWeeklyPassValid: (): boolean => false,
  /** Rewarded videos that a player may watch a day. */
  dailyVideoLimit: (): number => 0,

  /** Saves at the end of this step. For the areas, which `PlayerManager` imports. */
  requestSave: (): void => {},

  /** Blocks touches and shows that the game waits; returns what ends that. */
  showWaiting: (): (() => void) => () => {},
});

/** What happens to the player, for every feature that cares. */
export const playerHooks = {
  /** Once, before the first test for a new day. */
  playBegan: hook('player.playBegan'),
  /** Each second, after the test for a new day; with the seconds since the last one. */
  secondPassed: hook<(elapsed: number, now: number) => void>('player.secondPassed'),
  /** Daily counters start again. At launch this comes before any controller's `onGameStart`. */
  dayBegan: hook<(lastLoginTime: number) => void>('player.dayBegan'),
  /**
   * What this device remembers of a day starts again: before `dayBegan`, or alone where the player's
   * day began on another device.
   */
  dayBeganOnDevice: hook('player.dayBeganOnDevice'),
  /** The app is in the foreground again. */
  appReturned: hook('player.appReturned'),
  /** Not sent while energy is infinite. */
  energySpent: hook<(cost: number) => void>('player.energySpent'),
  /** By play: from an order, or from an item of a board. Gifts don't count. */
  starsEarned: hook<(stars: number, from?: Point) => void>('player.starsEarned'),
  /** Keys of preferences that count how often energy ran out, for the gift packs that it triggers. */
  emptyEnergyCounters: hook<() => readonly string[]>('player.emptyEnergyCounters'),
  /** A payment failed for want of this resource: the moment to offer more of it. */
  resourceFellShort: hook<(resource: ResourceType) => void>('player.resourceFellShort'),
};

/** A reward that has nowhere to go is an error of the tables or of the feature list. */
export function reportLostReward(description: string): void {
  Logger.error(`No feature takes this reward, so it is lost: ${description}.`);
}

/** Rewards that go into areas of the record which floors above own. */
export const rewardOwners = slot('rewardOwners', {
  addCupItem: (itemId: string): void => reportLostReward(`cup item ${itemId}`),
  addChefItem: (itemId: string): void => reportLostReward(`chef item ${itemId}`),
  addMiniBoardItem: (itemId: string, _source: GetType): void =>
    reportLostReward(`mini board item ${itemId}`),
  takePassCard: ({ itemId }: pbMsg.RewardItem): void => reportLostReward(`pass ${itemId}`),
  /** One copy more. */
  addCard: (cardId: string): void => reportLostReward(`card ${cardId}`),
  /** The server gave a card of the season, or took one away. */
  changeSeasonCard: (cardId: string, isGiven: boolean): void =>
    reportLostReward(`season card ${cardId}, ${isGiven ? 'given' : 'taken'}`),
});

/** How the player sees rewards. Points are in the world. */
export const rewardViews = slot('rewardViews', {
  /** The chest with all rewards; `close` is called once, when it is gone. `note`: what they are for. */
  open: (_rewards: readonly pbMsg.RewardItem[], close: () => void, _note?: string): void => close(),
  /** Without `to`, to the box of waiting items, or to the board's tab where there is no box. */
  flyItem: (_item: pbMsg.RewardItem, _from: Point, _to?: Point): void => {},
  /** To the status bar. */
  flyResource: (_type: ResourceType, _from: Point): void => {},
  /** Such an item waits on the lane's board, while the player is at another one or in a cup. */
  isWaitingInLane: (_itemId: string): boolean => false,
});
