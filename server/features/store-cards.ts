import { STORE_CARD_DAYS } from '../../content/tables/tunables';
import { ChineseTimeZone, DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, type PlayerContext, playerRoute } from '../messages/feature';
import type { SavedAreas } from '../messages/player';
import { Refusal } from '../messages/refusal';
import { isSameSecret } from '../messages/sign';
import { Documents } from '../store/documents';
import { storeSaveAndGive } from './give';
import { findRow, rewardsOfProps } from './props';
import { HOUR } from './ranks/periods';

const { EnCode, EnRewardType, EnStoreCardType } = pbMsg;

interface Card {
  readonly cardType: pbMsg.EnStoreCardType;
  startTime: number;
  endTime: number;
  claimDates: number[];
  sign: string;
}

interface Term {
  readonly cardType: pbMsg.EnStoreCardType;
  /**
   * Days for which the card is valid, unless its table row sets `uniqueday`. 0 for a card that
   * never ends.
   */
  readonly days: number;
  readonly isSoldOnce?: true;
}

/** Days for which a missed daily reward can still be claimed. */
const MAX_CLAIM_DELAY_DAYS = 30;
/** The monthly VIP card. Its daily reward is used for VIP cards of every length. */
const VIP_MONTH = '170003';

const { trial, vipWeek, vipMonth, vipYear, weeklyPass } = STORE_CARD_DAYS;

/** The terms of each store card, by the id of its row in the hot-sell table. */
const terms: ReadonlyMap<string, Term> = new Map<string, Term>([
  ['170001', { cardType: EnStoreCardType.STORE_CARD_TRY, days: trial, isSoldOnce: true }],
  ['170002', { cardType: EnStoreCardType.STORE_CARD_VIP, days: vipWeek }],
  [VIP_MONTH, { cardType: EnStoreCardType.STORE_CARD_VIP, days: vipMonth }],
  ['170004', { cardType: EnStoreCardType.STORE_CARD_VIP, days: vipYear }],
  ['170005', { cardType: EnStoreCardType.STORE_CARD_AD, days: 0, isSoldOnce: true }],
  ['170020', { cardType: EnStoreCardType.STORE_CARD_WEEK, days: weeklyPass }],
]);

const wallets = new Documents<Card[]>('store-cards');

const cardsOf = async ({ transaction }: Context, uid: string): Promise<Card[]> =>
  (await wallets.getIfIntact(transaction, uid)) ?? [];

const toMessage = (cards: readonly Card[]): pbMsg.NsStoreCardData =>
  pbMsg.NsStoreCardData.create({ list: cards.map((card) => pbMsg.StoreCardData.create(card)) });

/**
 * Signs a card for this player and this period, so that it can't be claimed for another player or
 * another time.
 */
const signCard = ({ sign, player }: PlayerContext, card: Omit<Card, 'sign'>): string =>
  sign([player.uid, card.cardType, card.startTime, card.endTime].join());

const chineseDay = (time: number): number => Math.floor((time + ChineseTimeZone * HOUR) / DAY);

/** The trial, VIP and skip-ad cards and the weekly pass. Only the server decides who has one. */
export const storeCards: Feature = {
  routes: [playerRoute(pbMsg.NcGetStoreCardReward, claimDailyReward)],
  addToLoginReply: async (context, { uid }) => [toMessage(await cardsOf(context, uid))],
  reconcileWithSave: restoreLostCards,
  onErase: ({ transaction }, uid) => wallets.remove(transaction, uid),
};

/**
 * Restores cards that the player bought after the last backup of the server's data. If the server
 * was restored from that backup, only the player's record still contains these cards.
 */
async function restoreLostCards(context: PlayerContext, { shopData }: SavedAreas): Promise<void> {
  if (!shopData?.storeCards.length) return;
  const { transaction, player } = context;
  const cards = await cardsOf(context, player.uid);
  const isKnown = ({ cardType, endTime }: Card) =>
    cards.some((card) => card.cardType === cardType && card.endTime >= endTime);
  const lost = shopData.storeCards.filter(
    (card) => !isKnown(card) && isSameSecret(signCard(context, card), card.sign),
  );
  if (lost.length === 0) return;
  const isLost = ({ cardType }: Card) => lost.some((card) => card.cardType === cardType);
  wallets.put(transaction, player.uid, [...cards.filter((card) => !isLost(card)), ...lost]);
}

