import { pbMsg } from '../protocol/messages';
import type { AreaModel } from './record-model';

/** The pages of the store. */
export enum ShopType {
  None = 0,
  EveryDay = 1,
  TimeDis = 2,
  Valuable = 3,
  Treasure = 4,
  Power = 5,
  Diamond = 6,
  Coin = 7,
  Video = 8,
  EggCoin = 9,
  AvatarBox = 10,
  BusinessCard = 11,
  Review = 999,
}

type Id = string | number;
/** "g_" followed by the id of the goods. */
type GoodsKey = string;

/**
 * A number of goods: how many the player has bought, or how many the player may still buy. The code
 * that stores the number decides which of the two it means.
 */
type BoughtOrLeft = number;

/** When a cooldown began, as a timestamp in seconds. */
type CooldownStart = number;
/** When goods or a whole page were last refreshed, as a timestamp in seconds. */
type LastRefresh = number;

/** A gift pack, and the second at which it was offered. */
export interface OfferedGift {
  readonly id: string;
  readonly triggerTime: number;
}

/** The times, counts and offers of the store. Keys are saved with a prefix for their kind. */
export class UserShopDataModel implements AreaModel<pbMsg.UserShopData> {
  /** When each page was last refreshed. */
  private refreshTimeS = new Map<string, number>();
  private cdTimeS = new Map<string, number>();
  /** When goods that are refreshed individually were last refreshed. */
  private buyTimes = new Map<string, number>();
  private goodsBuyData = new Map<string, number>();
  private shopShowData = new Map<string, readonly GoodsKey[]>();
  private hotSaleId: string[] = [];
  private giftBoxs: readonly OfferedGift[] = [];
  private offered: readonly OfferedGift[] = [];

  /** Whether the player has ever paid with money. */
  isPaid = false;
  hotSaleData = pbMsg.HotSaleData.create();
  growthFund = pbMsg.GrowthFund.create();
  lifelongLevelFund = pbMsg.LifelongLevelFund.create();
  storeCards: readonly pbMsg.StoreCardData[] = [];

  // ---- purchase counts ----

  /**
   * For each good, how many the player has bought, or how many the player may still buy. The code
   * that stores a number decides which of the two it means.
   */
  get buyData(): ReadonlyMap<GoodsKey, BoughtOrLeft> {
    return this.goodsBuyData;
  }

  /** Returns the saved number of these goods, or `countIfNew` if there is none. Saves nothing. */
  getGoodsBuyNumberById(id: Id, countIfNew: BoughtOrLeft): BoughtOrLeft {
    return this.goodsBuyData.get(`g_${id}`) ?? countIfNew;
  }
  setGoodsBuyNumberById(id: Id, count: BoughtOrLeft): void {
    this.goodsBuyData.set(`g_${id}`, count);
  }
  /** Adds 1 to the count. Only for goods whose count is the number bought, not the number left. */
  addGoodsBuyNumberById(id: Id, countIfNew: number): void {
    this.setGoodsBuyNumberById(id, this.getGoodsBuyNumberById(id, countIfNew) + 1);
  }
  /** Subtracts 1, for goods whose count says how many may still be bought. */
  minusGoodsBuyNumberById(id: Id, countIfNew: number): void {
    this.setGoodsBuyNumberById(id, this.getGoodsBuyNumberById(id, countIfNew) - 1);
  }
  /** Forgets the count, as if the goods had never been bought. */
  removeGoodsBuyId(id: Id): void {
    this.goodsBuyData.delete(`g_${id}`);
  }

  // ---- times ----

  getCdTimeById(id: Id, defaultTime = 0): CooldownStart {
    return this.cdTimeS.get(`cd_${id}`) ?? defaultTime;
  }
  setCdTimeById(id: Id, start: CooldownStart): void {
    this.cdTimeS.set(`cd_${id}`, start);
  }
  getRefreshTimeByType(type: ShopType): LastRefresh {
    return this.refreshTimeS.get(`t_${type}`) ?? 0;
  }
  setRefreshTimeByType(type: ShopType, time: LastRefresh): void {
    this.refreshTimeS.set(`t_${type}`, time);
  }
  getRefreshTimeById(id: Id): LastRefresh {
    return this.buyTimes.get(`t_${id}`) ?? 0;
  }
  setRefreshTimeById(id: Id, time: LastRefresh): void {
    this.buyTimes.set(`t_${id}`, time);
  }

  // ---- displayed goods, in order ----

