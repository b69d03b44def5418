/*
 * Offers the bot's optional card moves: giving a card away, buying missing cards or a box, and
 * watching videos for a box or a swapped order. Each whim checks the current game state and
 * returns a Move or undefined. A Move holds two routes to its result, one through the controllers
 * and one through taps on the screen. The pause and the gift count live in the feature's closure,
 * so they last from one call to the next.
 */
import { BoardType } from '../../../src/board/model/game-board-define';
import { CardGiveController } from '../../../src/cards/giving/card-give-controller';
import { MarketController } from '../../../src/cards/market/market-controller';
import { marketOfferFor } from '../../../src/cards/market/market-offer';
import { CardController } from '../../../src/cards/model/card-controller';
import { CardOrderController } from '../../../src/cards/orders/card-order-controller';
import { MainCardTask } from '../../../src/cards/orders/card-tasks';
import { videoChest } from '../../../src/cards/video-chest/video-chest';
import { ClientActivityType, ClientButtonType } from '../../../src/core/button-types';
import { SDKManager } from '../../../src/platform/sdk-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { TaskManager } from '../../../src/tasks/task-manager';
import { buyCardsByTouch, giveCardByTouch } from '../album-touch';
import { balanceOf } from '../board-snapshot';
import { addCallBeforeMove, defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { paidMove, videoMove } from '../paying';
import { Pause } from '../retry-pause';
import type { Touch } from '../touch';
import { holdingNameOf } from './cards';
import { scrollToOrder } from './orders';

const named = declareMoves('cards', {
  all: ['give a card'],
  paying: ['buy missing cards', 'buy a card box'],
  watching: ['watch for a card box', 'swap a card order'],
});

/** Seconds between two purchases. The cards of the first one may take long to arrive. */
const PAUSE = 600;

const cards = () => CardController.instance;

/**
 * The season's pass, the daily card boxes, the market for missing cards, swapped card orders, and
 * gifts to friends.
 */
export const feature = defineBotFeature((bot) => {
  const { pays, watchesVideos } = bot.temperament;
  const pass = passTactics(bot, 'cards', async (touch) => {
    await touch.tap('items/card');
    await touch.tap(`entrance_${ClientActivityType.CARD_PASS}`);
  });
  // Counts up inside the callback and not when a move is merely proposed, so each label differs:
  // first "card given 1", then "card given 2".
  let gifts = 0;
  const pause = new Pause(bot.world, PAUSE);

  function giveCard(): Move | undefined {
    const spare = [...cards().userCardData.cardDataMap.values()].filter(
      (card) => card.canGive && card.isRewarded() && cards().isNowMatchByCardId(card.id),
    );
    const card = bot.pick(spare);
    // A picked card without hasGiveNum ends the attempt, with no second pick. The optional
    // chaining also covers a pick that yields no card.
    if (!card?.hasGiveNum) return undefined;
    const move: Move = {
      name: named('give a card'),
      page: 'album',
      byRules: () => CardGiveController.instance.giveAwayByLink(card),
      byTouch: (touch) => giveCardByTouch(touch, card),
    };
    // The move itself lists no change. The loss of one copy is registered with the settlements
    // under NsGiveCard instead.
    return addCallBeforeMove(move, () =>
      bot.settlements.expectChange(pbMsg.NsGiveCard, `card given ${++gifts}`, [
        [holdingNameOf(card), -1],
      ]),
    );
  }

  function buyCards(): Move | undefined {
    const market = MarketController.instance;
    if (!market.marketIsOpen() || SDKManager.Pay.isBuying) return undefined;
    // Asks for at most two cards and looks up the offer for that number: five buyable cards lead
    // to the offer for 2, a single one to the offer for 1.
    const wanted = market.buyableCards().slice(0, 2);
    const good = marketOfferFor(wanted.length);
    if (!good || !pause.isOver) return undefined;
    const purchase = paidMove({
      name: named('buy missing cards'),
      pointType: pbMsg.EnPayPointType.MARKET_CARD,
      ...good,
      goods: wanted.map((card) => [holdingNameOf(card), 1]),
      page: 'album',
      byRules: () => market.buy(wanted),
      byTouch: (touch) => buyCardsByTouch(touch, wanted),
    });
    return pause.beginWhenMade(purchase);
  }

  // A player who neither pays nor watches videos keeps only giveCard, while one who does both gets
  // all five whims.
  const whims = [
    giveCard,
    ...(watchesVideos ? [watchForBox, swapOrder] : []),
    ...(pays ? [buyBox, buyCards] : []),
  ];

  return {
    tactics: { collect: pass.whileBuying, leisure: pass.atLeisure },
    whims: whims.map((whim) => () => cards().levelOk && whim()),
  };
});

/**
 * Supplies the page and the taps that both chest moves share, so that only the button differs. `as
 * const` keeps 'album' a literal type instead of widening it to string.
 */
const throughVideoChest = (button: string) =>
  ({
    page: 'album',
    async byTouch(touch: Touch) {
      await touch.tap(`entrance_${ClientButtonType.CARD_AD}`);
      await touch.tap(`video_chest_view/panel/${button}`);
    },
  }) as const;

function watchForBox(): Move | undefined {
  if (!videoChest.canWatch) return undefined;
  return videoMove({
    name: named('watch for a card box'),
    change: [[videoChest.boxItemId, 1]],
    byRules: () => videoChest.earnBoxByVideo(),
    ...throughVideoChest('video_btn'),
  });
}

function buyBox(): Move | undefined {
  const { nextBoxPrice: price, boxItemId } = videoChest;
  // Compares with undefined, so a price of 0 still counts as a price. A balance equal to the price
  // is enough: 50 diamonds pay for a box at 50, booked as -50.
  if (price === undefined || balanceOf(ResourceType.Diamond) < price) return undefined;
  return {
    name: named('buy a card box'),
    change: [
      [boxItemId, 1],
      [resourceName(ResourceType.Diamond), -price],
    ],
    byRules: () => videoChest.buy(),
    ...throughVideoChest('buy_btn'),
  };
}

function swapOrder(): Move | undefined {
  const orders = CardOrderController.instance;
  const open = TaskManager.instance.getAllDoingTasks(BoardType.MAIN);
  const order = open.find((task) => task instanceof MainCardTask);
  // Only the first MainCardTask found is considered. If it is complete or can't show the video
  // offer, no later one is tried.
  if (!order || order.checkTaskComplete() || !orders.canShowMainCardAd(order)) return undefined;
  return videoMove({
    name: named('swap a card order'),
    byRules: () => orders.replaceOrderByVideo(order),
    async byTouch(touch) {
      scrollToOrder(order);
      await touch.tap('btn_refresh');
      await touch.tap('card_task_refresh_view/panel/refresh_btn');
    },
  });
}
