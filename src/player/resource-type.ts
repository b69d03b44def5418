/**
 * Resources of which a player owns an amount. These numbers are saved, and appear as text in the
 * tables of rewards.
 */
export enum ResourceType {
  Star = 0,
  /** Energy. */
  Power = 1,
  Diamond = 2,
  Coin = 3,
  Exp = 4,
  Money = 5,
  /** Coupons, each of which replaces watching a rewarded video. */
  Video = 6,
  Rose = 15,
  OmnipotentPuzzle = 16,
  Jigsaw = 17,
  CupStar = 18,
  PetPassValue = 19,
  MidAutumn = 20,
  ScratchCoin = 21,
  ScratchPassValue = 22,
  Hammer = 23,
  MainBp = 24,
}

/** Where a gain came from, for analytics and for the log of gains. */
export enum GetType {
  None = 0,
  Video = 1,
  UseProp = 2,
  DiamondBuy = 3,
  CoinBuy = 4,
  MoneyBuy = 5,
  Task = 6,
  GiftBox = 7,
  Mail = 8,
  Notice = 9,
  CdKey = 10,
  Atlas = 11,
  PassRoom = 12,
  Vip = 13,
  Invite = 14,
  LittleShop = 15,
  GrowthFund = 16,
  FreePuzzle = 17,
  PassCard = 20,
  Jigsaw = 21,
  Bank = 22,
  Subscribe = 23,
  QQAddToDesk = 24,
  QQAddToSigns = 25,
  QQSubscribe = 26,
  CardMatchOver = 27,
  CardUnlock = 28,
  WxPlugin = 29,
  CardCollect = 30,
  CardBox = 31,
  CardRookie = 32,
  CardGive = 33,
  Lifelongfund = 34,
  /** Analytics counts this source and `Lifelongfund` as one. */
  ButtlyRankAward = Lifelongfund,
  CupRankAward = 35,
  CupAchieve = 36,
  SpaceTravelStage = 37,
  Returning = 38,
  PassShare = 39,
  PetRankAward = 40,
  Recover = 41,
  GameClubTasks = 42,
  MidAtumRankAward = 43,
  SignIn = 44,
  LevelUp = 45,
  BuildRoom = 46,
  Board = 47,
  RookieSend = 48,
  AdGiftBox = 49,
  Scratch = 50,
  ScratchInit = 51,
  BalloonRankAward = 52,
  HalloweenReward = 53,
  FireflySend = 54,
  Thanksgiving = 55,
  DreamActivity = 56,
  TabRankAward = 57,
  WorkShopRankAward = 58,
  WorkshopSettle = 59,
  WorkshopSettleShare = 60,
  Candy = 61,
  NewYearGift = 62,
}

/** What diamonds were spent on. */
export enum UseType {
  None = 0,
  BuyPower = 1,
  Unlock = 2,
  Quicken = 3,
  BuyItem = 4,
  BuyProp = 5,
  BuyCoin = 6,
  BuyAd = 7,
  LittleShop = 8,
  StoreRefresh = 9,
  UnlockPassCasrd = 10,
  ScratchRefresh = 11,
  ScratchClean = 12,
  UnlockWareHouse = 13,
  OpenLoopTask = 14,
}

/**
 * Lists in the player's record. Each contains the ids of purchases or gifts that were already
 * granted, so that none is granted twice.
 */
export enum OrderType {
  Store = 0,
  Mail = 1,
  Notice = 2,
  Invite = 3,
  Send = 4,
}

/**
 * The things that a daily task of the main-line pass can count. This pass is a series of levels
 * with rewards.
 */
export enum TaskDetailType {
  POWER = 1,
  STAR = 2,
  OREDER = 3,
  DIAMOND = 4,
  /** Merges that make one particular item. `MERGECOUNT` counts all merges. */
  MERGEOBJ = 5,
  MERGECOUNT = 6,
}
