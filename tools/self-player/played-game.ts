import type { Move } from './moves';

/** A game that somebody can play: with its screens, or its rules alone. */
export interface PlayedGame {
  /** The app was killed. */
  readonly isDead: boolean;
  /** Files or the server's answers are under way, at the speed of the real world. */
  readonly isWaiting: boolean;
  /** Seconds of its frames. */
  readonly frame: number;
  /** Starts the app, also again on the same phone. */
  open(): Promise<void>;
  /** Ends the app without a word. */
  kill(): void;
  /** The player looks at something else for a while. */
  sleep(): void;
  wake(): void;
  /** Settles when nothing stands between the player and the next move. */
  ready(): Promise<void>;
  /** Answers false, and nothing has happened, when something came up in between. */
  perform(move: Move): Promise<boolean>;
}
