import { PipelineContext } from '../core/pipeline';
import { slot } from '../core/port';
import type { Point } from '../engine';
import type { pbMsg } from '../protocol/messages';
import type { ResourceType } from './resource-type';

export type ReportValue = string | number;

/** What the player's record asks of the floors above it. */
export const playerPorts = slot('playerPorts', {
  /**
   * What the login brought: "Login" (`NsUserLogin`), "UserData" (`NsUserData`) and "UserType". The
   * record comes up from it.
   */
  loginContext: (): PipelineContext => new PipelineContext(),

  /** Counts an event for analytics, and sends it at once. */
  report: (_event: string, _parameters: Readonly<Record<string, ReportValue>>): void => {},

  /** From now on each event carries this as well. */
  addToReports: (_name: string, _read: () => ReportValue): void => {},

  /** Without a first guide nobody has to begin afresh because it was not finished. */
  hasRookieGuide: (): boolean => false,
  /** The guide that runs, or ends right now, is the first one. */
  isInRookieGuide: (): boolean => false,

  /** Energy comes back faster and further. */
  isWeeklyPassValid: (): boolean => false,
  /** Preferences that count how often energy ran out, for gift packs that it sets off. */
  emptyEnergyCounters: (): readonly string[] => [],

  /** Puts items into the boxes of boards whose records belong to floors above. */
  addCupItem: (_itemId: string): void => {},
  addChefItem: (_itemId: string): void => {},

  takePassCard: (_reward: pbMsg.RewardItem): void => {},
  /** The player has one copy more. */
  addCard: (_cardId: string): void => {},
  /** The server gave a card of the season, or took one away. */
  changeSeasonCard: (_cardId: string, _isGiven: boolean): void => {},

  /** Keeps touches away and tells that the game waits, until its answer is called. */
  showWaiting: (): (() => void) => () => {},
});

/** How the player sees rewards. Points are in the world. */
export const rewardViews = slot('rewardViews', {
  /** The chest with all rewards; `close` is called once, when it is gone. */
  open: (_rewards: readonly pbMsg.RewardItem[], close: () => void, _information: unknown): void =>
    close(),
  /** To the box of waiting items, or to the board's tab where there is no box. */
  flyItem: (_itemId: string, _from: Point): void => {},
  /** To the status bar. */
  flyResource: (_type: ResourceType, _from: Point): void => {},
});
