import { timers } from '../engine';
import type { BalanceData } from '../platform/login/login-keys';
import type { pbMsg } from '../protocol/messages';

/** What the host shows before the game can draw anything, such as the page's own picture. */
export const firstPicture = {
  /** Seconds for which it does in place of the loading screen. Most starts are over by then. */
  patience: 0,
  /** 0 to 1. */
  showProgress: (_share: number): void => {},
  hide: (): void => {},
  /** The game can't even show a dialog. Settles when the player wants to try again. */
  waitForRetry: (): Promise<void> => timers.sleep(3),
};

/**
 * What the start asks of features that stand above the board. Without them it gets these answers;
 * `wiring.ts` connects those that are built.
 */
export const features = {
  /** The main module or that of the cup. */
  chooseModule: (): void => {},
  isInMainModule: (): boolean => true,
  /** Music of the cup's board; empty when it has none of its own. */
  cupMusic: (): string => '',

  // ---- rooms ----

  enableRoomPuzzle: (_enabled: boolean): void => {},
  hasUnfinishedPuzzle: (): boolean => false,
  loadPuzzleRoom: async (): Promise<void> => {},
  /** Settles at its end. */
  startPuzzleTour: async (): Promise<void> => {},
  /** Begins to load the room that the player is in, before its page is there. */
  preloadRoom: async (): Promise<void> => {},
  tryGotoNextRoom: async (): Promise<void> => {},
  /** Stars that an old player gets back for rooms of an earlier kind; 0 when there are none. */
  calculateCostBuildCoins: (): number => 0,
  migrateRooms: async (): Promise<void> => {},

  // ---- what comes by itself ----

  /** Answers whether the first guide begins. */
  checkRookieGuide: (): boolean => false,
  executeGameStartProcess: (): void => {},
  /** Loads the picture of an item, with all others of its board. */
  loadItemSprite: async (_item: string): Promise<void> => {},
  /** Bundles that running events will need soon. */
  eventBundles: (): readonly string[] => [],
  warmUp: (): void => {},
  /** A ranking ended while the player was away. */
  takeRankBalance: (_ranking: BalanceData, _records: pbMsg.ActivityRankSettleRecord[]): void => {},
};
