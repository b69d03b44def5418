/*
 * Leads opened gift links to the window that accepts the card. A link with the source "Show" is
 * handled at once; any other waits in launchGifts until the pop-up task takes its turn.
 */
import { findGiftLink } from '../../activities/deep-links/gift-links';
import { linkOpened } from '../../activities/deep-links/ports';
import { popups } from '../../activities/popups/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { CARD_GIFT, CardGiveController } from './card-give-controller';
import { GetCardViewController } from './get-card-view-controller';

const giftWindow = () => Entry.require(GetCardViewController);

export const cardGivingFeature = defineFeature({
  controllers: [CardGiveController],
  screens: {
    controllers: [GetCardViewController],
    views: { GetCardView: () => import('./get-card-view') },
    install(scope) {
      scope.add(linkOpened, ({ query }, source) => {
        const gift = findGiftLink(query, CARD_GIFT);
        if (!gift) return;
        if (source === 'Show') void giftWindow().showReceiveView(gift);
        else giftWindow().launchGifts = [...giftWindow().launchGifts, gift];
      });
      scope.provide(popups, {
        ReceiveCardsTask: {
          urgency: 'owed',
          opensForBeginners: true,
          predicate: () => giftWindow().launchGifts.length > 0,
          async execute(onSeen) {
            onSeen();
            // Each gift waits until the window of the one before is closed. showReceiveView
            // replaces launchGifts with a shorter copy, so this loop still visits each gift of the
            // list it started with.
            for (const gift of giftWindow().launchGifts) await giftWindow().showReceiveView(gift);
          },
        },
      });
    },
  },
});
