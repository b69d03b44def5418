import type { ConfigRow } from '../../config/config-model';
import { slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';

/** A gift pack that can be bought now. */
export interface GiftOffer {
  readonly row: ConfigRow<pbMsg.Gift>;
  readonly rewards: readonly pbMsg.RewardItem[];
  /** 0 for a pack without a countdown. */
  readonly secondsLeft: number;
  /** How many the player can still buy; infinite without a limit. */
  readonly left: number;
  buy(): Promise<boolean>;
}

/** The gift packs in the store and the energy window, which ask again on `GIFT_PACK_UP`. */
export const giftShelf = slot('giftShelf', {
  /** The best first. */
  buyablePacks: (): readonly GiftOffer[] => [],
  /** The player looks at the page of all packs. */
  markPacksSeen: (): void => {},
  energyPack: (): GiftOffer | null => null,
  /** Energy has run out. Returns whether a pack's window opens in place of the energy window. */
  tryOpenForEnergy: (): boolean => false,
});
