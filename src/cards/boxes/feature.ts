/*
 * Connects the card boxes to the board, the store, the mail and the pass. Boxes that players gain
 * reach trackCardBoxGet together with the way they were gained: directly after a merge, and
 * through reportBoxes for lists of rewards. Drawing is separate: the board asks for a card through
 * drawCard, and a card announced by cardHooks.drawn goes to showDrawnCard, which waits for its art
 * and then opens the chest.
 */
import { giftGranted } from '../../activities/mail/ports';
import { cards as boardCards, boardHooks } from '../../board/model/ports';
import { boardPorts } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { passHooks } from '../../passcard/model/ports';
import { GetType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import { orderGranted } from '../../store/fulfilment/ports';
import { RewardType } from '../../ui/reward/reward-define';
import { holdBackFromCounters, RewardViewController } from '../../ui/reward/reward-view-controller';
import { loadGroupArt } from '../face/load-group-art';
import { CardController } from '../model/card-controller';
import { bonusStarsOf, type CardData, rewardOfCard } from '../model/card-data';
import { CardBoxSource } from '../model/card-define';
import { albumPorts, cardHooks } from '../model/ports';
import { CardBoxController, trackCardBoxGet } from './card-box-controller';

const cards = () => CardController.instance;

/** Boxes on the board that contain one card each. */
export const cardBoxFeature = defineFeature({
  controllers: [CardBoxController],
  install(scope) {
    scope.provide(boardCards, {
      levelOk: () => cards().levelOk,
      cardActivityValid: () => cards().cardActivityValid,
      seasonBoxId: () => cards().getCurMatchBoxId(),
      takeCard: (cardId) => CardBoxController.instance.takeCard(cardId),
    });
    scope.add(boardHooks.merged, ({ newItem }) =>
      trackCardBoxGet(newItem.itemId, CardBoxSource.Merge),
    );
    // Orders of other point types are ignored here, so their rewards aren't reported as coming
    // from a gift pack.
    scope.add(orderGranted, ({ pointType, rewards }) => {
      if (pointType === pbMsg.EnPayPointType.POINT_GIFT)
        reportBoxes(rewards, CardBoxSource.GiftPack);
    });
    // Every source except CdKey is counted as mail.
    scope.add(giftGranted, (rewards, source) =>
      reportBoxes(
        rewards,
        source === GetType.CdKey ? CardBoxSource.ExchangeCode : CardBoxSource.Mail,
      ),
    );
    scope.add(passHooks.granted, (_, rewards) => reportBoxes(rewards, CardBoxSource.Pass));
  },
  screens: {
    install(scope) {
      scope.provide(boardPorts, {
        drawCard: ({ boxId }) => CardBoxController.instance.takeCardFromCardBox(boxId),
      });
      scope.add(cardHooks.drawn, (card) => void showDrawnCard(card));
    },
  },
});

function reportBoxes(rewards: readonly pbMsg.RewardItem[], source: CardBoxSource): void {
  for (const { itemId, amount } of rewards) trackCardBoxGet(itemId, source, amount);
}

/**
 * Shows a card that was drawn from a box. The star counter rises only when the stars fly out of the
 * chest, because their number would reveal the card.
 */
async function showDrawnCard(card: CardData): Promise<void> {
  const chests = Entry.require(RewardViewController);
  // The stars are held back before the art is awaited, because that wait can last about three
  // seconds and the counter would give the card away meanwhile.
  const countStars = holdBackFromCounters([bonusStarsOf(card)]);
  const picture = await withWaitingScreen(loadGroupArt(card));
  const chest = card.isMatchCard() ? RewardType.MATCH_CARD : RewardType.MAIN_CARD;
  // The stars are counted here too, in case the view closes before onAllInPlace has run. The art
  // is released only now because the chest shows it until it closes.
  const onClosed = () => {
    countStars();
    picture.release();
    chests.runWhenQueueIsEmpty(() => {
      // The check without an id runs only if the one with the card's id returned false, and the
      // guide starts only if both did.
      const isOffered = cards().checkGroupCardAllGet(card.id) || cards().checkGroupCardAllGet();
      if (!isOffered) albumPorts.tryStartCardEnergyGuide(card.id);
    });
  };
  chests.showRewardView(chest, [rewardOfCard(card)], onClosed, { onAllInPlace: countStars });
}
