/*
 * Turns a card view into the data and actions with which a window sells that card. A fixed catalog
 * holds what differs between the cards, such as table row, look, perks and purchase. cardOffer()
 * joins one entry with its price row, the translated texts and the player's state from
 * StoreHotSaleController. The result is a snapshot: price and seconds left don't change
 * afterwards, so a window that stays open has to ask again.
 */
import { HotsellModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { pbMsg } from '../../protocol/messages';
import { rewardName } from '../../ui/reward/reward-icons';
import { type Offer, type OfferLook, type Perk, pictureWithAmount } from '../shop/offer';
import { CardId, StoreCard, StoreCardView, WEEKLY_PASS_TRIGGER_SCENE } from './card-defines';
import { StoreHotSaleController } from './store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from './store-hot-sale-quick-view-controller';
import { vipDailyRewards } from './vip-reward';

const { STORE_CARD_AD, STORE_CARD_TRY, STORE_CARD_VIP, STORE_CARD_WEEK } = pbMsg.EnStoreCardType;

/** A perk with a longer sentence, which only the card's own window has room for. */
interface CardPerk extends Perk {
  readonly sentence: string;
}

export interface CardOffer extends Offer {
  readonly slogan: string;
  readonly perks: readonly CardPerk[];
}

interface Card {
  /** The card's text keys are "card_" and this name, alone or followed by "_slogan" or "_term". */
  readonly name: string;
  readonly id: string;
  readonly type: pbMsg.EnStoreCardType;
  readonly look: OfferLook;
  /**
   * With this flag, cardOffer() sets the price to null once the card is owned. Cards without it
   * keep their price while they run, so that they can be bought again.
   */
  readonly isSoldOnce?: true;
  /**
   * A function, so that labels and daily rewards are read for each offer and not once while the
   * module loads.
   */
  perks(): CardPerk[];
  buy(cards: StoreHotSaleController, scene: WEEKLY_PASS_TRIGGER_SCENE): Promise<boolean>;
}

const rightPerk = (name: string): CardPerk => ({
  picture: `perk/${name}`,
  text: i18nManager.getLabel(`perk_${name}`),
  sentence: i18nManager.getLabel(`perk_${name}_about`),
});

const dailyPerk = (reward: pbMsg.RewardItem): CardPerk => ({
  ...pictureWithAmount(reward),
  sentence: i18nManager.getLabel('perk_daily', [reward.amount, rewardName(reward)]),
});

const vip: Card = {
  name: 'vip',
  id: CardId.month,
  type: STORE_CARD_VIP,
  look: { role: 'grape', npc: 'npc1', emblem: 'emblem/vip' },
  perks: () => [...vipDailyRewards().map(dailyPerk), rightPerk('slots')],
  buy: (cards) => cards.buyVip(StoreCard.Month),
};

/**
 * The two VIP views share one object, so Vip and Renewal offer the same price and perks.
 */
const catalog: Readonly<Record<StoreCardView, Card>> = {
  [StoreCardView.Try]: {
    name: 'trial',
    id: CardId.trial,
    type: STORE_CARD_TRY,
    look: { role: 'rose', npc: 'npc3', emblem: 'emblem/trial' },
    isSoldOnce: true,
    perks: () => ['skip', 'slots', 'once'].map(rightPerk),
    buy: (cards) => cards.buyTryCard(),
  },
  [StoreCardView.Vip]: vip,
  [StoreCardView.Renewal]: vip,
  [StoreCardView.Ad]: {
    name: 'ad',
    id: CardId.skipAd,
    type: STORE_CARD_AD,
    look: { role: 'sky', npc: 'npc5', emblem: 'emblem/ad' },
    isSoldOnce: true,
    perks: () => ['skip', 'rewards', 'forever'].map(rightPerk),
    buy: (cards) => cards.buySkipCard(),
  },
  [StoreCardView.WeelyPass]: {
    name: 'pass',
    id: CardId.weeklyPass,
    type: STORE_CARD_WEEK,
    look: { role: 'jade', npc: 'npc4', emblem: 'emblem/pass' },
    perks: () => ['speed', 'cap', 'video'].map(rightPerk),
    buy: (cards, scene) => cards.buyWeeklyPass(scene),
  },
};

/**
 * Returns everything that a window needs to show and sell a card, or null if the card's row is
 * missing in the table.
 */
export function cardOffer(
  view: StoreCardView,
  triggerScene = WEEKLY_PASS_TRIGGER_SCENE.storeHotSale,
): CardOffer | null {
  const { name, id, type, look, isSoldOnce, perks, buy } = catalog[view];
  const row = HotsellModel.getModelById(id);
  if (!row) return null;
  const cards = StoreHotSaleController.instance;
  // A card that the player never had counts as ending at -1, which gives a large negative number
  // of seconds; Math.max turns it into 0. An ended trial also has 0 seconds left, yet its price
  // stays null, because isCardOwned() asks whether a trial was ever held.
  return {
    id,
    look,
    title: i18nManager.getLabel(`card_${name}`),
    slogan: i18nManager.getLabel(`card_${name}_slogan`),
    note: i18nManager.getLabel(`card_${name}_term`),
    perks: perks(),
    price: isSoldOnce && cards.isCardOwned(view) ? null : row.price,
    secondsLeft: Math.max(0, cards.cardSecondsLeft(type)),
    // Only the weekly pass uses the scene, for its analytics event.
    buy: () => buy(cards, triggerScene),
    openDetails: () =>
      Entry.require(StoreHotSaleQuickViewController).showView({
        StoreCardView: view,
        triggerScene,
      }),
  };
}
