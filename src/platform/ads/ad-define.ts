/** Where a video can be watched for a reward; the numbers stand in the pay tags' limits. */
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

/** `closed` is by the player, before its end; `failed` means that it could not be shown. */
export type VideoEnd = 'watched' | 'closed' | 'failed';
