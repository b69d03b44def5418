import type { ConfigRow } from '../../config/config-model';
import type { pbMsg } from '../../protocol/messages';

/** A row of the store table. */
export type Good = ConfigRow<pbMsg.Shop>;

/** All but `NONE` refresh alike. */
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
  /** Takes coins. */
  ScoreStore = 4,
}

/** Energy for diamonds. Its counter holds the purchases made; all others hold those that are left. */
export const diamondShopModelID = '1090113';
/** Energy for a video. */
export const videoShopModelID = '1090114';
