import type { ConfigRow } from '../../config/config-model';
import { slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

/** A gift pack that the player can buy now. */
export interface GiftOffer {
  readonly row: ConfigRow<pbMsg.Gift>;
  readonly rewards: readonly pbMsg.RewardItem[];
  /** Seconds until the offer ends; 0 if it has no end. */
  readonly secondsLeft: number;
  /** Seconds until the purchases are renewed; infinite if time alone doesn't renew them. */
  readonly secondsToRenewal: number;
  /** How often the player can still buy the pack; infinite if it has no limit. */
  readonly purchasesLeft: number;
  buy(): Promise<boolean>;
}

/**
 * The gift packs for the store and the energy window, which read them again after each
 * `GIFT_PACK_UP` event.
 */
export const giftShelf = slot('giftShelf', {
  /** All packs that can be bought, the best first. */
  buyablePacks: (): readonly GiftOffer[] => [],
  /** Called when the player looks at the store's page of gift packs. */
  markPacksSeen: (): void => {},
  energyPack: (): GiftOffer | null => null,
  /**
   * Called when energy has run out. Returns whether the window of a gift pack opens instead of the
   * energy window.
   */
  offerEnergyPack: (): boolean => false,
});
