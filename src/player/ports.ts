import { Logger } from '../core/logger';
import { hook, slot } from '../core/port';
import type { Point } from '../engine';
import type { pbMsg } from '../protocol/messages';
import type { LoginResult } from './login-result';
import type { GetType, ResourceType } from './resource-type';

export type ReportValue = string | number;

/** What this layer needs from the layers above. */
export const playerPorts = slot('playerPorts', {
  /**
   * The login's result, from which the record is loaded. Null if the game is played on this device
   * only.
   */
  loginResult: (): LoginResult | null => null,

  /** Sends an event to analytics at once. */
  report: (_event: string, _parameters: Readonly<Record<string, ReportValue>>): void => {},

  /** Adds a value to every analytics event from now on. */
  addToReports: (_name: string, _read: () => ReportValue): void => {},

  /**
   * Whether the game has a rookie guide. If it has none, no player has to start again because they
   * didn't finish the guide.
   */
  hasRookieGuide: (): boolean => false,
  /** Whether the guide that is running or just ending is the rookie guide. */
  isInRookieGuide: (): boolean => false,

  /**
   * Whether the player has the weekly pass, with which energy recovers faster and up to a higher
   * limit.
   */
  isWeeklyPassValid: (): boolean => false,
  /** How many rewarded videos a player may watch per day. */
  dailyVideoLimit: (): number => 0,

  /**
   * Saves as soon as the code that is running now has finished. The record's areas use this,
   * because they can't import `PlayerManager`, which imports them.
   */
  requestSave: (): void => {},

  /** Blocks touches and shows that the game is waiting. Returns a function that ends this. */
  showWaiting: (): (() => void) => () => {},
});

/** What happens to the player, for all features that need to react to it. */
export const playerHooks = {
  /** Called once, before the first check for a new day. */
  playBegan: hook('player.playBegan'),
  /**
   * Called every second, after the check for a new day. `elapsed` is the number of seconds since
   * the previous call.
   */
  secondPassed: hook<(elapsed: number, now: number) => void>('player.secondPassed'),
  /**
   * Called when a new day begins and daily counters start again. At launch, this comes before any
   * controller's `onGameStart`.
   */
  dayBegan: hook<(lastLoginTime: number) => void>('player.dayBegan'),
  /**
   * Called when a new day begins on this device, to reset daily values that are stored only here.
   * It comes before `dayBegan`. If the player's day has already begun on another device, `dayBegan`
   * isn't called at all.
   */
  dayBeganOnDevice: hook('player.dayBeganOnDevice'),
  /** Called when the app has returned to the foreground. */
  appReturned: hook('player.appReturned'),
  /** Called with the energy that the player has spent. Not called while energy is infinite. */
  energySpent: hook<(cost: number) => void>('player.energySpent'),
  /**
   * Called when the player earns stars with an order or an item from a board. Gifts don't count.
   */
  starsEarned: hook<(stars: number, from?: Point) => void>('player.starsEarned'),
  /**
   * Returns the keys of preferences that count how often energy ran out. These counts decide when
   * some gift packs are offered.
   */
  emptyEnergyCounters: hook<() => readonly string[]>('player.emptyEnergyCounters'),
  /**
   * Called when a payment failed because the player has too little of this resource. Features can
   * then offer more of it.
   */
  resourceFellShort: hook<(resource: ResourceType) => void>('player.resourceFellShort'),
};

/**
 * Logs a reward that no feature accepts. The cause is a mistake in the tables or in the list of
 * features.
 */
export function reportLostReward(description: string): void {
  Logger.error(`No feature accepts this reward, so it is lost: ${description}.`);
}

/**
 * Functions that add a reward to a part of the record that only a higher layer knows, such as the
 * board of a cup.
 */
export const rewardReceivers = slot('rewardReceivers', {
  addCupItem: (itemId: string): void => reportLostReward(`cup item ${itemId}`),
  addChefItem: (itemId: string): void => reportLostReward(`chef item ${itemId}`),
  addMiniBoardItem: (itemId: string, _source: GetType): void =>
    reportLostReward(`mini board item ${itemId}`),
  takePassCard: ({ itemId }: pbMsg.RewardItem): void => reportLostReward(`pass ${itemId}`),
  /** Adds one copy of the card. */
  addCard: (cardId: string): void => reportLostReward(`card ${cardId}`),
  /** Called when the server has given the player a card of the season, or has taken one away. */
  changeSeasonCard: (cardId: string, isGiven: boolean): void =>
    reportLostReward(`season card ${cardId}, ${isGiven ? 'given' : 'taken'}`),
});

/** Show rewards to the player. All points are in world coordinates. */
export const rewardViews = slot('rewardViews', {
  /**
   * Opens the window with the reward chest, which shows all rewards. `close` is called once, when
   * the chest has disappeared. `note` is the key of a text that says what the rewards are for.
   */
  open: (_rewards: readonly pbMsg.RewardItem[], close: () => void, _note?: string): void => close(),
  /**
   * Without `to`, the item flies to the box of waiting items, or to the board's tab if there is no
   * box.
   */
  flyItem: (_item: pbMsg.RewardItem, _from: Point, _to?: Point): void => {},
  /** Lets the resource's icon fly from `_from` to the status bar. */
  flyResource: (_type: ResourceType, _from: Point): void => {},
  /**
   * Whether an item that the player gets now waits on the main board, because the player is on
   * another board or in a cup.
   */
  isWaitingInLane: (_itemId: string): boolean => false,
});
