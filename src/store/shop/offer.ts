import { i18nManager } from '../../core/i18n-manager';
import type { pbMsg } from '../../protocol/messages';
import { rewardAmountText } from '../../ui/reward/reward-icons';
import type { GiftOffer } from './ports';

/**
 * One thing that an offer contains. `picture` is a reward whose icon is shown, or the name of a
 * frame in the store's atlas.
 */
export interface Perk {
  readonly picture: pbMsg.RewardItem | string;
  readonly text: string;
}

/** The colour of a banner, the NPC on it, and the atlas frame of the emblem that the NPC holds. */
export interface OfferLook {
  readonly role: 'grape' | 'rose' | 'sky' | 'jade' | 'honey';
  readonly npc: string;
  readonly emblem: string;
}

/** A gift pack or a card, in the form in which banners show and sell it. */
export interface Offer {
  readonly id: string;
  readonly look: OfferLook;
  readonly title: string;
  readonly perks: readonly Perk[];
  readonly note: string;
  /** Price in yuan; null if the player owns it and can't buy it again. */
  readonly price: number | null;
  readonly oldPrice?: number;
  /** The price as tenths of what the goods are worth: 3 means that the player pays 30%. */
  readonly discount?: number;
  readonly secondsLeft?: number;
  /** Seconds until the offer can be bought as often as at first. */
  readonly secondsToRenewal?: number;
  buy(): Promise<boolean>;
  /** Called when the player taps the banner next to its button. */
  openDetails?(): void;
}

export const pictureWithAmount = (reward: pbMsg.RewardItem): Perk => ({
  picture: reward,
  text: rewardAmountText(reward),
});

const giftLooks: readonly OfferLook[] = [
  { role: 'rose', npc: 'npc3', emblem: 'emblem/gift' },
  { role: 'grape', npc: 'npc2', emblem: 'emblem/gift' },
  { role: 'sky', npc: 'npc4', emblem: 'emblem/gift' },
];

export function toOffer(gift: GiftOffer): Offer {
  const { id, giftname, price, Oriprice, discount } = gift.row;
  return {
    id,
    look: giftLooks[Number(id) % giftLooks.length] as OfferLook,
    title: i18nManager.getLabel(giftname),
    perks: gift.rewards.map(pictureWithAmount),
    note:
      gift.purchasesLeft < Infinity ? i18nManager.getLabel('offer_left', [gift.purchasesLeft]) : '',
    price,
    oldPrice: Oriprice,
    discount,
    secondsLeft: gift.secondsLeft,
    secondsToRenewal: gift.secondsToRenewal,
    buy: () => gift.buy(),
  };
}
