/*
 * Draws the store, its cards and the energy window. The scene first prepares what these read:
 * permission to purchase, video ads, and a shelf with four packs. After the main screen has
 * opened, it hands over the cards if asked to, and one entry of `states` opens the window. Two of
 * the entries record a purchase beforehand, so that the window shows its effect.
 */
import { GiftModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { TickManager } from '../../../src/core/tick-manager';
import { GameAdManager } from '../../../src/platform/ads/game-ad-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import { ShopType } from '../../../src/player/user-shop-data-model';
import { pbMsg } from '../../../src/protocol/messages';
import { refreshAndGetEnergyVideoRow } from '../../../src/store/energy/energy-video';
import { PlusPowerViewController } from '../../../src/store/energy/plus-power-view-controller';
import { recordPurchase } from '../../../src/store/shop/goods';
import { giftShelf } from '../../../src/store/shop/ports';
import { getShowModelByType } from '../../../src/store/shop/sections';
import { StoreKind } from '../../../src/store/shop/shop-defines';
import { StoreViewController } from '../../../src/store/shop/store-view-controller';
import { StoreCardView } from '../../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../../src/store/store-cards/store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from '../../../src/store/store-cards/store-hot-sale-quick-view-controller';
import { VipRewardViewController } from '../../../src/store/store-cards/vip-reward-view-controller';
import {
  allowPurchases,
  openGameWithStatusBar,
  openMainScreen,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';

const { STORE_CARD_AD, STORE_CARD_VIP, STORE_CARD_WEEK } = pbMsg.EnStoreCardType;
/**
 * In seconds, the unit in which `TickManager.timestamp` is used here.
 */
const DAY = 86_400;
/** Two packs that are offered for a time, and two that are renewed each day or week. */
const shownPacks = new Set(['130001', '130002', '130011', '130012']);

const store = (kind: StoreKind, type = ShopType.None) =>
  Entry.require(StoreViewController).showByType(type, kind);
const card = (view: StoreCardView) =>
  Entry.require(StoreHotSaleQuickViewController).offerCard(view);

/**
 * Makes the player own all three cards, relative to the current time. The term began 7 days ago
 * and ends in 22.5 days, so it spans 29.5 days. Rewards were claimed 7, 6, 4, 3 and 1 days ago,
 * which leaves gaps at 5 and 2 days.
 */
function ownCards(): void {
  const now = TickManager.timestamp;
  const claimDates = [7, 6, 4, 3, 1].map((days) => now - days * DAY);
  // The ad card spreads its own start and end over these values, so it keeps just the claim dates.
  const term = { startTime: now - 7 * DAY, endTime: now + 22.5 * DAY, claimDates };
  StoreHotSaleController.instance.updateStoreCardDatas({
    list: [STORE_CARD_AD, STORE_CARD_VIP, STORE_CARD_WEEK].map((cardType) =>
      pbMsg.StoreCardData.create({
        cardType,
        ...term,
        ...(cardType === STORE_CARD_AD && { startTime: 1, endTime: 0 }),
      }),
    ),
  });
}

function energy(): void {
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Power, 3);
  Entry.require(PlusPowerViewController).showView({});
}

const states: Readonly<Record<string, () => unknown>> = {
  goods() {
    const last = getShowModelByType(ShopType.EveryDay).at(-1);
    // The purchase is recorded before the store opens, so the store already finds the last daily
    // item bought. If there are no daily items, the store opens without a purchase.
    if (last) recordPurchase(last);
    store(StoreKind.Store);
  },
  diamonds: () => store(StoreKind.Store, ShopType.Diamond),
  cards: () => store(StoreKind.HotSale),
  gifts: () => store(StoreKind.GiftPack),
  coins: () => store(StoreKind.ScoreStore),
  trial: () => card(StoreCardView.Try),
  vip: () => card(StoreCardView.Vip),
  renewal: () => card(StoreCardView.Renewal),
  ad: () => card(StoreCardView.Ad),
  pass: () => card(StoreCardView.WeelyPass),
  calendar: () => Entry.require(VipRewardViewController).showView(),
  energy,
  videoCooldown() {
    const row = refreshAndGetEnergyVideoRow();
    // Uses up a video before the energy window is built. Without a row, the state looks like
    // `energy`.
    if (row) recordPurchase(row);
    energy();
  },
};

/**
 * The store and its cards. `--state` is a key of `states`. With "-owner" at the end, the player
 * already owns the cards.
 */
export const scene: Scene = async (context) => {
  // "vip-owner" gives the state "vip" and a set `owner`. Any text after the dash has this effect.
  const [state = '', owner] = (context.state || 'goods').split('-');
  await openGameWithStatusBar(context);
  allowPurchases();
  GameAdManager.instance.getHasVideoAd = () => true;
  const packs = GiftModel.modelsArray.filter(({ id }) => shownPacks.has(id));
  // Packs with a countdown show 85,268 seconds, which is 23:41:08, and the others 0. The renewal
  // is 18,000 seconds away, or 5 hours.
  const gifts = packs.map((row) => ({
    row,
    rewards: rewardsOfProps(row.props),
    secondsLeft: row.countdown ? 85_268 : 0,
    secondsToRenewal: 18_000,
    purchasesLeft: row.limitNum,
    // Resolves to false, so pressing the button of a pack buys nothing.
    buy: async () => false,
  }));
  // Replaces the shelf before the main screen opens, so whatever reads it from then on finds these
  // packs. The first pack also serves as the energy pack, or null if none was found.
  overrideSlot(giftShelf, { buyablePacks: () => gifts, energyPack: () => gifts[0] ?? null });
  await openMainScreen(context);
  if (owner) ownCards();
  await states[state]?.();
  await playSeconds(context, 0.9);
  await waitForWindow(context);
};

scene.shots = Object.keys(states);
