import type { Move } from './feature';

/** Runs the game and makes moves in it, either on its screens or by calling its rules. */
export interface Driver {
  /** Whether the app was killed, or hasn't been started yet. */
  readonly isDead: boolean;
  /**
   * Whether the game waits for files or for replies of the server. Both take real time, not the
   * game's.
   */
  readonly hasPendingRequests: boolean;
  /**
   * Whether a dialog blocks the whole game. Meanwhile, the game needn't save, because the player
   * can't continue with the current state.
   */
  readonly isAtDialog: boolean;
  /** Seconds from one frame of the game to the next. Infinite without a screen. */
  readonly frameSeconds: number;
  /** Starts the app, or starts it again. */
  open(): Promise<void>;
  /** Ends the app without notice. */
  kill(): Promise<void>;
  /** Sends the app to the background. `show` brings it back. */
  hide(): void;
  show(): void;
  /**
   * Handles open windows and dialogs. Resolves when none of them keeps the player from the next
   * move.
   */
  handleOpenWindows(): Promise<void>;
  /** Goes to the page on which the move is made. Returns false if the player is there already. */
  changePageIfNeeded(move: Move): Promise<boolean>;
  /**
   * Taps rapidly on one point for some seconds, whatever opens there. Undefined for a driver
   * without a screen.
   */
  tapRapidly?(): Promise<void>;
  /** Makes the move. Returns false if a window got in the way and nothing has happened. */
  perform(move: Move): Promise<boolean>;
}
