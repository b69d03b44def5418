/** The two albums, with their numbers in tables and picture names. */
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

/** The state of a card or a group. The numbers are saved. */
export enum CardState {
  LOCKED = 0,
  UNLOCK = 1,
  REWARD = 2,
}

/** The two albums, with their numbers as tabs. */
export enum CardGroupSelectType {
  MATCH = 0,
  MAIN = 1,
}

/** Numbers (`groupLevel`) of the groups in the main album that belong to live events. */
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

/** Where the player got a card. The numbers appear in analytics reports. */
export enum CardSource {
  Box = 1,
  Server = 2,
  Reward = 3,
}

/** Where the player got a card box. The numbers appear in analytics reports. */
export enum CardBoxSource {
  GiftPack = 1,
  Merge = 2,
  Pass = 3,
  Mail = 4,
  ExchangeCode = 5,
}

/** A key of the language table. */
export type TextKey = string;
/** Number of cards. Spare copies count, too. */
export type CopyCount = number;

/** This is added to the saved state of each card in a group whose reward was claimed. */
export const CardGroupRewardState = 5;
/** Seconds per frame of the album's animations, whose durations are given in frames. */
export const AnimFrameTime = 1 / 30;
export const SingleCardViewPrefabPath = 'remote/-card/singlecard/single_card_view';

export const MAIN_BOX_ITEM = '10245';
export const SEASON_BOX_ITEM = '10248';
