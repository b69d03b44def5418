import type { Point } from '../../engine';

/** Saved. */
export enum FireflyMatchStatus {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** Over, and the reward is not taken yet. */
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

/** A swarm has settled on the producer in this cell; and it has left. */
export const FireflyEventStartEvent = 'com.game.event.merge.fireflyeventstart';
export const FireflyEventOverEvent = 'com.game.event.merge.fireflyeventover';

declare module '../../core/event-name' {
  interface EventPayloads {
    [FireflyEventStartEvent]: [vector: Point];
    [FireflyEventOverEvent]: [];
    [EventName.UP_FIREFLY_MATCH_STATUS]: [];
    [EventName.FIREFLY_MATCH_SCORE_ADD]: [count: number];
    /** The player has caught enough to join a match. */
    [EventName.FIREFLY_MATCH_VALID]: [];
    /** The teams' scores have come. */
    [EventName.FIREFLY_UPDATA]: [];
    [EventName.FIREFLY_CLEAR_BOARD_ITEM]: [vectors: readonly Point[]];
  }
}
