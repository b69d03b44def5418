import type { Point } from '../../engine';

/** The state of the player's match. The numbers are saved in the record. */
export enum FireflyMatchStatus {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** WIN and FAILED: the match is over, and its reward isn't claimed yet. */
  WIN = 3,
  FAILED = 4,
}

/** How the match screen was opened. */
export enum FireflyViewOpenType {
  ClickButton,
  CheckOver,
  WindUpFormOpenGame,
  MatchFound,
}

export enum FireflyReceiveViewType {
  WinView,
  FailedView,
}

export const FIREFLY_ASSETS = 'remote/-firefly';

/** Sent when a swarm settles on the producer in a cell, and when the swarm leaves. */
export const FireflyEventStartEvent = 'com.game.event.merge.fireflyeventstart';
export const FireflyEventOverEvent = 'com.game.event.merge.fireflyeventover';

declare module '../../core/event-name' {
  interface EventPayloads {
    [FireflyEventStartEvent]: [vector: Point];
    [FireflyEventOverEvent]: [];
    [EventName.UP_FIREFLY_MATCH_STATUS]: [];
    [EventName.FIREFLY_MATCH_SCORE_ADD]: [count: number];
    /** The player has caught enough fireflies to join a match. */
    [EventName.FIREFLY_MATCH_VALID]: [];
    /** New scores of the teams have arrived. */
    [EventName.FIREFLY_UPDATA]: [];
    [EventName.FIREFLY_CLEAR_BOARD_ITEM]: [vectors: readonly Point[]];
  }
}
