import { CardGroupRewardState, CardState } from '../../../src/cards/model/card-define';
import { parseCardGroupRowData, writeCardGroupRowData } from '../../../src/cards/model/group-text';
import { PropType } from '../../../src/core/game-enum';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context, PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { GiftBook } from '../gift-book';
import { storeGiftsOrRefuse } from '../lost-gifts';
import { gameKnowsRewards } from '../older-games';
import { tunableValue } from '../props';
import { storeUpload } from '../save';
import { type CardPlace, findCardPlace, findOpenSeason } from './catalog';

const { EnActivityType, EnCode, EnRewardType } = pbMsg;

/**
 * The fields of the player's record that count today's given and received cards, each with the
 * tunable (a named number of the game's design) that limits it.
 */
const dailyLimits = { shareNumber: 'cardsGivenADay', receiveNumber: 'cardsTakenADay' } as const;

const book = new GiftBook('card-gifts', '|');

export const eraseFromCardGifts = (context: Context, uid: string) =>
  book.eraseNameAndLists(context, uid);

export async function turnCardIntoGift(context: PlayerContext, request: pbMsg.NcGiveCard) {
  const { saveData, cardId } = request;
  const place = findCardPlace(context.tables, cardId);
  if (!place) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  storeUpload(context, saveData);
  const activityId = giftRunId(context, place);
  const change = await changeCopies(context, place, activityId, -1);
  const recordId = await book.createGift(context, cardId, activityId);
  return [pbMsg.NsGiveCard.create({ change, activityId, recordId })];
}

export async function receiveCard(context: PlayerContext, request: pbMsg.NcReceiveCard) {
  storeUpload(context, request.saveData);
  const { itemId: cardId, activityId } = await book.markTaken(context, request.recordId);
  const place = findCardPlace(context.tables, cardId);
  if (!place || giftRunId(context, place) !== activityId)
    throw new Refusal(EnCode.CODE_ACTIVITY_END);
  // An older game has no place for the card, so the gift stays open until that game is updated.
  // With this code, games of all releases keep the gift's link. With `CODE_INVALID_PB_VERSION`, they
  // would stop saving.
  if (!gameKnowsRewards(context, [{ type: EnRewardType.REWARD_TYPE_CARD, itemId: cardId }]))
    throw new Refusal(EnCode.CODE_ACTIVITY_NOT_OPEN);
  const change = await changeCopies(context, place, activityId, 1, request.recordId);
  return [pbMsg.NsReceiveCard.create({ change, cardId })];
}

export async function giftState(context: PlayerContext, { recordId }: pbMsg.NcSearchReceiveCard) {
  const { taker } = await book.requireGift(context, recordId);
  return [pbMsg.NsSearchReceiveCard.create({ status: !!taker, uid: taker?.uid ?? '' })];
}

export async function giftHistory(context: PlayerContext, request: pbMsg.NcGetCardExchangeRecord) {
  const gifts = await book.list(context, request.exchangeType);
  const list = gifts.map(({ itemId: cardId, row }) =>
    pbMsg.CardExchangeRecord.create({ ...row, cardId }),
  );
  return [pbMsg.NsGetCardExchangeRecord.create({ list })];
}

/**
 * Returns 0 for a card of the main album, or else the run of the card's season. Refuses the request
 * if that season can't be played now.
 */
function giftRunId(context: PlayerContext, { isOfSeason, matchId }: CardPlace): number {
  if (!isOfSeason) return 0;
  const season = findOpenSeason(context);
  if (season?.activityParam !== matchId) throw new Refusal(EnCode.CODE_ACTIVITY_END);
  return season.activityId;
}

/**
 * Adds a copy of a card to the stored record or removes a spare one, and counts it towards today's
 * limit. Returns the change, which the game has to make as well.
 */
async function changeCopies(
  context: PlayerContext,
  place: CardPlace,
  activityId: number,
  changeAmount: 1 | -1,
  recordId = '',
): Promise<pbMsg.UserDataChange> {
  const { player, tables } = context;
  const record = await player.readRecord();
  const cards = record.cardData;
  const { isOfSeason, cardId } = place;
  const group = (isOfSeason ? cards?.matchDatas : cards?.mainDatas)
    ?.find(({ matchId }) => matchId === place.matchId)
    ?.cardGroupDatas.find(({ groupId }) => groupId === place.groupId);
  // A group of the main album without `data` is locked. If the record lacks a season, the player
  // hasn't joined that season.
  if (!cards || !group || !(isOfSeason || group.data)) {
    throw new Refusal(EnCode.CODE_ACTIVITY_NOT_JOIN);
  }

  const counter = changeAmount > 0 ? 'receiveNumber' : 'shareNumber';
  const limit = tunableValue(tables, dailyLimits[counter]);
  if (cards[counter] >= limit) throw new Refusal(EnCode.CODE_FAIL);
  cards[counter]++;

  const amount = changeSavedCount(group, place, changeAmount);
  if (amount < 1) throw new Refusal(EnCode.CODE_RESOURCE_NOT_ENOUGH);
  const change = {
    activityType: EnActivityType.ACTIVITY_TYPE_MATCH_CARD,
    activityId,
    itemType: isOfSeason ? PropType.MATCH_CARD : PropType.MAIN_CARD,
    itemId: cardId,
    changeAmount,
    amount,
  };
  if (changeAmount < 0) return player.changeRecord(record, ['cardData'], [change]);
  const type = EnRewardType.REWARD_TYPE_CARD;
  const card = pbMsg.RewardItem.create({ type, itemId: cardId, amount: 1 });
  return storeGiftsOrRefuse(context, record, {
    gifts: [card],
    areas: ['cardData'],
    changes: [change],
    cause: recordId,
  });
}

/** Changes how many copies of the card are in the group's saved data. Returns the new number. */
function changeSavedCount(
  group: pbMsg.CardGroupData,
  { index, groupSize }: CardPlace,
  change: number,
) {
  const saved = parseCardGroupRowData(group.data);
  const padded = (list: number[]) => Array.from({ length: groupSize }, (_, at) => list[at] ?? 0);
  const cardStateList = padded(saved.cardStateList);
  const cardCountList = padded(saved.cardCountList);
  const digit = cardStateList[index] ?? 0;
  const count = (cardCountList[index] ?? 0) + change;
  if (digit % CardGroupRewardState === CardState.LOCKED) cardStateList[index] = digit + 1;
  cardCountList[index] = count;
  group.data = writeCardGroupRowData({ cardStateList, cardCountList });
  return count;
}
