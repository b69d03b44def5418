/** The two albums, as tables and pictures number them. */
export enum CardMatchType {
  NONE = 0,
  MAIN = 1,
  MATCH = 2,
}

export enum CardType {
  NORMAL = 0,
  SILVER = 1,
  GOLD = 2,
}

/** Of a card, and of a group. The numbers are saved. */
export enum CardState {
  LOCKED = 0,
  UNLOCK = 1,
  REWARD = 2,
}

/** The two albums, as the tabs number them. */
export enum CardGroupSelectType {
  MATCH = 0,
  MAIN = 1,
}

/** The levels of the main groups that belong to events. */
export enum CardGroupLevel {
  CHEF = 11,
}

export enum CardBgColor {
  NONE = 0,
  GREEN = 1,
  BLUE = 2,
  PURPLE = 3,
  ORANGE = 4,
  BROWN = 5,
  PINK = 6,
}

/** Where a copy came from. The numbers go into reports. */
export enum CardSource {
  Box = 1,
  Server = 2,
  Reward = 3,
}

/** Where a card box came from. The numbers go into reports. */
export enum CardBoxSource {
  GiftPack = 1,
  Merge = 2,
  Pass = 3,
  Mail = 4,
  ExchangeCode = 5,
}

/** Added to each saved digit of a group whose reward was taken. */
export const CardGroupRewardState = 5;
/** Seconds. */
export const AnimFrameTime = 1 / 30;
export const SingleCardViewPrefabPath = 'remote/-card/singlecard/single_card_view';

export const MAIN_BOX_ITEM = '10245';
export const SEASON_BOX_ITEM = '10248';
