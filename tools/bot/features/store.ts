/*
 * Buys goods and cards in the store and looks after the daily VIP reward. Each function returns a
 * move, or undefined if there is nothing to do, so that the tactics can chain them with `??` in
 * order of preference. `buy` turns a good into the right kind of move for its way of payment, and
 * `tapInStore` performs the touch part. Moves that can fail pass through `withPause`, which shares
 * one map of last tries, keyed by the move's name.
 */
import { HotsellModel } from '../../../src/config/models';
import { CalendarTime } from '../../../src/core/calendar-time';
import { TickManager } from '../../../src/core/tick-manager';
import { ScrollView } from '../../../src/engine';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { GameAdManager } from '../../../src/platform/ads/game-ad-manager';
import { SDKManager } from '../../../src/platform/sdk-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { ShopType } from '../../../src/player/user-shop-data-model';
import { pbMsg } from '../../../src/protocol/messages';
import {
  buyGood,
  isAvailable,
  isFree,
  isPaidByVideo,
  isPaidWithMoney,
  rewardOf,
} from '../../../src/store/shop/goods';
import { getShowModelByType } from '../../../src/store/shop/sections';
import type { Good } from '../../../src/store/shop/shop-defines';
import {
  CardId,
  StoreCard,
  StoreCardView,
  WEEKLY_PASS_TRIGGER_SCENE,
} from '../../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../../src/store/store-cards/store-hot-sale-controller';
import {
  canClaimMissedVipDay,
  claimVipDayByVideo,
  isVideoWatchedFor,
  isVipDailyRewardClaimedIn,
  isVipRewardWaiting,
  requestGetStoreCardReward,
  vipDailyRewards,
} from '../../../src/store/store-cards/vip-reward';
import { balanceOf } from '../board-snapshot';
import { addCallBeforeMove, defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { amountsInBooks, paidMove, videoMove } from '../paying';
import type { Touch } from '../touch';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('store', {
  all: ['take a free good', 'buy a good'],
  paying: ['claim the VIP reward', 'make up a VIP day', 'buy a store card', 'buy diamonds'],
  watching: ['watch for a good'],
});

const { POINT_HOT_SELL, POINT_SHOP } = pbMsg.EnPayPointType;

/** At this level, a guide introduces the store. */
const STORE_LEVEL = 4;
/** A paying player who has fewer diamonds than this buys more. */
const FEW_DIAMONDS = 20;
/** Seconds until the bot retries what may have failed because of the network. */
const PAUSE = 600;
const DAY = 86_400;
/**
 * On every fourth day, the bot doesn't claim the VIP reward, so that it has to make up for the
 * missed day later.
 */
const FORGETS_VIP = 4;
/**
 * Key for the pause of the window's own claim. It differs from the name of the claiming move, so
 * that making the move doesn't stop the window that it opens from claiming.
 */
const VIP_WINDOW = 'vip_reward_view';

const cards = () => StoreHotSaleController.instance;
const knowsStore = () => PlayerManager.instance.userData.level >= STORE_LEVEL;
/**
 * Below the store's level the list is empty, so the functions that choose from it offer no move.
 */
const onSale = (...types: ShopType[]): Good[] =>
  knowsStore() ? types.flatMap(getShowModelByType).filter(isAvailable) : [];

/**
 * Each row holds the card's place in the store, the id used for its price and its node, and the
 * call that buys it.
 */
const cardsForSale = [
  [StoreCardView.Try, CardId.trial, () => cards().buyTryCard()],
  [StoreCardView.Vip, CardId.month, () => cards().buyVip(StoreCard.Month)],
  [StoreCardView.Ad, CardId.skipAd, () => cards().buySkipCard()],
  [
    StoreCardView.WeelyPass,
    CardId.weeklyPass,
    () => cards().buyWeeklyPass(WEEKLY_PASS_TRIGGER_SCENE.storeHotSale),
  ],
] as const;

/** The store's goods and cards, and the VIP card's daily reward. */
export const feature = defineBotFeature((bot) => {
  const { pays, watchesVideos } = bot.temperament;
  const lastTries = new Map<string, number>();

  // The clock runs in milliseconds, the pause in seconds: 600 means a wait of 600,000 ms. A name
  // that was never tried counts as tried at time 0.
  const canTryAgain = (name: string, pause = PAUSE) =>
    bot.world.now - (lastTries.get(name) ?? 0) >= pause * 1000;
  const noteTry = (name: string) => lastTries.set(name, bot.world.now);

  /**
   * Returns the move only if its last try was long enough ago. This is for moves that need the
   * network or a video, because they can fail.
   */
  function withPause(move: Move | undefined, pause?: number): Move | undefined {
    // An undefined `pause` falls back to the default of `canTryAgain`.
    if (!move || !canTryAgain(move.name, pause)) return undefined;
    // The try is noted when the move is made, not when it is offered, so an offer that isn't taken
    // starts no pause.
    return addCallBeforeMove(move, () => noteTry(move.name));
  }

  // Days are rounded up: at 3.2 days the result is 4 and the reward is left alone, at 4.1 it is 5
  // and the reward is wanted.
  const wantsVip = () => Math.ceil(bot.world.days) % FORGETS_VIP !== 0 && isVipRewardWaiting();

  function expectVipReward(time = TickManager.timestamp): void {
    // The start of the day serves as the key, so two claims for the same day are recorded under
    // the same name.
    const day = new CalendarTime(time * 1000).withTimeOfDay(0, 0, 0).timestamp;
    bot.settlements.expectChange(
      pbMsg.NsGetStoreCardReward,
      `VIP day ${day}`,
      amountsInBooks(vipDailyRewards()),
    );
  }

  function claimVip(): Move | undefined {
    if (!wantsVip()) return undefined;
    return {
      name: named('claim the VIP reward'),
      page: 'home',
      byRules() {
        expectVipReward();
        return requestGetStoreCardReward();
      },
      // The expected reward isn't registered here, because the handler of `vip_reward_view` does
      // that when it taps the claim button.
      async byTouch(touch) {
        await touch.tap('vipButton');
        await touch.handleWindowsUntil(() => !visibleNode('vip_reward_view'));
      },
    };
  }

  function makeUpVip(): Move | undefined {
    const start = cards().vipCardInfo()?.startTime ?? 0;
    const yesterday = TickManager.timestamp - DAY;
    // The card must have been running a full day ago. One that started ten hours ago has no missed
    // day yet.
    const isMissed =
      cards().isVipValid() && start <= yesterday && !isVipDailyRewardClaimedIn(yesterday);
    if (!isMissed || !canClaimMissedVipDay(yesterday)) return undefined;
    const claim: Move = {
      name: named('make up a VIP day'),
      page: 'home',
      byRules() {
        expectVipReward(yesterday);
        return claimVipDayByVideo(yesterday);
      },
      async byTouch(touch) {
        expectVipReward(yesterday);
        await touch.tap('vipButton');
        // Of several days that can be made up, the last one shown is taken, and the tap goes to
        // the parent of its label.
        await touch.tap(() => visibleNodes('make_up').at(-1)?.parent ?? undefined, 'a missed day');
      },
    };
    // If only the claim has failed, the player doesn't have to watch the video again.
    return isVideoWatchedFor(yesterday) ? claim : videoMove(claim);
  }

  function buyCard(): Move | undefined {
    if (!pays || !knowsStore() || !SDKManager.Pay.hasPay) return undefined;
    // Only cards that the store lists and the player doesn't own are candidates. If there are
    // none, no move is offered.
    const card = bot.pick(
      cardsForSale.filter(([view]) => cards().isListedInStore(view) && !cards().isCardOwned(view)),
    );
    if (!card) return undefined;
    const [, id, byRules] = card;
    return paidMove({
      name: named('buy a store card'),
      page: 'any',
      pointType: POINT_HOT_SELL,
      id,
      price: HotsellModel.getModelById(id)?.price ?? 0,
      goods: [],
      byRules,
      byTouch: (touch) =>
        tapInStore(touch, 'tab_cards', `page_cards/view/content/offer_${id}`, 'buy_btn'),
    });
  }

  // Free goods come first and need no pause. A good paid by video is offered only if a video is
  // ready.
  function dailyGood(): Move | undefined {
    const goods = onSale(ShopType.EveryDay);
    const free = goods.find(isFree);
    if (free) return buy(free);
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.StoreBuyBtn);
    return watchesVideos && hasVideo ? withPause(buy(goods.find(isPaidByVideo))) : undefined;
  }

  // Goods paid by video are left to `dailyGood`, which checks the temperament and the pause. A
  // balance equal to the price is enough.
  function anyGood(): Move | undefined {
    const goods = onSale(ShopType.EveryDay, ShopType.TimeDis, ShopType.Treasure, ShopType.EggCoin);
    return buy(
      bot.pick(
        goods.filter((good) => !isPaidByVideo(good) && balanceOf(good.moneyType) >= good.price),
      ),
    );
  }

  const diamonds = () =>
    pays && balanceOf(ResourceType.Diamond) < FEW_DIAMONDS
      ? withPause(buy(onSale(ShopType.Diamond)[0]))
      : undefined;

  // Shares its move name with `diamonds`, so a purchase through either restarts both waits: 600
  // seconds there, two days here.
  const anyDiamonds = () => pays && withPause(buy(bot.pick(onSale(ShopType.Diamond))), 2 * DAY);

  return {
    tactics: {
      collect: () => withPause(claimVip()) ?? withPause(makeUpVip()),
      leisure: () => dailyGood() ?? diamonds(),
    },
    whims: [anyGood, anyDiamonds, () => withPause(buyCard())],
    windows: {
      async vip_reward_view(touch) {
        // After a claim that failed, the pause is still running, so the next visit closes the
        // window instead of claiming again.
        const mayClaim = wantsVip() && canTryAgain(VIP_WINDOW);
        if (mayClaim) {
          noteTry(VIP_WINDOW);
          expectVipReward();
        }
        await touch.tap(`vip_reward_view/panel/${mayClaim ? 'claim_btn' : 'close_btn'}`);
      },
    },
  };
});