  getShowDataByType(type: ShopType): readonly GoodsKey[] {
    return this.shopShowData.get(`t_${type}`) ?? [];
  }
  setShowDataByType(type: ShopType, displayedGoods: readonly GoodsKey[]): void {
    this.setShowDataByKey(`t_${type}`, displayedGoods);
  }
  setShowDataByKey(key: string, displayedGoods: readonly GoodsKey[]): void {
    this.shopShowData.set(key, displayedGoods);
  }
  keyToId(key: GoodsKey): string {
    const bar = key.indexOf('_');
    return bar < 0 ? '1' : key.slice(bar + 1);
  }

  // ---- gift packs that are displayed, and those that were offered before ----

  get showGiftBoxs(): readonly OfferedGift[] {
    return this.giftBoxs;
  }
  addGiftBoxById(id: string, triggerTime: number): void {
    this.giftBoxs = addOnce(this.giftBoxs, { id, triggerTime });
  }
  /** Displays the gift pack as newly offered, even if it was displayed before. */
  setGiftBoxById(id: string, triggerTime: number): void {
    this.removeGiftBoxById(id);
    this.addGiftBoxById(id, triggerTime);
  }
  removeGiftBoxById(id: string): void {
    this.giftBoxs = this.giftBoxs.filter((gift) => gift.id !== id);
  }

  /** All packs that were ever offered, even if they are no longer displayed. */
  get triggeredGifts(): readonly OfferedGift[] {
    return this.offered;
  }
  addTriggeredGifts(id: string, triggerTime: number): void {
    this.offered = addOnce(this.offered, { id, triggerTime });
  }
  removeTriggeredGifts(id: string): void {
    this.offered = this.offered.filter((gift) => gift.id !== id);
  }

  serialization(): pbMsg.UserShopData {
    return pbMsg.UserShopData.create({
      refreshTimeS: toTimes(this.refreshTimeS),
      cdTimeS: toTimes(this.cdTimeS),
      buyTimeS: toTimes(this.buyTimes),
      goodsBuyData: [...this.goodsBuyData].map(([id, count]) =>
        pbMsg.GoodsBuyData.create({ id, buyNumber: Math.max(0, count) }),
      ),
      shopShowData: [...this.shopShowData].map(([type, goods]) =>
        pbMsg.ShopShowData.create({ type, goods: goods.map(toGoods) }),
      ),
      hotSaleId: this.hotSaleId.map(toGoods),
      giftBoxIds: this.giftBoxs.map((gift) => pbMsg.GiftItem.create(gift)),
      triggeredGifts: this.offered.map((gift) => pbMsg.GiftItem.create(gift)),
      isPaid: this.isPaid,
      hotSaleData: this.hotSaleData,
      growthFund: this.growthFund,
      lifelongLevelFund: this.lifelongLevelFund,
      storeCards: [...this.storeCards],
    });
  }

  deserialization(saved: pbMsg.UserShopData | null | undefined): this {
    if (!saved) return this;
    this.refreshTimeS = fromTimes(saved.refreshTimeS);
    this.cdTimeS = fromTimes(saved.cdTimeS);
    this.buyTimes = fromTimes(saved.buyTimeS);
    this.goodsBuyData = new Map(saved.goodsBuyData.map(({ id, buyNumber }) => [id, buyNumber]));
    this.shopShowData = new Map(
      saved.shopShowData.map(({ type, goods }) => [type, fromGoods(goods)]),
    );
    this.hotSaleId = fromGoods(saved.hotSaleId);
    this.giftBoxs = saved.giftBoxIds.reduce(addOnce, []);
    this.offered = saved.triggeredGifts.reduce(addOnce, []);
    this.isPaid = saved.isPaid;
    this.hotSaleData = saved.hotSaleData ?? this.hotSaleData;
    this.growthFund = saved.growthFund ?? this.growthFund;
    this.lifelongLevelFund = saved.lifelongLevelFund ?? this.lifelongLevelFund;
    this.storeCards = saved.storeCards;
    return this;
  }
}

const addOnce = (
  list: readonly OfferedGift[],
  { id, triggerTime }: OfferedGift,
): readonly OfferedGift[] =>
  list.some((gift) => gift.id === id) ? list : [...list, { id, triggerTime }];

const toTimes = (times: ReadonlyMap<string, number>): pbMsg.TimeMap[] =>
  [...times].map(([id, time]) => pbMsg.TimeMap.create({ id, time }));
const fromTimes = (saved: readonly pbMsg.TimeMap[]): Map<string, number> =>
  new Map(saved.map(({ id, time }) => [id, time]));

const toGoods = (id: string): pbMsg.GoodId => pbMsg.GoodId.create({ id });
const fromGoods = (saved: readonly pbMsg.GoodId[]): string[] => [
  ...new Set(saved.map(({ id }) => id)),
];
