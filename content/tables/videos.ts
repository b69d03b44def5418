import { RewardAdSpot, UserPayType } from '../../src/platform/ads/ad-define';
import { itemIdOf } from './chain';
import { gift, hourglass, saw, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';
import type { Tables } from './rows';

/**
 * Each offer shows six gift boxes. `refreshTime`: hours between two offers, `limitCount`: offers
 * per day, `runTime`: seconds that an offer lasts.
 */
const boxOffers = { refreshTime: 4, limitCount: 2, runTime: 3600 };

/**
 * Videos that a player can watch each day, by the place that offers them. Places that are omitted
 * have no limit of their own: in the little shop, for example, the player has to pay between two
 * videos.
 */
const limits: Partial<Record<RewardAdSpot, number>> = {
  [RewardAdSpot.VideoGetPower]: 12,
  [RewardAdSpot.BoardItemUnlock]: 10,
  [RewardAdSpot.BoardItemSpeedup]: 10,
  [RewardAdSpot.VipRemedyDailyReward]: 1,
  [RewardAdSpot.RosePassTaskRefresh]: 3,
  [RewardAdSpot.MainCardTaskRefresh]: 3,
  [RewardAdSpot.CardVideoChest]: 3,
  // Enough videos for a whole week, because players who come only on the last day can still make up
  // for all the days.
  [RewardAdSpot.SignIn]: 7,
  // Six videos for each offer of the day, and for one more: an offer that was drawn just before
  // midnight may still be open.
  [RewardAdSpot.AdGiftBox]: 6 * (boxOffers.limitCount + 1),
  [RewardAdSpot.ScratchRefresh]: 3,
};

const adLimitTimes = Array.from(
  { length: RewardAdSpot.ScratchRefresh },
  (_, index) => limits[(index + 1) as RewardAdSpot] ?? 0,
).join('_');

/**
 * Rewards in the gift boxes. Each offer draws three with energy, two with diamonds and one item. On
 * average, a video gives the worth of about 35 taps.
 */
const boxes: readonly (readonly [
  id: number,
  type: number,
  weight: number,
  Reward,
  fromLevel?: number,
])[] = [
  [1300001, 1, 40, energy(15)],
  [1300002, 1, 30, energy(20)],
  [1300003, 1, 20, energy(25)],
  [1300004, 1, 10, energy(40)],
  [1300005, 2, 50, diamonds(2)],
  [1300006, 2, 30, diamonds(4)],
  [1300007, 2, 10, diamonds(10)],
  [1300008, 3, 50, items(itemIdOf(gift, 3))],
  [1300009, 3, 25, items(itemIdOf(gift, 4)), 8],
  [1300010, 3, 12, items(itemIdOf(hourglass, 1)), 8],
  [1300011, 3, 8, items(itemIdOf(saw, 1)), 12],
  [1300012, 3, 5, items(itemIdOf(wand, 1)), 12],
];

/**
 * Returns the id of a gift box's reward bundle. It ends with the last two digits of the box's id.
 */
const bundleIdOf = (id: number): number => 231100 + (id % 100);

export const videoGiftBundles: RewardBundles = Object.fromEntries(
  boxes.map(([id, , , reward]) => [bundleIdOf(id), [reward]]),
);

export const videos = {
  payTags: [UserPayType.UnPayUser, UserPayType.PayUser].map((userType) => ({
    id: String(1290000 + userType),
    userType,
    adLimitTimes,
    ...boxOffers,
  })),
  giftBoxss: boxes.map(([id, type, weight, , level]) => ({
    id: String(id),
    type,
    chestItem: String(bundleIdOf(id)),
    weight,
    ...(level && { unlockType: 1, unlockValue: level }),
  })),
} satisfies Tables;
