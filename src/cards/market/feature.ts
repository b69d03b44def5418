/*
 * Connects the card market to the game's ports. A check each second announces its opening, and a
 * feature button with a countdown and a red dot leads to its window. For a paid order,
 * `currentRewards` decides what is still worth delivering, `countPurchase` reports the cards and
 * clears their paid marks, and `showRewards` displays the result. `countPurchase` has to run
 * before the cards enter the album, because it counts the groups they complete.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { compensationDiamonds } from '../../platform/pay/price';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { fulfilments } from '../../store/fulfilment/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { RewardType } from '../../ui/reward/reward-define';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { CardController } from '../model/card-controller';
import { cardMarket, MarketEntry } from '../model/ports';
import { MarketController } from './market-controller';
import { MarketViewController } from './market-view-controller';

/**
 * Looks the controller up at each call, so that loading this module doesn't require a registered
 * controller.
 */
const market = () => MarketController.instance;
const marketWindow = () => Entry.require(MarketViewController);

/** Sells the missing cards of a season, shortly before it ends. */
export const cardMarketFeature = defineFeature({
  controllers: [MarketController],
  install(scope) {
    scope.add(playerHooks.secondPassed, () => market().announceIfJustOpened());
    scope.provide(redDots, { [RedDotType.MarketView]: () => market().redDotShow && 'news' });
    scope.provide(fulfilments, {
      [pbMsg.EnPayPointType.MARKET_CARD]: {
        currentRewards: rewardsToDeliver,
        countPurchase: ({ rewards }) =>
          market().reportAndClearPaidCards(rewards.map(({ itemId }) => itemId)),
        // Hides the market first, so that its window doesn't stay open with the delivered cards.
        // The callback passes no card id, so `checkGroupCardAllGet` can offer the reward of any
        // complete group but can't open the market again.
        showRewards({ rewards }) {
          cardMarket.hide();
          Entry.getController(RewardViewController)?.showRewardView(
            RewardType.COMMON,
            rewards,
            () => CardController.instance.checkGroupCardAllGet(),
            rewards.some(isRefund) ? { note: 'pay_refunded' } : {},
          );
        },
      },
    });
  },
  screens: {
    controllers: [MarketViewController],
    views: { MarketView: () => import('./market-view') },
    install(scope) {
      scope.provide(cardMarket, {
        isOpen: () => market().marketIsOpen(),
        show: (type, cardDatas) => void marketWindow().showWithTimeout({ type, cardDatas }),
        hide: () => marketWindow().hideView(),
      });
      scope.provide(featureButtons, {
        [ClientButtonType.CARD_MARKET]: {
          canShow: () => market().marketIsOpen(),
          onClickHandle: () => cardMarket.show(MarketEntry.Button, []),
          getCountDownInterval: () => market().getEndShowTime(),
          redDotType: RedDotType.MarketView,
          needBreathAnim: true,
        },
      });
    },
  },
});

const isRefund = ({ type }: pbMsg.RewardItem): boolean =>
  type === pbMsg.EnRewardType.REWARD_TYPE_DIAMOND;

/**
 * Returns what a purchase delivers now. Diamonds worth the price replace each card that is no
 * longer useful to the player.
 */
function rewardsToDeliver({ rewards, amount: fen }: pbMsg.PayOrder): pbMsg.RewardItem[] {
  // Checked at delivery, because the player may have got a card elsewhere, or the season may have
  // ended, since the payment.
  const useful = market().filterStillUseful(rewards.map(({ itemId }) => itemId));
  const goods = rewards.filter(({ itemId }) => useful.includes(itemId));
  const lost = rewards.length - goods.length;
  // An empty order also ends here, so the division below never has a zero divisor.
  if (lost === 0) return goods;
  const type = pbMsg.EnRewardType.REWARD_TYPE_DIAMOND;
  // Refunds the lost share of the price: if one of four cards in an order of 1200 fen is lost,
  // 1200 * 1 / 4 = 300 fen are converted.
  const amount = compensationDiamonds((fen * lost) / rewards.length);
  return [...goods, pbMsg.RewardItem.create({ type, amount })];
}
