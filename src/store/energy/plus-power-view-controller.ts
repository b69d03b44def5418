import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { giftShelf } from '../shop/ports';
import { refillPrice } from './energy-refill';
import { isCanGetByVideo } from './energy-video';
import type { PlusPowerView } from './plus-power-view';

export interface EnergyWindowOptions {
  /** Called when the window closes. `gotEnergy` says whether the player got energy there. */
  readonly closeCallback?: (gotEnergy: boolean) => void;
  /**
   * Called when the window closes. `hasPaid` is true only if the energy cost diamonds or a video,
   * not if it was free, cost a coupon or came with a purchase for money.
   */
  readonly hasBuyPowerCall?: (hasPaid: boolean) => void;
  /**
   * Whether the window opens because a tap on a producer lacked energy. The player may still be
   * tapping there.
   */
  readonly isAfterFailedTap?: boolean;
}

/** The window that sells energy. */
@registered('PlusPowerViewController')
export class PlusPowerViewController extends BaseViewController<PlusPowerView> {
  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Called when a tap on the board failed because of too little energy. Opens an offer, and returns
   * whether the player can get energy at all.
   */
  tryTriggerPowerGift(): boolean {
    // A player who taps quickly may tap again before the first offer has opened. That offer then
    // answers both taps.
    if (this.viewManager.hadViewOpening) return true;
    if (giftShelf.offerEnergyPack()) return true;
    const isForSale = refillPrice() !== null || isCanGetByVideo();
    if (isForSale && !this.isViewVisible) this.showView({ isAfterFailedTap: true });
    return isForSale;
  }
}
