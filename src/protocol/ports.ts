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
  exitGame: () => host().device.exit(),
  restartGame: () => host().device.restart(),
  androidNativeChannel: () => '',
  serverPayFlag: false,
  hasFirstFree: false,
};
