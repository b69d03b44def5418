import type { Move } from './feature';

/** Runs the game and makes moves in it: on its screens, or by its rules alone. */
export interface Driver {
  /** The app was killed. */
  readonly isDead: boolean;
  /** Files or the server's replies are under way, at the speed of the real world. */
  readonly isBusy: boolean;
  /** A dialog stands before the whole game: it need not save what the player can't go on with. */
  readonly isAtDialog: boolean;
  /** Seconds of a frame. */
  readonly frameSeconds: number;
  /** Starts the app, also again on the same phone. */
  open(): Promise<void>;
  /** Ends the app without a warning. */
  kill(): Promise<void>;
  /** Sends the app to the background, and brings it back. */
  hide(): void;
  show(): void;
  /** Settles when nothing stands between the player and the next move. */
  untilReady(): Promise<void>;
  /** Goes to where the move is made. Returns false when the player is there already. */
  goToPageOf(move: Move): Promise<boolean>;
  /** Where there is a screen: taps on at one point, through whatever opens. */
  tapRapidly?(): Promise<void>;
  /** Returns false, and nothing has happened, when a window came in between. */
  perform(move: Move): Promise<boolean>;
}
