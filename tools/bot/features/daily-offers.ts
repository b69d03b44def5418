import { ClientActivityType, ClientButtonType } from '../../../src/core/button-types';
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { GameAdManager } from '../../../src/platform/ads/game-ad-manager';
import { skipAdCard } from '../../../src/platform/ads/ports';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { AdGiftBoxController } from '../../../src/store/ad-gift-box/ad-gift-box-controller';
import { paymentKind, rewardsOf } from '../../../src/store/little-shop/goods';
import { LittleShopController } from '../../../src/store/little-shop/little-shop-controller';
import { SignInController } from '../../../src/store/sign-in/sign-in-controller';
import { byTouchThroughEntrance, defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks, paidMove, videoMove } from '../paying';
import type { Temperament } from '../temperaments';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('daily offers', {
  all: ['sign in', 'little shop: free'],
  paying: ['little shop: money'],
  watching: ['make up a missed day', 'open a gift box', 'little shop: video'],
});

/**
 * Number of goods that a paying player buys in the little shop in one run. Without this limit, the
 * bot would never stop, because the shop always offers another one.
 */
const MAX_GOODS = 12;

export const feature = defineBotFeature(({ temperament }) => ({
  tactics: {
    // A paying player always has something more urgent to do, so the bot would never get to
    // `leisure`.
    collect: () => temperament.pays && signToday(),
    leisure: () =>
      signToday() ??
      takeGoods(temperament) ??
      (temperament.watchesVideos && (makeUpDay() ?? openBox())),
  },
  // The explanation is exact, because the record shows afterwards what each opened gift box
  // contained.
  explainsFirst: true,
  explainChangesFromNow() {
    const before = openBoxes();
    return (open) => {
      for (const [key, id] of openBoxes()) {
        const reward = AdGiftBoxController.instance.getRewardByModelId(id);
        if (reward && !before.has(key)) open.explain(amountsInBooks([reward]));
      }
    };
  },
}));

const hasVideo = (spot: RewardAdSpot): boolean => GameAdManager.instance.getHasVideoByAdSpot(spot);

/**
 * Returns the table rows of all gift boxes that the player has opened. Each key names the time at
 * which the boxes were offered, and the box's position.
 */
function openBoxes(): Map<string, string> {
  const { boxs, refreshTime } = PlayerManager.instance.userData.adGiftBoxData;
  return new Map(boxs.flatMap(({ id }, box) => (id ? [[`${refreshTime}/${box}`, id]] : [])));
}

function signToday(): Move | undefined {
  const signIn = SignInController.instance;
  if (!signIn.canSignToday()) return undefined;
  return {
    name: named('sign in'),
    change: amountsInBooks(signIn.getRewardByIndex(signIn.getTodayIndex())),
    byRules: () => signIn.signToday(),
    ...byTouchThroughEntrance(ClientActivityType.SIGN_IN, 'signin_btn'),
  };
}

function makeUpDay(): Move | undefined {
  const signIn = SignInController.instance;
  const day = signIn.canShow() ? signIn.dayStates.indexOf('missed') : -1;
  if (day < 0 || !hasVideo(RewardAdSpot.SignIn)) return undefined;
  return videoMove({
    name: named('make up a missed day'),
    change: amountsInBooks(signIn.getRewardByIndex(day)),
    byRules: () => signIn.claimMissedDayByVideo(day),
    ...byTouchThroughEntrance(ClientActivityType.SIGN_IN, `item${day}/re_signin_btn`),
  });
}

function openBox(): Move | undefined {
  const offer = AdGiftBoxController.instance;
  // The offer must last until the finger has reached it.
  if (!offer.buttonCanShow() || offer.interval < 30) return undefined;
  const index = offer.boxes.findIndex(({ state }) => !state);
  return videoMove({
    name: named('open a gift box'),
    byRules: () => offer.openBoxByVideo(index),
    ...byTouchThroughEntrance(ClientButtonType.AD_GIFT, `gift_box0${index + 1}/open_btn`),
  });
}

function takeGoods({ pays, watchesVideos }: Temperament): Move | undefined {
  const shop = LittleShopController.instance;
  const [goods] = shop.canShow() ? shop.chain : [];
  if (!goods) return undefined;
  const cost = paymentKind(goods);
  if (cost === 'none') return undefined;
  const change = amountsInBooks(rewardsOf(goods));
  const firstButton = () =>
    visibleNode('little_shop_view') &&
    visibleNodes('current')
      .flatMap(({ parent }) => parent?.find('buttons')?.children ?? [])
      .find(({ active }) => active);
  const move = {
    name: named(`little shop: ${cost}`),
    byRules: () => shop.takeOrBuy(goods),
    ...byTouchThroughEntrance(ClientActivityType.LITTLE_SHOP, firstButton),
  };
  if (cost === 'free' || (cost === 'video' && skipAdCard.isValid())) return { ...move, change };
  if (cost === 'video' && (watchesVideos || pays) && hasVideo(RewardAdSpot.LittleShop)) {
    return videoMove({ ...move, change });
  }
  if (cost !== 'money' || !pays || shop.shopData.level >= MAX_GOODS) return undefined;
  const { id, price } = goods;
  const pointType = pbMsg.EnPayPointType.LITTLE_SHOPE;
  return paidMove({ ...move, pointType, id, price, goods: change });
}
