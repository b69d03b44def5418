import { hook, slot } from '../core/port';
import { host } from '../engine';

/** Seconds: a game that still runs then was refused a restart by its host. */
export const RESTART_TIMEOUT = 15;

export interface Tip {
  readonly text: string;
  readonly button: string;
  /** The button is the only way on. */
  onPress(): void;
  /** There is no ✕, which else counts as a press, too. */
  readonly hasNoClose?: boolean;
  /** The dialog did not come: on a slow line, or without a network. Else that counts as a press. */
  onMissed?(): void;
}

/** What replies of the server set off on the floors above. */
export const networkPort = slot('networkPort', {
  /** Returns whether the dialog is there. */
  showTip: (_tip: Tip): boolean => false,
  exitGame: (): void => host().device.exit(),
  restartGame: (): void => host().device.restart(),
  /** A newer version has to be asked for at the host's store: no restart brings it. */
  isUpdatedByStore: (): boolean => false,
  /** The publishing channel of an Android build; empty on all others. */
  androidNativeChannel: (): string => '',
});

/** A request, any request, has succeeded. */
export const serverReached = hook('serverReached');

/** The server refuses whatever this login asks for: the player has logged in elsewhere since. */
export const sessionEnded = hook('sessionEnded');