/**
 * Accepts undefined so that callers can pass the result of a search directly. The order of the
 * checks decides the kind of move, and what remains is paid from the player's balance: a price of
 * 30 adds a change of -30 to the goods received.
 */
function buy(good: Good | undefined): Move | undefined {
  if (!good) return undefined;
  const goods = amountsInBooks([rewardOf(good)]);
  const tab = good.type === ShopType.EggCoin ? 'tab_coins' : 'tab_goods';
  const ways = (button: string) =>
    ({
      page: 'any',
      // The rules are the same for each way of payment; only the button differs.
      byRules: () => buyGood(good),
      byTouch: (touch: Touch) => tapInStore(touch, tab, `good_${good.id}`, button),
    }) as const;
  const { id, price } = good;
  if (isPaidWithMoney(good)) {
    return paidMove({
      name: named('buy diamonds'),
      pointType: POINT_SHOP,
      id,
      price,
      goods,
      ...ways('buy_btn'),
    });
  }
  if (isPaidByVideo(good)) {
    return videoMove({ name: named('watch for a good'), change: goods, ...ways('video_btn') });
  }
  if (isFree(good)) return { name: named('take a free good'), change: goods, ...ways('free_btn') };
  return {
    name: named('buy a good'),
    change: [...goods, [resourceName(good.moneyType), -price]],
    ...ways('buy_btn'),
  };
}

async function tapInStore(touch: Touch, tab: string, card: string, button: string): Promise<void> {
  await touch.tap('store');
  await touch.tap(tab);
  const node = visibleNode(card);
  let page = node?.parent;
  // Climbs from the card to the nearest ancestor that can scroll. If the card isn't found or
  // nothing scrolls, the tap is still tried.
  while (page && !page.getComponent(ScrollView)) page = page.parent;
  if (node) page?.component(ScrollView).scrollToNode(node);
  await touch.tap(`${card}/${button}`);
}