export const isStoreCard = (id: string): boolean => terms.has(id);

export const isSoldOnce = (id: string): boolean => terms.get(id)?.isSoldOnce ?? false;

/** Returns false if the card is sold only once and the player has already had it. */
export async function canBuyStoreCard(context: Context, uid: string, id: string): Promise<boolean> {
  if (!isSoldOnce(id)) return true;
  const cards = await cardsOf(context, uid);
  return !cards.some(({ cardType }) => cardType === terms.get(id)?.cardType);
}

/**
 * Starts or extends the store cards among these rewards. Returns the message that informs the game,
 * or an empty list if there are none.
 */
export async function startOrExtendStoreCards(
  context: PlayerContext,
  rewards: readonly Pick<pbMsg.RewardItem, 'type' | 'itemId'>[],
): Promise<pbMsg.NsStoreCardData[]> {
  const { transaction, player, tables, now } = context;
  const cards = await cardsOf(context, player.uid);
  const changed = rewards.flatMap(({ type, itemId }) => {
    const term = type === EnRewardType.REWARD_TYPE_HOTSALE_CARD && terms.get(itemId);
    if (!term) return [];
    let card = cards.find(({ cardType }) => cardType === term.cardType);
    if (!card) {
      card = { cardType: term.cardType, startTime: now, endTime: now, claimDates: [], sign: '' };
      cards.push(card);
    }
    // A card that has run out starts again from now. Otherwise the player could claim the rewards
    // for the days without a card.
    if (card.endTime < now) Object.assign(card, { startTime: now, endTime: now });
    card.endTime += (findRow(tables.hotsells, itemId)?.uniqueday || term.days) * DAY;
    card.sign = signCard(context, card);
    return [card];
  });
  if (changed.length === 0) return [];
  wallets.put(transaction, player.uid, cards);
  return [toMessage(changed)];
}

/**
 * Returns the message about the store cards among these rewards once more, because the first reply
 * was lost. Unlike `startOrExtendStoreCards`, it doesn't change the cards.
 */
export async function heldCardsMessageForRewards(
  context: PlayerContext,
  rewards: readonly Pick<pbMsg.RewardItem, 'type' | 'itemId'>[],
): Promise<pbMsg.NsStoreCardData[]> {
  const types = rewards
    .filter(({ type }) => type === EnRewardType.REWARD_TYPE_HOTSALE_CARD)
    .map(({ itemId }) => terms.get(itemId)?.cardType);
  const cards = await cardsOf(context, context.player.uid);
  const held = cards.filter(({ cardType }) => types.includes(cardType));
  return held.length > 0 ? [toMessage(held)] : [];
}

async function claimDailyReward(
  context: PlayerContext,
  { cardType, claimDate, saveData }: pbMsg.NcGetStoreCardReward,
): Promise<object[]> {
  const { transaction, player, tables, now } = context;
  const cards = await cardsOf(context, player.uid);
  const card = cards.find((one) => one.cardType === cardType);
  if (cardType !== EnStoreCardType.STORE_CARD_VIP || !card) {
    throw new Refusal(EnCode.CODE_INVALID_REWARD);
  }
  // The day of the player's tap counts, not the present one: the card may have run out since then,
  // because a video or a slow connection takes time.
  const day = chineseDay(claimDate);
  const firstDay = Math.max(chineseDay(card.startTime), chineseDay(now) - MAX_CLAIM_DELAY_DAYS);
  const lastDay = chineseDay(Math.min(now, card.endTime));
  if (day < firstDay || day > lastDay) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  if (card.claimDates.some((date) => chineseDay(date) === day)) {
    throw new Refusal(EnCode.CODE_GOT_REWARD);
  }
  card.claimDates = [...card.claimDates.filter((date) => chineseDay(date) >= firstDay), claimDate];
  wallets.put(transaction, player.uid, cards);

  const rewards = rewardsOfProps(tables, findRow(tables.hotsells, VIP_MONTH)?.dailyprops ?? '');
  const change = await storeSaveAndGive(context, saveData, rewards, { cause: `vip-${day}` });
  const cardData = pbMsg.StoreCardData.create(card);
  return [pbMsg.NsGetStoreCardReward.create({ change, cardData })];
}
