/**
 * Places in the game where players can watch a video for a reward. `content/tables/videos.ts` lists
 * the daily limits in the order of these numbers.
 */
export enum RewardAdSpot {
  None = 0,
  VideoGetPower = 1,
  StoreBuyBtn = 2,
  StoreRefreshBtn = 3,
  BoardItemUnlock = 4,
  BoardItemSpeedup = 5,
  VipRemedyDailyReward = 6,
  NationalTaskRefresh = 7,
  StoreAdBuyPower = 8,
  StoreAdBuyDiamond = 9,
  StoreAdBuyCoin = 10,
  StoreAdBuyBox = 11,
  StoreAdBuyAd = 12,
  LittleShop = 13,
  RosePassTaskRefresh = 14,
  MainCardTaskRefresh = 15,
  CardVideoChest = 16,
  SignIn = 17,
  AdGiftBox = 18,
  ScratchRefresh = 19,
}

export enum UserPayType {
  NONE = 0,
  UnPayUser = 1,
  PayUser = 2,
}

/**
 * How a video ended: `closed` by the player before its end, or `failed` because it could not be
 * shown.
 */
export type VideoEnd = 'watched' | 'closed' | 'failed';
