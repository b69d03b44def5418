import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { TipsManager } from '../core/tips-manager';
import { registered } from '../engine';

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

/** Shows videos for rewards. No build has any yet: every spot says that none is there. */
@registered('GameAdManager')
export class GameAdManager extends BaseManager {
  static get instance(): GameAdManager {
    return Entry.require(GameAdManager);
  }

  getHasVideoByAdSpot(_spot: RewardAdSpot): boolean {
    return false;
  }

  getPayType(): UserPayType {
    return UserPayType.NONE;
  }

  /** `done` is only called when a video was there. */
  showRewardAd(_spot: RewardAdSpot, _done: (watched: boolean) => void): void {
    TipsManager.instance.show('ad_loading_01');
  }
}
