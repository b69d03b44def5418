import { host } from '../engine';

export interface Tip {
  readonly text: string;
  readonly button: string;
  /** The button is the only way on. */
  onPress(): void;
}

/** What replies of the server set off on the floors above. */
export interface NetworkPort {
  /** Answers whether the dialog is there. */
  showTip(tip: Tip): boolean;
  /** Settles when the player has answered the dialog that is there; null while there is none. */
  tipAnswered: Promise<void> | null;
  exitGame(): void;
  restartGame(): void;
  /** The publishing channel of an Android build; empty on all others. */
  androidNativeChannel(): string;
  /** The server lets players buy. */
  serverPayFlag: boolean;
  /** The first purchase of energy is free. */
  hasFirstFree: boolean;
}

export const networkPort: NetworkPort = {
  showTip: () => false,
  tipAnswered: null,
  exitGame: () => host().device.exit(),
  restartGame: () => host().device.restart(),
  androidNativeChannel: () => '',
  serverPayFlag: false,
  hasFirstFree: false,
};
