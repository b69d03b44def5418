import { hook, slot } from '../core/port';
import { host } from '../engine';

/**
 * Seconds that a restart may take. If the game is still running after that, its host has refused to
 * restart it.
 */
export const RESTART_TIMEOUT = 15;

export interface Tip {
  readonly text: string;
  readonly button: string;
  /**
   * Called when the player presses the button. Closing the dialog by its ✕ counts as a press, too.
   */
  onPress(): void;
  /** Whether the dialog has no ✕, so that only the button closes it. */
  readonly hasNoClose?: boolean;
  /**
   * Called if the dialog couldn't be loaded, because the network is slow or gone. Without this
   * function, `onPress` is called instead.
   */
  onMissed?(): void;
}

export const tipDialog = slot('tipDialog', {
  /** Returns whether the dialog can be shown. */
  show: (_tip: Tip): boolean => false,
});

/** Exits or restarts the game. Replies of the server can require that. */
export const gameControl = slot('gameControl', {
  exitGame: (): void => host().device.exit(),
  restartGame: (): void => host().device.restart(),
  /** Whether new versions of the game come from a store, so that a restart doesn't load them. */
  isUpdatedByStore: (): boolean => false,
  /** The channel (app store) for which an Android build was made. Empty on all other platforms. */
  androidNativeChannel: (): string => '',
});

export const requestSucceeded = hook('requestSucceeded');

/**
 * Called when the server refuses all requests of this login, because the player has logged in
 * elsewhere since.
 */
export const loggedInElsewhere = hook('loggedInElsewhere');
