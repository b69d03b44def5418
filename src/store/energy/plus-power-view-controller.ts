import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { giftShelf } from '../shop/ports';
import { refillPrice } from './energy-refill';
import { isCanGetByVideo } from './energy-video';
import type { PlusPowerView } from './plus-power-view';

export interface EnergyWindowOptions {
  /** Told at the end whether the player has more energy than before. */
  readonly closeCallback?: (gotEnergy: boolean) => void;
  /** Told at the end whether the player paid for it. */
  readonly hasBuyPowerCall?: (hasPaid: boolean) => void;
  /** It opens under a finger that is tapping a producer. */
  readonly isAfterFailedTap?: boolean;
}

/** Sells energy. */
@registered('PlusPowerViewController')
export class PlusPowerViewController extends BaseViewController<PlusPowerView> {
  protected override onGameStart(): void {
    this.loadAfterStart();
  }

  /** A tap on the board failed for want of energy. Returns whether there is some to be had. */
  tryTriggerPowerGift(): boolean {
    // A quick finger taps again before the first offer is there.
    if (this.viewManager.hadViewOpening) return true;
    if (giftShelf.tryOpenForEnergy()) return true;
    const isForSale = refillPrice() >= 0 || isCanGetByVideo();
    if (isForSale && !this.isViewVisible) this.showView({ isAfterFailedTap: true });
    return isForSale;
  }
}
