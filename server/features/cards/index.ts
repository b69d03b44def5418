import { pbMsg } from '../../../src/protocol/messages';
import { type Feature, playerRoute } from '../../messages/feature';
import { cardInBox } from './draw';
import { eraseFromCardGifts, giftHistory, giftState, receiveCard, turnCardIntoGift } from './gifts';

/** Card boxes, cards as gifts to other players, and the cards of past seasons. */
export const cards: Feature = {
  routes: [
    playerRoute(pbMsg.NcOpenCardBox, async (context, { boxId, randSeed }) => {
      const { id: cardId } = await cardInBox(context, boxId, randSeed);
      return [pbMsg.NsOpenCardBox.create({ cardId })];
    }),
    playerRoute(pbMsg.NcGiveCard, turnCardIntoGift),
    playerRoute(pbMsg.NcReceiveCard, receiveCard),
    playerRoute(pbMsg.NcSearchReceiveCard, giftState),
    playerRoute(pbMsg.NcGetCardExchangeRecord, giftHistory),
    playerRoute(pbMsg.NcGetCardMatch, async ({ player }, request) => {
      // A set, because a manipulated request can make both lists very long. Comparing each pair
      // would then block the server.
      const asked = new Set(request.matchId);
      const seasons = (await player.readRecord()).cardData?.matchDatas ?? [];
      const list = seasons.filter(({ matchId }) => asked.has(matchId));
      return [pbMsg.NsGetCardMatch.create({ list })];
    }),
  ],
  onErase: eraseFromCardGifts,
};
