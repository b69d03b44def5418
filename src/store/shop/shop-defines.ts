import type { ConfigRow } from '../../config/config-model';
import type { pbMsg } from '../../protocol/messages';

/** A row of the store's table. */
export type Good = ConfigRow<pbMsg.Shop>;

/** Whether a good is refreshed. `Refresh` and `Manual` mean the same. */
export enum RefreshType {
  NONE = 0,
  Refresh = 1,
  Manual = 2,
}

/** The pages of the store window. */
export enum StoreKind {
  Store = 1,
  HotSale = 2,
  GiftPack = 3,
  /** Sells goods for coins. */
  ScoreStore = 4,
}

/**
 * The row that sells energy for diamonds. Its counter holds the number of purchases made. The
 * counters of all other goods hold the number that can still be bought.
 */
export const diamondShopModelID = '1090113';
/** Id of the shop row that gives energy for watching a video. */
export const videoShopModelID = '1090114';
